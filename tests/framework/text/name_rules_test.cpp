/*
 * Checks which names, tags and notices pass the rules for length and characters.
 */
#include "framework/text/name_rules.h"

#include <gtest/gtest.h>

#include <string>

TEST(NameRules, NamesMayUseLettersOfTheGamesLanguages) {
    using namespace Utils;
    // Length counts characters, not bytes: 3 to 15 are accepted, and the four Chinese characters
    // take 12 bytes in UTF-8.
    for (const char* name : {"Abc", "Zoë B", "海军上将", "Адмирал", "123456789012345"})
        EXPECT_TRUE(IsValidPlayerName(name)) << name;
    // Besides wrong lengths, this covers an underscore, Arabic script, a trailing newline and a
    // byte that is invalid in UTF-8.
    for (const char* name : {"", "Ab", "1234567890123456", "a_bc", "بحار", "Abc\n", "Ab\xFF"})
        EXPECT_FALSE(IsValidPlayerName(name)) << name;
    EXPECT_TRUE(IsValidFleetName("Red Fleet"));
    EXPECT_FALSE(IsValidFleetName("Red"));
    EXPECT_TRUE(IsValidFleetTag("AB"));
    EXPECT_FALSE(IsValidFleetTag("A B"));
    for (const char* notice : {"Join us!\nNow. ⚓", "① beat the boss Ⅲ", "½ 〇 𠮷"})
        EXPECT_TRUE(IsValidFleetDesc(notice));
    EXPECT_FALSE(IsValidFleetDesc("no_underscores"));
    EXPECT_FALSE(IsValidFleetDesc(std::string(121, 'a')));
}
