# The messages of src/protocol as protobuf classes, and the table of their ids.
file(GLOB_RECURSE PROTOS CONFIGURE_DEPENDS RELATIVE ${CMAKE_SOURCE_DIR}/src src/protocol/*.proto)
set(PROTOCOL_SOURCES ${GENERATED}/protocol/message_ids.cpp)
foreach(PROTO ${PROTOS})
    string(REPLACE .proto .pb STEM ${PROTO})
    add_custom_command(
        OUTPUT ${GENERATED}/${STEM}.cc ${GENERATED}/${STEM}.h
        COMMAND protobuf::protoc -I${CMAKE_SOURCE_DIR}/src --cpp_out=${GENERATED} ${PROTO}
        DEPENDS src/${PROTO} VERBATIM)
    list(APPEND PROTOCOL_SOURCES ${GENERATED}/${STEM}.cc)
    list(APPEND PROTOCOL_HEADERS ${GENERATED}/${STEM}.h)
endforeach()
add_custom_command(
    OUTPUT ${GENERATED}/protocol/message_ids.cpp ${GENERATED}/protocol/message_ids.h
    COMMAND ${CMAKE_SOURCE_DIR}/tools/make_message_ids ${CMAKE_SOURCE_DIR}/src/protocol ${GENERATED}/protocol
    DEPENDS src/protocol/message_ids.txt tools/make_message_ids VERBATIM)

add_library(protocol STATIC ${PROTOCOL_SOURCES} ${PROTOCOL_HEADERS})
target_include_directories(protocol PUBLIC ${GENERATED} src)
target_link_libraries(protocol PUBLIC protobuf::libprotobuf-lite)
set_target_properties(protocol PROPERTIES COMPILE_OPTIONS "-O1;-g0;-w")
