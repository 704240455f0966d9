# The stand-in server of tools/server/: a library for tests, play texts and benchmarks, and a program.
pkg_check_modules(stand_in_packages REQUIRED IMPORTED_TARGET sqlite3 libssl libcrypto)
file(GLOB sources CONFIGURE_DEPENDS tools/server/*.cpp)
list(FILTER sources EXCLUDE REGEX "/main\\.cpp$")
add_library(stand_in STATIC ${sources})
target_link_libraries(stand_in PUBLIC services PRIVATE PkgConfig::stand_in_packages)
target_include_directories(stand_in PUBLIC tools)
share_precompiled_header(stand_in)

foreach(tests services_tests views_settings_tests views_account_tests app_tests)
  if(TARGET ${tests})
    target_link_libraries(${tests} PRIVATE stand_in)
  endif()
endforeach()

add_executable(stand_in_server tools/server/main.cpp)
use_floor(stand_in_server stand_in)
