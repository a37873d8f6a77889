# The messages of src/protocol as protobuf classes, and the table of their ids.
file(GLOB_RECURSE PROTOS CONFIGURE_DEPENDS RELATIVE ${CMAKE_SOURCE_DIR}/src src/protocol/*.proto)
foreach(PROTO ${PROTOS})
    string(REPLACE .proto .pb STEM ${PROTO})
    add_custom_command(
        OUTPUT ${GENERATED}/${STEM}.cc ${GENERATED}/${STEM}.h
        COMMAND protobuf::protoc -I${CMAKE_SOURCE_DIR}/src --cpp_out=${GENERATED} ${PROTO}
        DEPENDS src/${PROTO} VERBATIM)
    list(APPEND PROTOCOL_CLASSES ${STEM}.cc)
    list(APPEND PROTOCOL_HEADERS ${GENERATED}/${STEM}.h)
endforeach()
add_custom_command(
    OUTPUT ${GENERATED}/protocol/message_ids.cpp ${GENERATED}/protocol/message_ids.h
    COMMAND ${CMAKE_SOURCE_DIR}/tools/make_message_ids ${CMAKE_SOURCE_DIR}/src/protocol ${GENERATED}/protocol
    DEPENDS src/protocol/message_ids.txt tools/make_message_ids VERBATIM)
set(PROTOCOL_SOURCES ${GENERATED}/protocol/message_ids.cpp)

# Eight files are compiled at a time: that takes half as long, since all of them include the same.
while(PROTOCOL_CLASSES)
    list(SUBLIST PROTOCOL_CLASSES 0 8 GROUP)
    list(REMOVE_ITEM PROTOCOL_CLASSES ${GROUP})
    list(LENGTH PROTOCOL_SOURCES NUMBER)
    list(TRANSFORM GROUP REPLACE "(.+)" "#include \"\\1\"\n")
    string(CONCAT INCLUDES ${GROUP})
    file(CONFIGURE OUTPUT ${GENERATED}/protocol/classes_${NUMBER}.cpp CONTENT "${INCLUDES}")
    list(APPEND PROTOCOL_SOURCES ${GENERATED}/protocol/classes_${NUMBER}.cpp)
endwhile()

add_library(protocol ${LIBRARY_KIND} ${PROTOCOL_SOURCES} ${PROTOCOL_HEADERS})
target_include_directories(protocol PUBLIC ${GENERATED} src)
target_link_libraries(protocol PUBLIC protobuf::libprotobuf-lite)
set_target_properties(protocol PROPERTIES COMPILE_OPTIONS "-O1;-g0;-w" DEFINE_SYMBOL "")
