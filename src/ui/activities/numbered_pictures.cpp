/*
 * Reads the count from the first number in brackets and puts 1 up to that count in its place,
 * keeping the text on both sides.
 */
#include "ui/activities/numbered_pictures.h"

#include <algorithm>
#include <regex>

#include "base/text.h"

std::vector<std::string> NumberedPictures(const std::string& address) {
    constexpr int kMost = 100;  // limits the number of pictures, which comes from the server
    static const std::regex kCount(R"(\[(\d+)\])");
    std::vector<std::string> pictures;
    std::smatch count;
    if (!std::regex_search(address, count, kCount)) return pictures;
    // A number that ToInt can't read counts as 0 and so gives an empty list.
    const int last = std::min(ToInt(count.str(1)).value_or(0), kMost);
    for (int i = 1; i <= last; ++i) pictures.push_back(count.prefix().str() + std::to_string(i) + count.suffix().str());
    return pictures;
}
