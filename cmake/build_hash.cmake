# Writes build_hash.h, which names the commit that is built. The log of HEAD grows with every commit and checkout.
execute_process(COMMAND git rev-parse --path-format=absolute --git-path logs/HEAD
                WORKING_DIRECTORY ${CMAKE_SOURCE_DIR} OUTPUT_VARIABLE head_log OUTPUT_STRIP_TRAILING_WHITESPACE ERROR_QUIET)
if(NOT EXISTS "${head_log}")
  set(head_log)
endif()
add_custom_command(
  OUTPUT ${CMAKE_BINARY_DIR}/generated/build_hash.h
  COMMAND sh -c "echo \"#define BUILD_HASH \\\"$(git rev-parse --short HEAD 2>/dev/null)\\\"\" > ${CMAKE_BINARY_DIR}/generated/build_hash.h"
  WORKING_DIRECTORY ${CMAKE_SOURCE_DIR} DEPENDS ${head_log} VERBATIM)
file(MAKE_DIRECTORY ${CMAKE_BINARY_DIR}/generated)
target_sources(foundation PRIVATE ${CMAKE_BINARY_DIR}/generated/build_hash.h)
target_include_directories(foundation PRIVATE ${CMAKE_BINARY_DIR}/generated)
