# The programs read the texts of content/ as they stand. What must be made of them first (textures of the pictures,
# sounds of the recipes) belongs to the target "content" and goes to the folder CONTENT_BUILT.
set(CONTENT_SOURCES ${CMAKE_SOURCE_DIR}/content)
set(CONTENT_BUILT ${CMAKE_BINARY_DIR}/content)
file(MAKE_DIRECTORY ${CONTENT_BUILT})

file(GLOB_RECURSE drawings CONFIGURE_DEPENDS RELATIVE ${CONTENT_SOURCES} ${CONTENT_SOURCES}/*.svg)
foreach(drawing ${drawings})
  cmake_path(REPLACE_EXTENSION drawing LAST_ONLY png OUTPUT_VARIABLE texture)
  cmake_path(GET texture PARENT_PATH folder)
  file(MAKE_DIRECTORY ${CONTENT_BUILT}/${folder})
  add_custom_command(OUTPUT ${CONTENT_BUILT}/${texture} DEPENDS ${CONTENT_SOURCES}/${drawing} VERBATIM
    COMMAND rsvg-convert ${CONTENT_SOURCES}/${drawing} -o ${CONTENT_BUILT}/${texture})
  list(APPEND textures ${CONTENT_BUILT}/${texture})
endforeach()

add_custom_target(content DEPENDS ${textures})

configure_file(cmake/ContentFolders.h.in include/ContentFolders.h)
include_directories(${CMAKE_BINARY_DIR}/include)
