// The answer to a request for ranges of a file, read while it comes. Several ranges come as parts, each with a header.
#pragma once

#include <cstdint>
#include <functional>
#include <string_view>

struct HttpAnswer;

class RangedAnswer {
public:
    // Hands over what has come since the last call, with its place in the file. Less than this many bytes wait for
    // more, unless their range ends with them.
    void Read(const HttpAnswer& soFar, size_t leastBytes,
              const std::function<void(int64_t place, std::string_view bytes)>& take);

private:
    bool BeginRange(const HttpAnswer& soFar, std::string_view rest);

    size_t mRead = 0;    // of the body
    int64_t mPlace = 0;  // in the file
    int64_t mLeft = 0;   // of the range
};
