# Generates the C++ classes and the packed files of the UI packages in content/ui. Runs with CMake, like the records.
find_files(UI_FILES content/ui/*.xml content/ui/*.svg content/ui/*.png content/ui/*.sox)
file(GLOB UI_TEXTS CONFIGURE_DEPENDS content/config/l_common/*.csv)
file(GLOB UI_TOOL CONFIGURE_DEPENDS tools/make_ui tools/ui_packages/*.py)
set_property(DIRECTORY APPEND PROPERTY CMAKE_CONFIGURE_DEPENDS ${UI_FILES} ${UI_TEXTS} ${UI_TOOL})
set(UI_PACKAGES ${CMAKE_BINARY_DIR}/content/Assets/InnerResources/UI)
execute_process(
    COMMAND ${CMAKE_SOURCE_DIR}/tools/make_ui content/ui content/config/l_common ${GENERATED} ${UI_PACKAGES}
    WORKING_DIRECTORY ${CMAKE_SOURCE_DIR} COMMAND_ERROR_IS_FATAL ANY)
file(GLOB_RECURSE UI_SOURCES ${GENERATED}/ui/*.cpp)
