// The language that the device is set to.
#pragma once

// Numbers by which tables of the game know the languages of devices. Those that need no name here are in the .cpp file.
namespace SystemLanguage {
inline constexpr int English = 10;
inline constexpr int ChineseSimplified = 40;
inline constexpr int ChineseTraditional = 41;
inline constexpr int Unknown = 42;
}  // namespace SystemLanguage

int GetSystemLanguage();
const char* NameOfSystemLanguage(int language);  // in English
