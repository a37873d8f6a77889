// Collects the log of a test or a script, which fails if an error was logged unexpectedly.
//
//     ExpectError("has no row 222");
//     SystemConfig::Initialize();
//     EXPECT_FALSE(WasLogged("row 201"));
#pragma once

#include <string>
#include <string_view>

// Expects an error with this text. The test or script fails if no such error is logged before it ends.
void ExpectError(std::string part);
void AllowError(std::string part);  // accepts errors with this text, but does not require one

int TimesLogged(std::string_view part);
inline bool WasLogged(std::string_view part) { return TimesLogged(part) > 0; }

// --- For the runners of tests and scripts. The returned texts have one line per entry.
void WatchLog();  // call it once; lines are still written to the log
std::string WatchedLog();
std::string TakeUnexpectedErrors();
std::string TakeMissedErrors();  // the expected errors that were not logged
void ForgetWatchedLog();
