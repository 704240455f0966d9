# Writes build_hash.h, which names the commit that is built, or "unknown" without git. Every build asks anew.
if(CMAKE_SCRIPT_MODE_FILE)
  execute_process(COMMAND git rev-parse --short HEAD
                  OUTPUT_VARIABLE hash OUTPUT_STRIP_TRAILING_WHITESPACE ERROR_QUIET)
  if(NOT hash)
    set(hash unknown)
  endif()
  file(CONFIGURE OUTPUT ${HEADER} CONTENT "#define BUILD_HASH \"${hash}\"\n")  # keeps a file that says so already
  return()
endif()

set(header ${CMAKE_BINARY_DIR}/generated/build_hash.h)
add_custom_target(build_hash BYPRODUCTS ${header} WORKING_DIRECTORY ${CMAKE_SOURCE_DIR} VERBATIM
                  COMMENT "Asking git what is built"
                  COMMAND ${CMAKE_COMMAND} -D HEADER=${header} -P ${CMAKE_CURRENT_LIST_FILE})
add_dependencies(foundation build_hash)
target_include_directories(foundation PRIVATE ${CMAKE_BINARY_DIR}/generated)
