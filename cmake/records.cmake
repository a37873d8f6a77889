# Generates the record classes of the configuration tables from src/config/*.sql when CMake runs. Unchanged files are
# not written again, so they are not compiled again.
find_files(SCHEMAS src/config/*.sql)
file(GLOB WRITTEN_RECORDS CONFIGURE_DEPENDS src/config/*_raw.h)  # these replace generated ones
set_property(DIRECTORY APPEND PROPERTY CMAKE_CONFIGURE_DEPENDS ${SCHEMAS} tools/make_records)
execute_process(
    COMMAND ${CMAKE_SOURCE_DIR}/tools/make_records ${CMAKE_SOURCE_DIR}/src/config ${GENERATED}/config
    COMMAND_ERROR_IS_FATAL ANY)
file(GLOB RECORD_SOURCES ${GENERATED}/config/*.cpp)
