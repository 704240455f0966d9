# What holds for every file: language, warnings, sanitizers, linker and compiler cache.
set(CMAKE_CXX_STANDARD 20)
set(CMAKE_CXX_STANDARD_REQUIRED ON)
set(CMAKE_CXX_EXTENSIONS OFF)

# A newer compiler may warn of more, which must not keep a player from playing.
if(CMAKE_BUILD_TYPE STREQUAL Debug)
  set(strict -Werror)
endif()
add_compile_options(
  -pthread
  -ffp-contract=off  # the same battle gives the same result on every machine
  -Wall -Wextra ${strict} -Wsuggest-override
  -Wno-unused-parameter -Wno-missing-field-initializers  # quiet defaults and {.title = text} are fine
  # g++ 12 raises these falsely inside std::string and std::optional; the sanitizers find the real ones.
  -Wno-restrict -Wno-maybe-uninitialized -Wno-array-bounds -Wno-stringop-overflow -Wno-stringop-overread)

set(CMAKE_CXX_FLAGS_RELEASE "-O2 -DNDEBUG")
set(CMAKE_CXX_FLAGS_DEBUG "-Og -g1 -D_GLIBCXX_ASSERTIONS")
if(CMAKE_BUILD_TYPE STREQUAL Debug)
  # The checks left out triple the time to build and found nothing that the address sanitizer does not.
  set(sanitizers -fsanitize=address,undefined,float-cast-overflow -fno-sanitize=null,alignment,object-size,vptr
                 -fno-sanitize-recover=all)
  add_compile_options(${sanitizers})
  add_link_options(${sanitizers})
endif()

find_program(MOLD mold)
if(MOLD)
  add_link_options(-fuse-ld=mold)
endif()

find_program(CCACHE ccache)
if(CCACHE)
  set(CMAKE_CXX_COMPILER_LAUNCHER ${CMAKE_SOURCE_DIR}/tools/compile)
  if(NOT CMAKE_DISABLE_PRECOMPILE_HEADERS)
    add_compile_options(-fpch-preprocess)
  endif()
endif()

# Logs, failed tests and debuggers name files as seen from the project's folder. (ccache hands on relative paths.)
cmake_path(RELATIVE_PATH CMAKE_SOURCE_DIR BASE_DIRECTORY ${CMAKE_BINARY_DIR} OUTPUT_VARIABLE up)
add_compile_options(-ffile-prefix-map=${up}/=)
