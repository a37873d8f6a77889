// Messages as single lines for the log. The records do not carry their fields' names, so the lines show the numbers that
// stand in the .proto files: <DelMailReqMsg>{1:5, 2:"abc", }. Nobody logs messages with tokens in them.
#pragma once

#include <string>

namespace google::protobuf {
class MessageLite;
}

namespace Dumper {

std::string DumpAsString(const google::protobuf::MessageLite& message, const std::string& hint = "");

}  // namespace Dumper
