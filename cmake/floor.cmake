# One library for each folder of src/, which sees its own headers and those of the floors it uses, nothing else.
find_package(PkgConfig REQUIRED)
include(CTest)
if(BUILD_TESTING)
  find_package(GTest REQUIRED)
endif()

# Links `target` to a floor and gives it the precompiled header.
function(use_floor target floor)
  target_link_libraries(${target} PRIVATE ${floor})
  share_precompiled_header(${target})
endfunction()

# `foundation` makes the precompiled header, everybody else uses it.
function(share_precompiled_header target)
  if(target STREQUAL foundation)
    target_precompile_headers(foundation PRIVATE
      <algorithm> <array> <chrono> <concepts> <cstdint> <deque> <functional> <map> <memory> <optional> <span> <string>
      <string_view> <unordered_map> <utility> <variant> <vector> [["foundation/storage/archive.h"]])
  else()
    target_precompile_headers(${target} REUSE_FROM foundation)
  endif()
endfunction()

# The optimised game compiles the files of a folder as one, which takes half the time. So two of them must not give the
# same name to something of their own, but for `kLog`. The tests compile each by itself: it includes all that it needs.
function(compile_by_folder target)
  foreach(source ${ARGN})
    cmake_path(GET source PARENT_PATH group)
    cmake_path(RELATIVE_PATH group BASE_DIRECTORY ${CMAKE_SOURCE_DIR}/src)
    string(MAKE_C_IDENTIFIER ${group} group)
    set_source_files_properties(${source} PROPERTIES UNITY_GROUP ${group})
  endforeach()
  set_target_properties(${target} PROPERTIES UNITY_BUILD ON UNITY_BUILD_MODE GROUP UNITY_BUILD_UNIQUE_ID kLog)
  target_compile_options(${target} PRIVATE -Wno-subobject-linkage)  # g++ takes the files for headers
endfunction()

function(floor folder)
  cmake_parse_arguments(PARSE_ARGV 1 arg "" "" PACKAGES)
  string(REPLACE "/" "_" name ${folder})
  set(uses ${arg_UNPARSED_ARGUMENTS})
  list(TRANSFORM uses REPLACE "/" "_")

  # The headers are reached through a folder that holds nothing but a link to them: what is not linked is not found.
  set(headers ${CMAKE_BINARY_DIR}/include/${name})
  cmake_path(GET folder PARENT_PATH parent)
  file(MAKE_DIRECTORY ${headers}/${parent})
  file(CREATE_LINK ${CMAKE_SOURCE_DIR}/src/${folder} ${headers}/${folder} SYMBOLIC)

  file(GLOB_RECURSE sources CONFIGURE_DEPENDS src/${folder}/*.cpp)
  list(REMOVE_ITEM sources ${CMAKE_SOURCE_DIR}/src/app/main.cpp)
  add_library(${name} STATIC ${sources})
  if(arg_PACKAGES)
    pkg_check_modules(${name}_packages REQUIRED IMPORTED_TARGET ${arg_PACKAGES})
    # Some packages define macros that would make the precompiled header unusable, and none needs them.
    set_target_properties(PkgConfig::${name}_packages PROPERTIES INTERFACE_COMPILE_OPTIONS "")
    target_link_libraries(${name} PRIVATE PkgConfig::${name}_packages)
  endif()
  share_precompiled_header(${name})
  if(NOT BUILD_TESTING)
    compile_by_folder(${name} ${sources})
  endif()
  target_include_directories(${name} PUBLIC ${headers})
  target_compile_options(${name} PUBLIC -ffile-prefix-map=include/${name}/=src/)
  target_link_libraries(${name} PUBLIC ${uses})

  floor_tests(${folder} ${name})
endfunction()

# tests/<folder>/*.cpp become <name>_tests. They run in the project's folder and so find content/ and their data.
function(floor_tests folder name)
  file(GLOB_RECURSE sources CONFIGURE_DEPENDS tests/${folder}/*.cpp)
  if(NOT BUILD_TESTING OR NOT sources)
    return()
  endif()
  add_executable(${name}_tests ${sources} tests/driver_leaks.cpp)
  use_floor(${name}_tests ${name})
  target_link_libraries(${name}_tests PRIVATE GTest::gmock GTest::gtest_main)
  if(TARGET PkgConfig::${name}_packages)
    target_link_libraries(${name}_tests PRIVATE PkgConfig::${name}_packages)
  endif()
  # One process for each library: starting one for each test took longer than the tests. Those of the whole game are
  # many and slow, and share the cores.
  set(shards 1)
  if(name STREQUAL app)
    set(shards 4)
  endif()
  foreach(number RANGE 1 ${shards})
    math(EXPR index "${number} - 1")
    string(REGEX REPLACE "\\.1$" "" test ${name}.${number})
    add_test(NAME ${test} COMMAND ${name}_tests --gtest_brief=1 WORKING_DIRECTORY ${CMAKE_SOURCE_DIR})
    set_tests_properties(${test} PROPERTIES TIMEOUT 900 ENVIRONMENT "GTEST_TOTAL_SHARDS=${shards};GTEST_SHARD_INDEX=${index}")
  endforeach()
endfunction()
