# Generates protobuf classes with message ids from src/protocol. Unchanged files are not written again, so a new message
# only recompiles the units that include its file.
find_files(PROTO_FILES src/protocol/*.proto)
file(GLOB_RECURSE PROTOS RELATIVE ${CMAKE_SOURCE_DIR}/src src/protocol/*.proto)
set(PROTOCOL_SOURCES ${GENERATED}/protocol/any_message.cpp)
set(PROTOCOL_OUTPUT ${PROTOCOL_SOURCES} ${GENERATED}/protocol/any_message.h)
foreach(PROTO ${PROTOS})
    string(REPLACE .proto .pb STEM ${PROTO})
    list(APPEND PROTOCOL_CLASSES ${STEM}.cc)
    list(APPEND PROTOCOL_OUTPUT ${GENERATED}/${STEM}.cc ${GENERATED}/${STEM}.h)
endforeach()
add_custom_command(
    OUTPUT ${PROTOCOL_OUTPUT}
    COMMAND ${CMAKE_SOURCE_DIR}/tools/make_messages ${CMAKE_SOURCE_DIR}/src/protocol ${GENERATED}/protocol
    DEPENDS ${PROTO_FILES} src/protocol/message_ids.txt tools/make_messages VERBATIM)

# The files of a folder are compiled together, which halves the time, because they all include the same headers.
foreach(CLASS ${PROTOCOL_CLASSES})
    cmake_path(GET CLASS PARENT_PATH FOLDER)
    list(APPEND FOLDERS ${FOLDER})
    string(APPEND INCLUDES_OF_${FOLDER} "#include \"${CLASS}\"\n")
endforeach()
list(REMOVE_DUPLICATES FOLDERS)
foreach(FOLDER ${FOLDERS})
    file(CONFIGURE OUTPUT ${GENERATED}/${FOLDER}/classes.cpp CONTENT "${INCLUDES_OF_${FOLDER}}")
    list(APPEND PROTOCOL_SOURCES ${GENERATED}/${FOLDER}/classes.cpp)
endforeach()

add_library(protocol ${LIBRARY_KIND} ${PROTOCOL_SOURCES})
target_include_directories(protocol PUBLIC ${GENERATED} src)
target_link_libraries(protocol PUBLIC protobuf::libprotobuf-lite)
set_target_properties(protocol PROPERTIES COMPILE_OPTIONS "-O1;-g0;-w" DEFINE_SYMBOL "")
# Messages between servers are a third of all messages, and the game only forwards them. Optimising them would take four
# times as long to compile.
set_source_files_properties(${GENERATED}/protocol/server/classes.cpp PROPERTIES COMPILE_OPTIONS -O0)
