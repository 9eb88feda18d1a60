# A room is a folder with a CMakeLists.txt of one call:
#
#   room(USES base core/Beit LINKS PkgConfig::CURL)         a static library of every .cpp in the folder
#   program(pack USES core/Tools)                           the same, but an executable of that name
#
# Tests of the room a/b lie in tests/a/b: all .cpp there make one program, a_b_tests; each fuzz/NAME.cpp makes
# a fuzzer, seeded from fuzz/NAME/; what is in threads/ runs under the thread sanitizer. bench/a/b/*.cpp make
# a_b_bench. A room's tests belong to one tree: what has no screen is tried under the sanitizers, everything else in
# release mode.

function(rooms)
  foreach(folder ${ARGN})
    if(EXISTS ${CMAKE_CURRENT_SOURCE_DIR}/${folder}/CMakeLists.txt)
      add_subdirectory(${folder})
    elseif(IS_DIRECTORY ${CMAKE_CURRENT_SOURCE_DIR}/${folder})
      file(GLOB inner RELATIVE ${CMAKE_CURRENT_SOURCE_DIR} CONFIGURE_DEPENDS ${folder}/*/CMakeLists.txt
           ${folder}/*/*/CMakeLists.txt)
      foreach(file ${inner})
        get_filename_component(room ${file} DIRECTORY)
        add_subdirectory(${room})
      endforeach()
    endif()
  endforeach()
endfunction()

function(room_name path out)
  string(REPLACE "/" "_" name ${path})
  set(${out} ${name} PARENT_SCOPE)
endfunction()

# Links a target with the rooms and outside libraries that it names.
function(use_rooms target uses links)
  foreach(path ${uses})
    room_name(${path} other)
    target_link_libraries(${target} PUBLIC ${other})
  endforeach()
  target_link_libraries(${target} PUBLIC ${links} Threads::Threads)
endfunction()

