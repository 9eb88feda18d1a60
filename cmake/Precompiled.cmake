# Screens and server code read the same lower headers again and again; cmake/precompiled/NAME.h lists them, and
# they are parsed once. Headers of client/Api, client/Common, client/Scenes and of the server's subjects change
# too often to belong there. Each clone makes its own, but finds in the compiler cache what others compiled with
# theirs (cmake/compile).

function(precompiled name options links)
  add_library(precompiled_${name} OBJECT EXCLUDE_FROM_ALL ${CMAKE_BINARY_DIR}/empty.cpp)
  target_precompile_headers(precompiled_${name} PRIVATE <cmake/precompiled/${name}.h>)
  target_compile_options(precompiled_${name} PRIVATE ${options} "SHELL:-Xclang -fno-pch-timestamp")
  target_link_libraries(precompiled_${name} PRIVATE fmt::fmt ${links})
  set_target_properties(precompiled_${name} PROPERTIES
    CXX_COMPILER_LAUNCHER ${CMAKE_SOURCE_DIR}/cmake/compile VORN_OPTIONS "${options}")
endfunction()

function(use_precompiled target name)
  get_target_property(options precompiled_${name} VORN_OPTIONS)
  target_compile_options(${target} PRIVATE ${options})
  target_precompile_headers(${target} REUSE_FROM precompiled_${name})
endfunction()

# Screens and handlers spend their time in the layers below them, so they are optimised less and build faster.
set(less -O1)
if(VORN_TREE STREQUAL "debug")
  set(less -O0)
endif()
file(CONFIGURE OUTPUT ${CMAKE_BINARY_DIR}/empty.cpp CONTENT "")
precompiled(screens ${less} "")
precompiled(screens_tests -O0 GTest::gmock)
precompiled(server ${less} "")
precompiled(server_tests -O0 GTest::gmock)
