# A module is a folder with a CMakeLists.txt of one call:
#
#   module(USES base core/Beit LINKS PkgConfig::CURL)       a static library of every .cpp in the folder
#   module(ALONE)                                           its sources use one name for different things
#   program(pack USES core/Tools)                           the same, but an executable of that name
#
# A module in client/Common or client/Scenes uses all layers up to client/Api without saying so. Its
# Register.cpp defines Vorn::RegisterCommonIcons() or the like; a program with screens gets a generated
# Vorn::RegisterModules() that calls those of the modules that it links.
#
# Tests of the module a/b lie in tests/a/b: all .cpp there make one program, a_b_tests; each fuzz/NAME.cpp makes
# a fuzzer, seeded from fuzz/NAME/; what is in threads/ runs under the thread sanitizer. bench/a/b/*.cpp make
# a_b_bench. A module's tests belong to one tree: what has no screen is tried under the sanitizers, everything
# else in release mode.

# Seconds. It ends what hangs, and isn't reached on the busiest machine.
set(VORN_PATIENCE 1800)

function(modules)
  foreach(folder ${ARGN})
    if(EXISTS ${CMAKE_CURRENT_SOURCE_DIR}/${folder}/CMakeLists.txt)
      add_subdirectory(${folder})
    elseif(IS_DIRECTORY ${CMAKE_CURRENT_SOURCE_DIR}/${folder})
      file(GLOB inner RELATIVE ${CMAKE_CURRENT_SOURCE_DIR} CONFIGURE_DEPENDS ${folder}/*/CMakeLists.txt
           ${folder}/*/*/CMakeLists.txt)
      foreach(file ${inner})
        get_filename_component(module ${file} DIRECTORY)
        add_subdirectory(${module})
      endforeach()
    endif()
  endforeach()
endfunction()

# Makes PkgConfig::NAME of Debian's development packages, by the names that pkg-config knows. It is asked once for
# each: pkg_check_modules starts it some twenty times, and what it says of gRPC takes a second.
function(packages name)
  if(TARGET PkgConfig::${name})
    return()
  endif()
  string(MAKE_C_IDENTIFIER "VORN_FLAGS_${ARGN}" known)
  if(NOT ${known})
    execute_process(COMMAND ${PKG_CONFIG_EXECUTABLE} --cflags --libs ${ARGN} OUTPUT_VARIABLE flags
                    OUTPUT_STRIP_TRAILING_WHITESPACE COMMAND_ERROR_IS_FATAL ANY)
    separate_arguments(flags)
    set(${known} "${flags}" CACHE INTERNAL "")
  endif()
  set(flags ${${known}})
  foreach(kind I D l)
    set(${kind} ${flags})
    list(FILTER ${kind} INCLUDE REGEX "^-${kind}")
  endforeach()
  list(TRANSFORM I REPLACE "^-I" "")
  add_library(PkgConfig::${name} INTERFACE IMPORTED GLOBAL)
  set_target_properties(PkgConfig::${name} PROPERTIES
    INTERFACE_INCLUDE_DIRECTORIES "${I}" INTERFACE_COMPILE_OPTIONS "${D}" INTERFACE_LINK_LIBRARIES "${l}")
endfunction()

function(module_name path out)
  string(REPLACE "/" "_" name ${path})
  set(${out} ${name} PARENT_SCOPE)
endfunction()

# Which precompiled header the sources below a path use, if any, and which build tree runs the tests of its module.
function(find_kind path precompiled tree)
  set(${precompiled} "" PARENT_SCOPE)
  set(${tree} release PARENT_SCOPE)
  if(path MATCHES "^client/(Net|Api|Common|Scenes|App)")
    set(${precompiled} screens PARENT_SCOPE)
  elseif(path MATCHES "^server")
    set(${precompiled} server PARENT_SCOPE)
  endif()
  if(path MATCHES "^(base|native|core|server)")
    set(${tree} sanitize PARENT_SCOPE)
  endif()
