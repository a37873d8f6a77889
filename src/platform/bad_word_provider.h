// Stars out bad words. It knows only those that the operators have published.
#pragma once

#include <string>
#include <vector>

#include "base/singleton.h"

class MyBadWordProvider : public Singleton<MyBadWordProvider> {
public:
    void UpdateBadWords(const std::vector<std::string>& badWords);
    std::string ReplaceAll(std::string_view text) const;  // a * for each letter of a bad word, whatever its case

private:
    std::vector<std::u32string> mWords;  // in lower case
};
