#include "spare/tools/dumper.h"

#include <fmt/format.h>
#include <google/protobuf/io/coded_stream.h>
#include <google/protobuf/message_lite.h>
#include <utf8.h>

#include <algorithm>
#include <bit>
#include <optional>

#include "base/bytes.h"

namespace {

using google::protobuf::io::CodedInputStream;

std::optional<std::string> FieldsOf(const std::string& bytes, int depth);

bool IsText(const std::string& bytes) {
    return utf8::is_valid(bytes) && std::ranges::none_of(bytes, [](unsigned char letter) { return letter < ' '; });
}

// Texts, messages and lists of numbers can't be distinguished, so use the first interpretation that fits.
std::string BytesText(const std::string& bytes, int depth) {
    if (IsText(bytes)) return "\"" + bytes + "\"";
    const auto fields = depth < 20 ? FieldsOf(bytes, depth + 1) : std::nullopt;
    return fields ? *fields : ToHex(bytes);
}

// Returns nothing if the bytes aren't a message.
std::optional<std::string> FieldsOf(const std::string& bytes, int depth) {
    CodedInputStream stream(reinterpret_cast<const uint8_t*>(bytes.data()), static_cast<int>(bytes.size()));
    std::string text = "{";
    while (const uint32_t tag = stream.ReadTag()) {
        uint64_t number = 0;
        uint32_t half = 0;
        std::string value;
        switch (tag & 7) {
            case 0:
                if (!stream.ReadVarint64(&number)) return std::nullopt;
                value = std::to_string(static_cast<int64_t>(number));
                break;
            case 1:
                if (!stream.ReadLittleEndian64(&number)) return std::nullopt;
                value = fmt::to_string(std::bit_cast<double>(number));
                break;
            case 2: {
                std::string content;
                if (!stream.ReadVarint32(&half) || !stream.ReadString(&content, static_cast<int>(half)))
                    return std::nullopt;
                value = BytesText(content, depth);
                break;
            }
            case 5:
                if (!stream.ReadLittleEndian32(&half)) return std::nullopt;
                value = fmt::to_string(std::bit_cast<float>(half));
                break;
            default: return std::nullopt;
        }
        text += fmt::format("{}:{}, ", tag >> 3, value);
    }
    if (!stream.ConsumedEntireMessage()) return std::nullopt;
    return text + "}";
}

}  // namespace

std::string Dumper::DumpAsString(const google::protobuf::MessageLite& message, const std::string& hint) {
    const std::string name = message.GetTypeName();
    return fmt::format("{}<{}>{}", hint, name.substr(name.rfind('.') + 1),
                       FieldsOf(message.SerializeAsString(), 0).value_or("{}"));
}