endfunction()

# Links a target with the modules and outside libraries that it names.
function(use_modules target uses links)
  foreach(path ${uses})
    module_name(${path} other)
    target_link_libraries(${target} PUBLIC ${other})
  endforeach()
  target_link_libraries(${target} PUBLIC ${links} Threads::Threads)
  set_target_properties(${target} PROPERTIES VORN_USES "${uses}")
  get_target_property(type ${target} TYPE)
  if(type STREQUAL "EXECUTABLE")
    set_property(GLOBAL APPEND PROPERTY VORN_PROGRAMS ${target})
  endif()
endfunction()

# Appends to the list `found` the modules that a target uses, directly or not, each after those that it uses.
function(find_used target)
  get_target_property(uses ${target} VORN_USES)
  foreach(path ${uses})
    if(NOT path IN_LIST found AND NOT path IN_LIST visiting)
      module_name(${path} other)
      list(APPEND visiting ${path})
      find_used(${other})
      list(APPEND found ${path})
    endif()
  endforeach()
  set(found ${found} PARENT_SCOPE)
endfunction()

# Gives every program with screens its Vorn::RegisterModules(). Called when all modules are known.
function(generate_registrations)
  get_property(programs GLOBAL PROPERTY VORN_PROGRAMS)
  foreach(program ${programs})
    set(found "")
    find_used(${program})
    if(NOT client/Frame IN_LIST found)
      continue()
    endif()
    list(FILTER found INCLUDE REGEX "^client/(Common|Scenes)/")
    set(calls "")
    foreach(path ${found})
      if(EXISTS ${CMAKE_SOURCE_DIR}/${path}/Register.cpp)
        string(REGEX REPLACE "^client/([^/]*)/" "Register\\1" function ${path})
        string(APPEND calls "  void ${function}();\n  ${function}();\n")
      endif()
    endforeach()
    set(file ${CMAKE_BINARY_DIR}/generated/${program}.cpp)
    file(CONFIGURE OUTPUT ${file} CONTENT "namespace Vorn {\nvoid RegisterModules() {\n${calls}}\n}\n")
    target_sources(${program} PRIVATE ${file})
  endforeach()
endfunction()

