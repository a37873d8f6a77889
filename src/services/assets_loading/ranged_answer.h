// Reads the answer to a request for ranges of a file while it arrives.
#pragma once

#include <cstdint>
#include <functional>
#include <string_view>

struct HttpAnswer;

class RangedAnswer {
public:
    // Passes new data to `take`, in portions of at least leastBytes, except at the end of a range.
    void Read(const HttpAnswer& soFar, size_t leastBytes,
              const std::function<void(int64_t place, std::string_view bytes)>& take);

private:
    bool BeginRange(const HttpAnswer& soFar, std::string_view rest);

    size_t mRead = 0;    // bytes read of the answer's body
    int64_t mPlace = 0;  // position of the next byte in the requested file
    int64_t mLeft = 0;   // bytes left in the current range
};
