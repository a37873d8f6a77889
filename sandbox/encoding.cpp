#include "sandbox/encoding.h"

namespace sandbox {

void AppendPiece(std::string& bytes, std::string_view piece) {
    bytes.append(std::to_string(piece.size())).append(":").append(piece);
}

std::string_view TakePiece(std::string_view& bytes) {
    const size_t colon = bytes.find(':');
    const size_t length = Decode<size_t>(bytes.substr(0, colon));
    if (colon == bytes.npos || length > bytes.size() - colon - 1) throw std::runtime_error("a piece is cut short");
    const std::string_view piece = bytes.substr(colon + 1, length);
    bytes.remove_prefix(colon + 1 + length);
    return piece;
}

}  // namespace sandbox
