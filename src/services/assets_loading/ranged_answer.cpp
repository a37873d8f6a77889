/*
 * Cuts an HTTP body that is still growing into the file ranges it carries and passes their bytes
 * on. Read can be called again with the same answer as it grows, because mRead, mPlace and mLeft
 * keep the point it reached. Each time a range is used up, BeginRange sets the place and length of
 * the next.
 */
#include "services/assets_loading/ranged_answer.h"

#include <algorithm>
#include <charconv>

#include "base/text.h"
#include "engine/http.h"

void RangedAnswer::Read(const HttpAnswer& soFar, size_t leastBytes,
                        const std::function<void(int64_t, std::string_view)>& take) {
    while (mRead < soFar.body.size()) {
        if (mLeft == 0 && !BeginRange(soFar, std::string_view(soFar.body).substr(mRead))) return;
        const auto bytes = std::string_view(soFar.body).substr(mRead, static_cast<size_t>(mLeft));
        const auto length = static_cast<int64_t>(bytes.size());
        if (bytes.size() < leastBytes && length < mLeft) return;
        take(mPlace, bytes);
        mRead += bytes.size();
        mPlace += length;
        mLeft -= length;
    }
}

// Returns false if the range's header is incomplete or missing.
bool RangedAnswer::BeginRange(const HttpAnswer& soFar, std::string_view rest) {
    std::string header = soFar.Header("content-range");
    if (soFar.Header("content-type").starts_with("multipart/byteranges")) {
        constexpr std::string_view kName = "content-range:", kEnd = "\r\n\r\n";
        const size_t end = rest.find(kEnd, rest.find_first_not_of("\r\n"));
        if (end == rest.npos) return false;
        mRead += end + kEnd.size();
        header = Lower(std::string(rest.substr(0, end)));
        header.erase(0, std::min(header.find(kName), header.size()));
        header.erase(0, kName.size());
    } else if (mRead > 0) {
        // The header of an answer with one range describes the whole body, so once bytes were read
        // no further range can follow.
        return false;
    }
    int64_t first = 0, last = -1;
    const std::string_view numbers =
        std::string_view(header).substr(std::min(header.find_first_of("0123456789"), header.size()));
    const char* const end = numbers.data() + numbers.size();
    const char* const dash = std::from_chars(numbers.data(), end, first).ptr;
    if (dash != end) std::from_chars(dash + 1, end, last);
    // "bytes 100-199/500" gives first = 100 and last = 199, both inclusive, so 100 bytes are left
    // from place 100.
    mPlace = first;
    mLeft = last - first + 1;
    return mLeft > 0;
}
