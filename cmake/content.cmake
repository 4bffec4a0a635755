# The programs read the texts of content/ as they stand. What must be made of them first (textures of the pictures,
# sounds of the recipes) belongs to the target "content" and goes to the folder CONTENT_BUILT.
set(CONTENT_SOURCES ${CMAKE_SOURCE_DIR}/content)
set(CONTENT_BUILT ${CMAKE_BINARY_DIR}/content)
file(MAKE_DIRECTORY ${CONTENT_BUILT})

add_custom_target(content)

configure_file(cmake/ContentFolders.h.in include/ContentFolders.h)
include_directories(${CMAKE_BINARY_DIR}/include)
