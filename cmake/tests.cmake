# Builds a test program for each folder of tests/, and a benchmark program for each folder of bench/.
enable_testing()

function(add_program NAME FOLDER)
    file(GLOB_RECURSE SOURCES CONFIGURE_DEPENDS ${FOLDER}/*.cpp)
    make_units(UNITS ${SOURCES})
    add_executable(${NAME} ${UNITS})
    target_include_directories(${NAME} PRIVATE tests)
    target_link_libraries(${NAME} PRIVATE engine PkgConfig::HTTPLIB ${ARGN})
    if(NOT FOLDER MATCHES "^tests/(base|engine)$")
        target_link_libraries(${NAME} PRIVATE protocol game)
    endif()
    add_dependencies(${NAME} content)
endfunction()

add_library(test_main OBJECT tests/main.cpp)
target_link_libraries(test_main PRIVATE engine)

# The fixture is compiled once for all test programs that use the game.
add_library(game_fixture STATIC tests/game_fixture.cpp)
target_include_directories(game_fixture PRIVATE tests)
target_link_libraries(game_fixture PRIVATE engine protocol game GTest::gtest)

# On a busy machine, the search for leaks at the end of a program can fail by itself. This says nothing about the tests,
# so the program runs once more. If the search fails again, the test counts as skipped.
set(RUN ${CMAKE_SOURCE_DIR}/tools/search_leaks_again)
set(NO_SEARCH_FOR_LEAKS "LeakSanitizer has encountered a fatal error")

# Each program runs as several processes, which divide its tests. The longest ones start first.
set(SHARDS 4)
file(GLOB TEST_FOLDERS CONFIGURE_DEPENDS RELATIVE ${CMAKE_SOURCE_DIR}/tests tests/*)
foreach(FOLDER ${TEST_FOLDERS})
    if(NOT IS_DIRECTORY ${CMAKE_SOURCE_DIR}/tests/${FOLDER})
        continue()
    endif()
    add_program(${FOLDER}_tests tests/${FOLDER} test_main GTest::gtest)
    if(NOT FOLDER MATCHES "^(base|engine)$")
        target_link_libraries(${FOLDER}_tests PRIVATE game_fixture)
    endif()
    foreach(SHARD RANGE 1 ${SHARDS})
        math(EXPR INDEX "${SHARD} - 1")
        add_test(NAME ${FOLDER}/${SHARD} COMMAND ${RUN} $<TARGET_FILE:${FOLDER}_tests> --gtest_brief=1
            WORKING_DIRECTORY ${CMAKE_SOURCE_DIR})
        set_tests_properties(${FOLDER}/${SHARD} PROPERTIES COST 200
            ENVIRONMENT "GTEST_TOTAL_SHARDS=${SHARDS};GTEST_SHARD_INDEX=${INDEX}"
            SKIP_REGULAR_EXPRESSION "PASSED  . [0-9]+ tests?\\.[\r\n]+(Tracer[^\r\n]+[\r\n]+)?[=0-9]+${NO_SEARCH_FOR_LEAKS}")
    endforeach()
endforeach()

make_units(SPARE_UNITS ${SPARE_SOURCES})
target_sources(spare_tests PRIVATE ${SPARE_UNITS})

add_dependencies(client_tests client)

# Each script is a test.
file(GLOB_RECURSE SCRIPTS CONFIGURE_DEPENDS RELATIVE ${CMAKE_SOURCE_DIR}/content content/scripts/*.txt)
list(FILTER SCRIPTS EXCLUDE REGEX "^scripts/steps/")
foreach(SCRIPT ${SCRIPTS})
    cmake_path(REMOVE_EXTENSION SCRIPT OUTPUT_VARIABLE NAME)
    add_test(NAME ${NAME} COMMAND ${RUN} $<TARGET_FILE:client> --headless --play content/${SCRIPT}
        WORKING_DIRECTORY ${CMAKE_SOURCE_DIR})
    set_tests_properties(${NAME} PROPERTIES COST 100 SKIP_REGULAR_EXPRESSION ${NO_SEARCH_FOR_LEAKS})
endforeach()

add_test(NAME checks/format COMMAND ${CMAKE_SOURCE_DIR}/tools/check_format)
add_test(NAME checks/map COMMAND ${CMAKE_SOURCE_DIR}/tools/check_map WORKING_DIRECTORY ${CMAKE_SOURCE_DIR})
add_test(NAME checks/includes COMMAND ${CMAKE_SOURCE_DIR}/tools/check_includes ${CMAKE_SOURCE_DIR}/src ${GENERATED})

file(GLOB BENCH_FOLDERS CONFIGURE_DEPENDS RELATIVE ${CMAKE_SOURCE_DIR}/bench bench/*)
foreach(FOLDER ${BENCH_FOLDERS})
    add_program(${FOLDER}_bench bench/${FOLDER} benchmark::benchmark_main)
    target_compile_options(${FOLDER}_bench PRIVATE ${OPTIMISE_GAME})
endforeach()
