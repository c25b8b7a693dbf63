# One test program a floor, the benchmarks, and the checks that are scripts.

option(DUZAVUR_TESTS "Build the tests and benchmarks" ON)
if(NOT DUZAVUR_TESTS)
    return()
endif()

enable_testing()
find_package(GTest REQUIRED)
find_package(benchmark REQUIRED)
find_package(Python3 REQUIRED)
include(GoogleTest)

foreach(headers test_headers unoptimised_test_headers)
    add_precompiled_headers(${headers} ${STANDARD_HEADERS} <gtest/gtest.h> <gmock/gmock.h>)
    target_include_directories(${headers} INTERFACE tests)
    target_link_libraries(${headers} PUBLIC GTest::gmock)
endforeach()
# A test's own lines run once, so optimising them costs far more time than it saves. The fixtures are optimised.
target_compile_options(unoptimised_test_headers PRIVATE -O0)

# The fixtures in tests/FLOOR/support serve the tests of that floor and of all that see it.
# A test program links only what its floor sees, so a host's tests never wait for the game to compile.
add_custom_target(tests)
foreach(floor IN LISTS FLOORS)
    list(TRANSFORM ${floor}_STANDS_ON APPEND _support OUTPUT_VARIABLE fixtures_below)
    find_floor_files(support tests ${floor} support/*.cpp)
    add_library(${floor}_support STATIC ${support} ${PROJECT_BINARY_DIR}/empty.cpp)
    target_link_libraries(${floor}_support PUBLIC ${fixtures_below} ${floor} test_headers)
    target_precompile_headers(${floor}_support REUSE_FROM test_headers)

    find_floor_files(tests tests ${floor} *Test.cpp)
    if(tests)
        add_executable(${floor}_tests ${tests})
        target_link_libraries(${floor}_tests PRIVATE ${floor}_support GTest::gmock_main)
        link_whole_floors(${floor}_tests ${${floor}_SEES})
        target_compile_options(${floor}_tests PRIVATE -O0)
        target_precompile_headers(${floor}_tests REUSE_FROM unoptimised_test_headers)
        add_dependencies(tests ${floor}_tests)
        gtest_discover_tests(${floor}_tests TEST_PREFIX ${floor}. DISCOVERY_MODE PRE_TEST DISCOVERY_TIMEOUT 60
            NO_PRETTY_VALUES PROPERTIES TIMEOUT 900)
    endif()
endforeach()

# What speaks for the outside services: as functions for the benches, and as a server. The game links neither.
pkg_check_modules(HTTPLIB REQUIRED IMPORTED_TARGET cpp-httplib libssl)
file(GLOB stand_in_sources CONFIGURE_DEPENDS tools/standin/*.cpp)
list(FILTER stand_in_sources EXCLUDE REGEX /main.cpp$)
add_library(standin STATIC ${stand_in_sources})
target_include_directories(standin PUBLIC tools)
target_link_libraries(standin PUBLIC engine PRIVATE PkgConfig::HTTPLIB)
target_link_libraries(engine_support PUBLIC standin)
add_executable(stand_in tools/standin/main.cpp)
target_link_libraries(stand_in PRIVATE standin)
add_dependencies(tests stand_in)

# These need real servers, so only ./test --peers runs them. They are built with the others, never to fall behind.
file(GLOB peer_tests CONFIGURE_DEPENDS tests/peers/*Test.cpp)
add_executable(peer_tests ${peer_tests})
target_link_libraries(peer_tests PRIVATE profiles_game_support hub_support GTest::gmock_main)
link_whole_floors(peer_tests ${profiles_game_SEES} backend hub)
target_compile_options(peer_tests PRIVATE -O0)
target_precompile_headers(peer_tests REUSE_FROM unoptimised_test_headers)
add_dependencies(tests peer_tests)

# A fuzzer for a reader of outside input: tests/fuzz/NAME.cpp, with the reader's source. As a test it makes a short run
# that is always the same; started by hand, it goes on until it finds something.
function(add_fuzzer name reader)
    if(NOT CMAKE_CXX_COMPILER_ID STREQUAL Clang)
        return()
    endif()
    add_executable(${name} tests/fuzz/${name}.cpp ${reader})
    target_compile_options(${name} PRIVATE -fsanitize=fuzzer)
    target_link_options(${name} PRIVATE -fsanitize=fuzzer)
    target_link_libraries(${name} PRIVATE engine)
    add_dependencies(tests ${name})
    add_test(NAME fuzz.${name} COMMAND ${name} -seed=1 -runs=20000 -max_len=512 -verbosity=0)
endfunction()
add_fuzzer(RedirectRequestFuzz src/backend/oauth/RedirectRequest.cpp)
add_fuzzer(LinkFuzz src/engine/os/Links.cpp)
add_fuzzer(SubtitlesFuzz src/hub/screens/video/SubtitleParsers.cpp)

# Some tests start the game as a process.
add_dependencies(shell_tests duzavur)
add_dependencies(leveltools_tests duzavur)

file(GLOB benchmarks CONFIGURE_DEPENDS benchmarks/*.cpp)
if(benchmarks)
    add_executable(benchmarks ${benchmarks})
    target_link_libraries(benchmarks PRIVATE shell_support benchmark::benchmark_main)
    link_whole_floors(benchmarks ${FLOORS})
    target_precompile_headers(benchmarks REUSE_FROM test_headers)
endif()

# It plays with the finger of the tests, and is built with them so that it never falls behind.
add_executable(record_solutions tools/levels/RecordSolutions.cpp)
target_link_libraries(record_solutions PRIVATE shell_support GTest::gmock_main)
link_whole_floors(record_solutions ${FLOORS})
target_precompile_headers(record_solutions REUSE_FROM test_headers)
add_dependencies(tests record_solutions)

# The same for the film about the game.
add_executable(record_film tools/film/RecordFilm.cpp)
target_link_libraries(record_film PRIVATE shell_support GTest::gmock_main)
link_whole_floors(record_film ${FLOORS})
target_precompile_headers(record_film REUSE_FROM test_headers)
add_dependencies(tests record_film)

add_dependencies(tests duzavur)
add_test(NAME shell.WholeProgram COMMAND Python3::Interpreter ${PROJECT_SOURCE_DIR}/tests/shell/whole-program
    $<TARGET_FILE:duzavur> ${PROJECT_SOURCE_DIR}/assets)
add_test(NAME leveltools.BatchReplay COMMAND Python3::Interpreter ${PROJECT_SOURCE_DIR}/tests/leveltools/batch-replay
    $<TARGET_FILE:duzavur> ${PROJECT_SOURCE_DIR}/assets)

add_test(NAME house.IncludesPointOneWay COMMAND Python3::Interpreter ${PROJECT_SOURCE_DIR}/tools/check-includes)
add_test(NAME house.AWrongIncludeIsFound
    COMMAND Python3::Interpreter ${PROJECT_SOURCE_DIR}/tests/house/IncludeCheckTest.py)
add_test(NAME house.CodeIsFormatted WORKING_DIRECTORY ${PROJECT_SOURCE_DIR} COMMAND sh -c
    "find benchmarks modules src tests tools -name '*.cpp' -o -name '*.h' | xargs -P 4 -n 100 clang-format -n -Werror")
add_test(NAME house.WhatOutlivesItsOwnerDoesNotCompile COMMAND Python3::Interpreter
    ${PROJECT_SOURCE_DIR}/tests/house/MistakesTest.py ${CMAKE_CXX_COMPILER} ${PROJECT_SOURCE_DIR}/src)
add_test(NAME content.TextsAreCompleteAndFit COMMAND Python3::Interpreter ${PROJECT_SOURCE_DIR}/tools/texts/check)
add_test(NAME content.NamesAndFilesAgree COMMAND Python3::Interpreter ${PROJECT_SOURCE_DIR}/tools/check-content)
add_test(NAME content.EveryLibraryHasItsLicence COMMAND Python3::Interpreter ${PROJECT_SOURCE_DIR}/tools/licences --check)
add_test(NAME content.PicturesAreWhatTheArtToolDraws
    COMMAND Python3::Interpreter ${PROJECT_SOURCE_DIR}/tools/art/all --check)
add_test(NAME content.ABadLevelIsFound COMMAND Python3::Interpreter ${PROJECT_SOURCE_DIR}/tests/levels/CheckerTest.py)
add_test(NAME content.LevelsAreSoundAndSolved COMMAND Python3::Interpreter ${PROJECT_SOURCE_DIR}/tools/levels/check)
# It keeps several cores busy for a while, so it had better begin first.
set_tests_properties(content.LevelsAreSoundAndSolved PROPERTIES COST 1000 PROCESSORS 2)
