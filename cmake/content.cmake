# Packs content/ into the files that the game reads. A file's path below ${ASSETS} is its name in the game.
set(ASSETS ${CMAKE_BINARY_DIR}/content)

set(CONFIG_DATABASE ${ASSETS}/Assets/InnerResources/Sql/Local.bytes)
find_files(CONFIG_ROWS content/config/*.csv content/config/*.txt)
add_custom_command(
    OUTPUT ${CONFIG_DATABASE}
    COMMAND ${CMAKE_SOURCE_DIR}/tools/pack_config ${CMAKE_SOURCE_DIR}/src/config content/config ${CONFIG_DATABASE}
    DEPENDS ${SCHEMAS} ${CONFIG_ROWS} tools/pack_config
    WORKING_DIRECTORY ${CMAKE_SOURCE_DIR} VERBATIM)

# Models, prefabs and portraits of the ships.
set(SHIPS ${CMAKE_BINARY_DIR}/ships)
find_files(SHIP_FILES content/ships/*.ship content/ships/*.style tools/shipyard/*.py)
add_custom_command(
    OUTPUT ${SHIPS}/built
    COMMAND ${CMAKE_COMMAND} -E rm -rf ${SHIPS}
    COMMAND ${CMAKE_SOURCE_DIR}/tools/make_ships content/ships ${SHIPS}
    COMMAND ${CMAKE_COMMAND} -E touch ${SHIPS}/built
    DEPENDS ${SHIP_FILES} tools/make_ships
    WORKING_DIRECTORY ${CMAKE_SOURCE_DIR} VERBATIM)

# Pictures of items, ships and crews.
set(ICONS ${CMAKE_BINARY_DIR}/icons)
find_files(ICON_FILES content/icons/*)
add_custom_command(
    OUTPUT ${ICONS}/drawn
    COMMAND ${CMAKE_COMMAND} -E rm -rf ${ICONS}
    COMMAND ${CMAKE_SOURCE_DIR}/tools/draw_icons content/icons content/ui/theme.xml ${SHIPS}/symbols ${ICONS}/textures
    COMMAND ${CMAKE_COMMAND} -E touch ${ICONS}/drawn
    DEPENDS ${ICON_FILES} ${SHIPS}/built content/ui/theme.xml tools/draw_icons
    WORKING_DIRECTORY ${CMAKE_SOURCE_DIR} VERBATIM)

# Music and sound effects.
set(SOUNDS ${CMAKE_BINARY_DIR}/sounds)
find_files(SOUND_FILES content/sounds/*.abc content/sounds/*.sox content/ui/*.sox)
add_custom_command(
    OUTPUT ${SOUNDS}/made
    COMMAND ${CMAKE_SOURCE_DIR}/tools/make_sounds content/sounds content/ui ${SOUNDS}/assets
    COMMAND ${CMAKE_COMMAND} -E touch ${SOUNDS}/made
    DEPENDS ${SOUND_FILES} tools/make_sounds
    WORKING_DIRECTORY ${CMAKE_SOURCE_DIR} VERBATIM)

# Bundles, manifests and the files that are read before them.
find_files(CONTENT_FILES content/assets/* content/resources/*)
add_custom_command(
    OUTPUT ${ASSETS}/Resources/PlayerSettings.json
    COMMAND ${CMAKE_SOURCE_DIR}/tools/pack_content ${ASSETS} content/assets=Assets/InnerResources
        ${CONFIG_DATABASE}=Assets/InnerResources/Sql/Local.bytes content/resources=Resources
        ${UI_PACKAGES}=Assets/InnerResources/UI ${ICONS}/textures=Assets/InnerResources/Textures
        ${SHIPS}/assets=Assets/InnerResources
        ${SOUNDS}/assets=Assets/InnerResources
    COMMAND rsvg-convert --width 128 --output ${ASSETS}/Resources/Icon.png content/ui/Login/pictures/emblem.svg
    DEPENDS ${ICONS}/drawn ${SOUNDS}/made ${CONTENT_FILES} ${UI_FILES} ${CONFIG_DATABASE} tools/pack_content
    WORKING_DIRECTORY ${CMAKE_SOURCE_DIR} VERBATIM)

# The sandbox's initial data.
set(SANDBOX_DATA ${CMAKE_BINARY_DIR}/sandbox)
find_files(SANDBOX_FILES content/sandbox/*.csv content/sandbox/*.webp content/sandbox/*.textproto)
add_custom_command(
    OUTPUT ${SANDBOX_DATA}/copied
    COMMAND ${CMAKE_COMMAND} -E rm -rf ${SANDBOX_DATA}
    COMMAND ${CMAKE_COMMAND} -E copy_directory content/sandbox ${SANDBOX_DATA}
    COMMAND ${CMAKE_SOURCE_DIR}/tools/pack_published content/sandbox/published ${SANDBOX_DATA}/published
    COMMAND ${CMAKE_COMMAND} -E touch ${SANDBOX_DATA}/copied
    DEPENDS ${SANDBOX_FILES} tools/pack_published
    WORKING_DIRECTORY ${CMAKE_SOURCE_DIR} VERBATIM)

# Stops the build if an address in the UI is invalid.
find_files(ADDRESS_FILES src/*.h src/*.cpp sandbox/*.h sandbox/*.cpp content/scripts/*.txt)
add_custom_command(
    OUTPUT ${CMAKE_BINARY_DIR}/addresses_checked
    COMMAND ${CMAKE_SOURCE_DIR}/tools/check_addresses ${UI_PACKAGES} src sandbox content
    COMMAND ${CMAKE_COMMAND} -E touch ${CMAKE_BINARY_DIR}/addresses_checked
    DEPENDS ${ADDRESS_FILES} ${CONTENT_FILES} ${CONFIG_ROWS} ${UI_FILES} ${SANDBOX_FILES} tools/check_addresses
    WORKING_DIRECTORY ${CMAKE_SOURCE_DIR} VERBATIM)

add_custom_target(content ALL
    DEPENDS ${ASSETS}/Resources/PlayerSettings.json ${SANDBOX_DATA}/copied ${CMAKE_BINARY_DIR}/addresses_checked)
