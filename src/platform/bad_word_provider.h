// Masks the bad words that the operators publish.
#pragma once

#include <string>
#include <vector>

#include "base/singleton.h"

class MyBadWordProvider : public Singleton<MyBadWordProvider> {
public:
    void UpdateBadWords(const std::vector<std::string>& badWords);
    std::string ReplaceAll(std::string_view text) const;  // replaces each letter of a bad word with *, ignoring case

private:
    std::vector<std::u32string> mWords;  // in lower case
};