function(module)
  cmake_parse_arguments(MODULE "SHARED;ALONE" "OUTPUT" "USES;LINKS;TEST_USES;TEST_LINKS" ${ARGN})
  file(RELATIVE_PATH path ${CMAKE_SOURCE_DIR} ${CMAKE_CURRENT_SOURCE_DIR})
  module_name(${path} name)
  if(path MATCHES "^client/(Common|Scenes)/")
    list(PREPEND MODULE_USES client/Api)
    list(APPEND MODULE_TEST_USES tests/client)
  endif()
  file(GLOB_RECURSE sources CONFIGURE_DEPENDS ${CMAKE_CURRENT_SOURCE_DIR}/*.cpp)
  list(FILTER sources EXCLUDE REGEX "/main\\.cpp$")
  if(MODULE_SHARED)
    add_library(${name} SHARED ${sources})
  elseif(sources)
    add_library(${name} STATIC ${sources})
  else()
    add_library(${name} STATIC ${CMAKE_BINARY_DIR}/empty.cpp)
  endif()
  if(MODULE_ALONE)
    set(VORN_JOINED 1)
  endif()
  join_later(${name} ${sources})
  if(MODULE_OUTPUT)
    set_target_properties(${name} PROPERTIES OUTPUT_NAME ${MODULE_OUTPUT})
  endif()
  # A routine's state lies before its frame (engine/Core/Routine.h). The check of object sizes takes that for a
  # fault while compiling, and leaves nothing of any routine but the report.
  if(VORN_TREE STREQUAL "sanitize" AND path MATCHES "^(engine|client)")
    target_compile_options(${name} PRIVATE -fno-sanitize=object-size)
  endif()
  use_modules(${name} "${MODULE_USES}" "${MODULE_LINKS}")
  find_kind(${path} precompiled tree)
  if(precompiled)
    use_precompiled(${name} ${precompiled})
  endif()
  module_tests(${path} "${MODULE_TEST_USES}" "${MODULE_TEST_LINKS}")
endfunction()

function(program name)
  cmake_parse_arguments(MODULE "" "" "USES;LINKS" ${ARGN})
  file(GLOB_RECURSE sources CONFIGURE_DEPENDS ${CMAKE_CURRENT_SOURCE_DIR}/*.cpp)
  add_executable(${name} ${sources})
  use_modules(${name} "${MODULE_USES}" "${MODULE_LINKS}")
endfunction()

# An executable of main.cpp alone, beside a module that holds the rest.
function(module_program name)
  cmake_parse_arguments(MODULE "" "" "USES;LINKS" ${ARGN})
  add_executable(${name} ${CMAKE_CURRENT_SOURCE_DIR}/main.cpp)
  use_modules(${name} "${MODULE_USES}" "${MODULE_LINKS}")
endfunction()

# Gives `source` the sum of all files that match as a definition, by which it tells whether what they have made is
# still up to date.
function(fingerprint source definition)
  file(GLOB makers CONFIGURE_DEPENDS ${ARGN})
  set_property(DIRECTORY APPEND PROPERTY CMAKE_CONFIGURE_DEPENDS ${makers})
  set(sum "")
  foreach(maker ${makers})
    file(SHA256 ${maker} hash)
    string(SHA256 sum "${sum}${hash}")
  endforeach()
  set_source_files_properties(${source} PROPERTIES COMPILE_DEFINITIONS ${definition}="${sum}")
endfunction()

# A test of that name: the program of all sources in tests/FOLDER.
function(test_program test target folder uses links)
  file(GLOB sources CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/tests/${folder}/*.cpp)
  if(sources)
    add_executable(${target} EXCLUDE_FROM_ALL ${sources})
    join_later(${target} ${sources})
    find_kind(${folder} precompiled tree)
    set(main GTest::gmock_main)
    # The thread sanitizer tells its findings only at a proper end.
    if(precompiled STREQUAL "screens" AND VORN_TREE STREQUAL "release")
      set(main tests_client_main)
    endif()
    use_modules(${target} "${uses}" "${links};${main}")
    if(precompiled)
      use_precompiled(${target} ${precompiled}_tests)
    elseif(VORN_TREE STREQUAL "sanitize")
      # What they try is optimised; they only call it, and compile in half the time so.
      target_compile_options(${target} PRIVATE -O0)
    endif()
    add_test(NAME ${test} COMMAND ${target})
    set_tests_properties(${test} PROPERTIES TIMEOUT ${VORN_PATIENCE} WORKING_DIRECTORY ${CMAKE_SOURCE_DIR}
      ENVIRONMENT "UBSAN_OPTIONS=print_stacktrace=1;ASAN_OPTIONS=detect_stack_use_after_return=0;\
LSAN_OPTIONS=suppressions=cmake/leaks.txt;TZ=Asia/Tokyo")
    set_property(GLOBAL APPEND PROPERTY VORN_TESTS "${test} ${target}")
  endif()
endfunction()

function(module_tests path uses links)
  module_name(${path} name)
  find_kind(${path} precompiled tree)
  if(VORN_TREE STREQUAL tree OR VORN_EVERY_TEST)
    test_program(${path} ${name}_tests ${path} "${path};${uses}" "${links}")
    # The server is one module with a folder a subject, and each subject's tests are a program of their own.
    if(path STREQUAL "server")
      file(GLOB subjects RELATIVE ${CMAKE_SOURCE_DIR}/tests CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/tests/server/[A-Z]*)
      list(FILTER subjects EXCLUDE REGEX "\\.")
      foreach(subject ${subjects})
        module_name(${subject} program)
        test_program(${subject} ${program}_tests ${subject} server "")
      endforeach()
    endif()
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
      use_modules(${fuzzer} "${path};${uses}" "${links}")
      # New inputs go to the build tree; the seeds beside the source are only read.
      file(MAKE_DIRECTORY ${CMAKE_BINARY_DIR}/fuzz/${fuzzer} ${CMAKE_BINARY_DIR}/fuzz/none)
      set(seeds ${CMAKE_SOURCE_DIR}/tests/${path}/fuzz/${kind})
      if(NOT EXISTS ${seeds})
        set(seeds ${CMAKE_BINARY_DIR}/fuzz/none)
      endif()
      add_test(NAME ${path}/fuzz/${kind}
        COMMAND ${fuzzer} -max_total_time=4 -timeout=60 -rss_limit_mb=2048 -print_final_stats=0 -verbosity=0
                -artifact_prefix=${CMAKE_BINARY_DIR}/fuzz/${fuzzer}-
                ${CMAKE_BINARY_DIR}/fuzz/${fuzzer} ${seeds})
      set_tests_properties(${path}/fuzz/${kind} PROPERTIES TIMEOUT ${VORN_PATIENCE})
      set_property(GLOBAL APPEND PROPERTY VORN_TESTS "${path}/fuzz/${kind} ${fuzzer}")
    endforeach()
  endif()
  file(GLOB benches CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/bench/${path}/*.cpp)
  if(benches AND VORN_TREE STREQUAL "release")
    find_package(benchmark REQUIRED)
    add_executable(${name}_bench EXCLUDE_FROM_ALL ${benches})
    use_modules(${name}_bench "${path};${uses}" "${links};benchmark::benchmark_main")
    if(precompiled STREQUAL "screens")
      use_precompiled(${name}_bench screens_tests)
    endif()
    add_dependencies(benches ${name}_bench)
  endif()
endfunction()

# Each tests/plays/FAMILY/NAME.drive is played by the real client on a server and a home of its own; files that
# end in .steps are only included by others. In the sanitize tree the same plays, and those that end in .long,
# are the tests of ./check --long.
function(plays)
  set(patterns tests/plays/*/*.drive)
  set(prefix plays)
  set(seconds ${VORN_PATIENCE})
  if(VORN_TREE STREQUAL "sanitize")
    list(APPEND patterns tests/plays/*/*.long)
    set(prefix long)
    set(seconds 7200)
  endif()
  file(GLOB files CONFIGURE_DEPENDS ${patterns})
  foreach(file ${files})
    string(REGEX REPLACE ".*/tests/plays/(.*)\\.[a-z]*$" "\\1" name ${file})
    add_test(NAME ${prefix}/${name}
             COMMAND ${CMAKE_SOURCE_DIR}/tests/plays/run ${file} ${CMAKE_BINARY_DIR}/plays/${name})
    set_tests_properties(${prefix}/${name} PROPERTIES TIMEOUT ${seconds} ENVIRONMENT
      "VORN_TREE=${VORN_TREE};UBSAN_OPTIONS=print_stacktrace=1;ASAN_OPTIONS=detect_stack_use_after_return=0:detect_leaks=0")
    # Those with battles last longest. Begun last, one of them would run for a minute alone.
    file(STRINGS ${file} battles REGEX "battle")
    if(battles)
      set_tests_properties(${prefix}/${name} PROPERTIES COST 100)
    endif()
    set_property(GLOBAL APPEND PROPERTY VORN_TESTS "${prefix}/${name} vorn vorn-server pack")
  endforeach()
endfunction()

# One line a test, its name and the programs it runs, so that ./check NAME builds only what it needs.
function(write_test_list)
  get_property(tests GLOBAL PROPERTY VORN_TESTS)
  string(REPLACE ";" "\n" text "${tests}")
  file(WRITE ${CMAKE_BINARY_DIR}/tests.txt "${text}\n")
endfunction()