function(room)
  cmake_parse_arguments(ROOM "SHARED" "OUTPUT" "USES;LINKS;TEST_USES;TEST_LINKS" ${ARGN})
  file(RELATIVE_PATH path ${CMAKE_SOURCE_DIR} ${CMAKE_CURRENT_SOURCE_DIR})
  room_name(${path} name)
  file(GLOB_RECURSE sources CONFIGURE_DEPENDS ${CMAKE_CURRENT_SOURCE_DIR}/*.cpp)
  list(FILTER sources EXCLUDE REGEX "/main\\.cpp$")
  if(ROOM_SHARED)
    add_library(${name} SHARED ${sources})
  elseif(sources)
    add_library(${name} STATIC ${sources})
  else()
    file(WRITE ${CMAKE_BINARY_DIR}/empty.cpp "")
    add_library(${name} STATIC ${CMAKE_BINARY_DIR}/empty.cpp)
  endif()
  if(ROOM_OUTPUT)
    set_target_properties(${name} PROPERTIES OUTPUT_NAME ${ROOM_OUTPUT})
  endif()
  use_rooms(${name} "${ROOM_USES}" "${ROOM_LINKS}")
  room_tests(${path} "${ROOM_TEST_USES}" "${ROOM_TEST_LINKS}")
endfunction()

function(program name)
  cmake_parse_arguments(ROOM "" "" "USES;LINKS" ${ARGN})
  file(GLOB_RECURSE sources CONFIGURE_DEPENDS ${CMAKE_CURRENT_SOURCE_DIR}/*.cpp)
  add_executable(${name} ${sources})
  use_rooms(${name} "${ROOM_USES}" "${ROOM_LINKS}")
endfunction()

# An executable of main.cpp alone, beside a room that holds the rest.
function(room_program name)
  cmake_parse_arguments(ROOM "" "" "USES;LINKS" ${ARGN})
  add_executable(${name} ${CMAKE_CURRENT_SOURCE_DIR}/main.cpp)
  use_rooms(${name} "${ROOM_USES}" "${ROOM_LINKS}")
endfunction()

# A test of that name: the program of all sources in tests/FOLDER.
function(test_program test target folder uses links)
  file(GLOB sources CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/tests/${folder}/*.cpp)
  if(sources)
    add_executable(${target} EXCLUDE_FROM_ALL ${sources})
    use_rooms(${target} "${uses}" "${links};GTest::gmock_main")
    add_test(NAME ${test} COMMAND ${target})
    set_tests_properties(${test} PROPERTIES TIMEOUT 300 WORKING_DIRECTORY ${CMAKE_SOURCE_DIR}
      ENVIRONMENT "UBSAN_OPTIONS=print_stacktrace=1;ASAN_OPTIONS=detect_stack_use_after_return=0;TZ=Asia/Tokyo")
    set_property(GLOBAL APPEND PROPERTY VORN_TESTS "${test} ${target}")
  endif()
endfunction()

function(room_tests path uses links)
  room_name(${path} name)
  set(tree release)
  if(path MATCHES "^(base|native|core|server)")
    set(tree sanitize)
  endif()
  if(VORN_TREE STREQUAL tree)
    test_program(${path} ${name}_tests ${path} "${path};${uses}" "${links}")
  elseif(VORN_TREE STREQUAL "thread")
    test_program(${path}/threads ${name}_tests ${path}/threads "${path};${uses}" "${links}")
  endif()
  file(GLOB fuzzers CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/tests/${path}/fuzz/*.cpp)
  if(VORN_TREE STREQUAL "sanitize")
    foreach(source ${fuzzers})
      get_filename_component(kind ${source} NAME_WE)
      set(fuzzer ${name}_fuzz_${kind})
      add_executable(${fuzzer} EXCLUDE_FROM_ALL ${source})
      target_compile_options(${fuzzer} PRIVATE -fsanitize=fuzzer)
      target_link_options(${fuzzer} PRIVATE -fsanitize=fuzzer)
      use_rooms(${fuzzer} "${path};${uses}" "${links}")
      # New inputs go to the build tree; the seeds beside the source are only read.
      file(MAKE_DIRECTORY ${CMAKE_BINARY_DIR}/fuzz/${fuzzer} ${CMAKE_BINARY_DIR}/fuzz/none)
      set(seeds ${CMAKE_SOURCE_DIR}/tests/${path}/fuzz/${kind})
      if(NOT EXISTS ${seeds})
        set(seeds ${CMAKE_BINARY_DIR}/fuzz/none)
      endif()
      add_test(NAME ${path}/fuzz/${kind}
        COMMAND ${fuzzer} -max_total_time=4 -timeout=5 -rss_limit_mb=2048 -print_final_stats=0 -verbosity=0
                -artifact_prefix=${CMAKE_BINARY_DIR}/fuzz/${fuzzer}-
                ${CMAKE_BINARY_DIR}/fuzz/${fuzzer} ${seeds})
      set_tests_properties(${path}/fuzz/${kind} PROPERTIES TIMEOUT 60)
      set_property(GLOBAL APPEND PROPERTY VORN_TESTS "${path}/fuzz/${kind} ${fuzzer}")
    endforeach()
  endif()
  file(GLOB benches CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/bench/${path}/*.cpp)
  if(benches AND VORN_TREE STREQUAL "release")
    find_package(benchmark REQUIRED)
    add_executable(${name}_bench EXCLUDE_FROM_ALL ${benches})
    use_rooms(${name}_bench "${path};${uses}" "${links};benchmark::benchmark_main")
    add_dependencies(benches ${name}_bench)
  endif()
endfunction()

# Each tests/plays/NAME.drive is played by the real client on a server and a home of its own.
function(plays)
  file(GLOB files CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/tests/plays/*.drive)
  if(NOT TARGET vorn)
    return()
  endif()
  foreach(file ${files})
    get_filename_component(name ${file} NAME_WE)
    add_test(NAME plays/${name} COMMAND ${CMAKE_SOURCE_DIR}/tests/plays/run ${file} ${CMAKE_BINARY_DIR}/plays/${name})
    set_tests_properties(plays/${name} PROPERTIES TIMEOUT 300)
    set_property(GLOBAL APPEND PROPERTY VORN_TESTS "plays/${name} vorn vorn-server pack")
  endforeach()
endfunction()

# One line a test, its name and the program it runs, so that ./check NAME builds only what it needs.
function(write_test_list)
  get_property(tests GLOBAL PROPERTY VORN_TESTS)
  string(REPLACE ";" "\n" text "${tests}")
  file(WRITE ${CMAKE_BINARY_DIR}/tests.txt "${text}\n")
endfunction()
