// A logged error fails a test or a script, unless it was expected. This keeps the log for that judgement.
//
//     ExpectError("has no row 222");
//     SystemConfig::Initialize();
//     EXPECT_FALSE(WasLogged("row 201"));
#pragma once

#include <string>
#include <string_view>

// Errors that hold this text are no fault; it is one if none comes. Both last until the test or script ends.
void ExpectError(std::string part);
void AllowError(std::string part);  // they may also stay away

// Among the lines of all levels, since the test or script began.
int TimesLogged(std::string_view part);
inline bool WasLogged(std::string_view part) { return TimesLogged(part) > 0; }

// --- For whoever runs tests and scripts. Texts have a line for each entry.
void WatchLog();  // once; the lines still go where they went
std::string WatchedLog();
std::string TakeUnexpectedErrors();
std::string TakeMissedErrors();  // expected, but not logged
void ForgetWatchedLog();         // and all expectations
