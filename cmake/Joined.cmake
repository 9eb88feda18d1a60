# Ten sources of a module are compiled as one unit, which reads their headers once. CMake's UNITY_BUILD does the same,
# but then an edited screen takes 15 seconds to compile in place of 5, names that clash have to be changed by hand, and
# clangd finds no single sources.
#
# Each file units/TARGET.N in the build tree names the sources of one unit. cmake/compile reads it, and compiles source
# by source when it has a second line. cmake/prepare.sh adds one once somebody works on a source.
#
# In the release tree, the target "alone" tries whether each source compiles without what the others of its unit
# include; ./check builds it with --long, and where CI=true is set.

# A module may set another number for itself and its tests.
set(VORN_JOINED 10)
add_custom_target(alone)
execute_process(COMMAND ${CMAKE_CXX_COMPILER} -c -x c /dev/null -o ${CMAKE_BINARY_DIR}/empty.o
                COMMAND_ERROR_IS_FATAL ANY)

# Waits for the end of the folder's CMakeLists.txt, which may still say more about some of its sources.
function(join_later target)
  cmake_language(EVAL CODE "cmake_language(DEFER CALL join_sources ${target} ${VORN_JOINED} \"${ARGN}\")")
endfunction()

# Makes units of at most `most` sources.
function(join_sources target most)
  set(sources "")
  set(alone "")
  foreach(source ${ARGN})
    get_source_file_property(definitions ${source} COMPILE_DEFINITIONS)
    get_source_file_property(clashes ${source} SKIP_UNITY_BUILD_INCLUSION)
    if(definitions OR clashes)
      list(APPEND alone ${source})
    else()
      list(APPEND sources ${source})
    endif()
  endforeach()
  list(LENGTH sources count)
  if(count LESS 2 OR most EQUAL 1)
    list(APPEND alone ${sources})
    set(count 0)
  endif()
  file(GLOB old ${CMAKE_BINARY_DIR}/units/${target}.*)
  write_unit(${target}.0 "\nalone" ${alone})
  math(EXPR units "(${count} + ${most} - 1) / ${most}")
  set(begin 0)
  set(unit 0)
  while(unit LESS units)
    math(EXPR unit "${unit} + 1")
    math(EXPR end "${unit} * ${count} / ${units}")
    math(EXPR size "${end} - ${begin}")
    list(SUBLIST sources ${begin} ${size} joined)
    set(begin ${end})
    write_unit(${target}.${unit} "" ${joined})
    list(POP_FRONT joined)
    list(APPEND followers ${joined})
  endwhile()
  if(old)
    file(REMOVE ${old})
  endif()
  if(followers AND VORN_TREE STREQUAL "release")
    try_alone(${target} ${followers})
  endif()
endfunction()

# Leaves the file alone while it names the same sources, whatever its second line says.
function(write_unit name ending)
  if(ARGN)
    set(file ${CMAKE_BINARY_DIR}/units/${name})
    set_source_files_properties(${ARGN} PROPERTIES OBJECT_DEPENDS ${file})
    list(JOIN ARGN " " names)
    string(REPLACE "${CMAKE_SOURCE_DIR}/" "" names "${names}")
    set(known "")
    if(EXISTS ${file})
      file(STRINGS ${file} known LIMIT_COUNT 1)
    endif()
    if(NOT known STREQUAL names)
      file(WRITE ${file} "${names}${ending}\n")
    endif()
    list(REMOVE_ITEM old ${file})
    set(old "${old}" PARENT_SCOPE)
  endif()
endfunction()

# cmake/compile only checks the sources of such a target.
function(try_alone target)
  add_library(${target}_alone OBJECT EXCLUDE_FROM_ALL ${ARGN})
  set_target_properties(${target}_alone PROPERTIES EXPORT_COMPILE_COMMANDS OFF)
  get_target_property(libraries ${target} LINK_LIBRARIES)
  get_target_property(options ${target} COMPILE_OPTIONS)
  target_link_libraries(${target}_alone PRIVATE ${libraries})
  target_compile_options(${target}_alone PRIVATE ${options})
  get_target_property(precompiled ${target} PRECOMPILE_HEADERS_REUSE_FROM)
  if(precompiled)
    target_precompile_headers(${target}_alone REUSE_FROM ${precompiled})
  endif()
  add_dependencies(alone ${target}_alone)
endfunction()
