# What the game reads, packed from content/. A file's path below ${ASSETS} is the name that the game knows it by.
set(ASSETS ${CMAKE_BINARY_DIR}/content)

set(CONFIG_DATABASE ${ASSETS}/Assets/InnerResources/Sql/Local.bytes)
file(GLOB CONFIG_ROWS CONFIGURE_DEPENDS content/config/*.csv content/config/*.txt)
add_custom_command(
    OUTPUT ${CONFIG_DATABASE}
    COMMAND ${CMAKE_SOURCE_DIR}/tools/pack_config ${CMAKE_SOURCE_DIR}/src/config content/config ${CONFIG_DATABASE}
    DEPENDS ${SCHEMAS} ${CONFIG_ROWS} tools/pack_config
    WORKING_DIRECTORY ${CMAKE_SOURCE_DIR} VERBATIM)

add_custom_target(content ALL DEPENDS ${CONFIG_DATABASE})
