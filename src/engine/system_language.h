#pragma once

// Language ids in the game's tables.
namespace SystemLanguage {
inline constexpr int English = 10;
inline constexpr int ChineseSimplified = 40;
inline constexpr int ChineseTraditional = 41;
inline constexpr int Unknown = 42;
}  // namespace SystemLanguage

int GetSystemLanguage();
const char* NameOfSystemLanguage(int language);
