# The programs read the texts of content/ as they stand. What must be made of them first (textures of the pictures,
# sounds of the recipes) belongs to the target "content" and goes to the folder CONTENT_BUILT.
set(CONTENT_SOURCES ${CMAKE_SOURCE_DIR}/content)
set(CONTENT_BUILT ${CMAKE_BINARY_DIR}/content)
file(MAKE_DIRECTORY ${CONTENT_BUILT})

# Ninja runs two jobs more than there are processors, and would rather compile. Those two are kept for the content, so that
# it is made beside the program.
cmake_host_system_information(RESULT processors QUERY NUMBER_OF_LOGICAL_CORES)
set_property(GLOBAL APPEND PROPERTY JOB_POOLS compilers=${processors})
set(CMAKE_JOB_POOL_COMPILE compilers)

# Pictures: each drawing is turned into pixels alone, then all are packed together.
add_executable(atlas cmake/atlas.cpp)
target_link_libraries(atlas PRIVATE PkgConfig::libraries)
target_compile_options(atlas PRIVATE -O2 -fno-sanitize=all)
target_link_options(atlas PRIVATE -fno-sanitize=all)

set(DRAWN ${CMAKE_BINARY_DIR}/drawn)
file(GLOB_RECURSE drawings CONFIGURE_DEPENDS RELATIVE ${CONTENT_SOURCES} ${CONTENT_SOURCES}/[^.]*.svg)
foreach(drawing ${drawings})
  cmake_path(REMOVE_EXTENSION drawing LAST_ONLY OUTPUT_VARIABLE picture)
  cmake_path(GET picture PARENT_PATH folder)
  file(MAKE_DIRECTORY ${DRAWN}/${folder})
  # A drawing may use parts of others in its folder: <use href="Edge.svg#mark"/>
  file(STRINGS ${CONTENT_SOURCES}/${drawing} used REGEX "href=\"[^\"#]+\\.svg")
  list(TRANSFORM used REPLACE "^.*href=\"([^\"#]+\\.svg).*$" "${CONTENT_SOURCES}/${folder}/\\1")
  add_custom_command(OUTPUT ${DRAWN}/${picture}.png DEPENDS ${CONTENT_SOURCES}/${drawing} ${used} VERBATIM
    COMMAND rsvg-convert ${CONTENT_SOURCES}/${drawing} -o ${DRAWN}/${picture}.png)
  list(APPEND pictures ${picture})
  list(APPEND drawn ${DRAWN}/${picture}.png)
endforeach()
list(JOIN pictures "\n" pictures)
file(CONFIGURE OUTPUT drawn/list.txt CONTENT "${pictures}\n" @ONLY)
file(GLOB_RECURSE groupings CONFIGURE_DEPENDS ${CONTENT_SOURCES}/together ${CONTENT_SOURCES}/with)
add_custom_command(OUTPUT ${CONTENT_BUILT}/Pictures.xml DEPENDS atlas ${drawn} ${groupings} ${DRAWN}/list.txt VERBATIM
  COMMAND atlas ${CONTENT_SOURCES} ${DRAWN} ${DRAWN}/list.txt ${CONTENT_BUILT})

# Sounds: one of each recipe. Tunes and ambiences are long, so they are packed.
file(GLOB_RECURSE recipes CONFIGURE_DEPENDS RELATIVE ${CONTENT_SOURCES} ${CONTENT_SOURCES}/[^.]*.sox)
foreach(recipe ${recipes})
  cmake_path(GET recipe PARENT_PATH folder)
  set(ending ogg)
  if(folder STREQUAL "Auidio/SE")
    set(ending wav)
  endif()
  cmake_path(REPLACE_EXTENSION recipe LAST_ONLY ${ending} OUTPUT_VARIABLE sound)
  file(MAKE_DIRECTORY ${CONTENT_BUILT}/${folder})
  add_custom_command(OUTPUT ${CONTENT_BUILT}/${sound} VERBATIM
    DEPENDS ${CONTENT_SOURCES}/${recipe} ${CMAKE_SOURCE_DIR}/cmake/sound.sh
    COMMAND ${CMAKE_SOURCE_DIR}/cmake/sound.sh ${CONTENT_SOURCES}/${recipe} ${CONTENT_BUILT}/${sound})
  list(APPEND sounds ${CONTENT_BUILT}/${sound})
endforeach()

# They have a target of their own, since all of "content" waits for the atlas to be compiled. Ninja begins them in the order
# of their names; the tunes, which take longest, are the first.
add_custom_target(sounds DEPENDS ${sounds})
add_custom_target(content DEPENDS ${CONTENT_BUILT}/Pictures.xml)
add_dependencies(content sounds)

configure_file(cmake/ContentFolders.h.in include/ContentFolders.h)
include_directories(${CMAKE_BINARY_DIR}/include)
