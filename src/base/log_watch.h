// Logged errors fail a test or a script, unless they were expected. This collects the log to check that.
//
//     ExpectError("has no row 222");
//     SystemConfig::Initialize();
//     EXPECT_FALSE(WasLogged("row 201"));
#pragma once

#include <string>
#include <string_view>

// Accepts errors with this text, but fails if there is none. Both functions apply until the test or script ends.
void ExpectError(std::string part);
void AllowError(std::string part);  // also succeeds without such an error

// Number of lines with this text, at any level, since the test or script began.
int TimesLogged(std::string_view part);
inline bool WasLogged(std::string_view part) { return TimesLogged(part) > 0; }

// --- For the runners of tests and scripts. The returned texts have one line per entry.
void WatchLog();  // call it once; lines are still written to the log
std::string WatchedLog();
std::string TakeUnexpectedErrors();
std::string TakeMissedErrors();  // expected, but not logged
void ForgetWatchedLog();         // and all expectations
