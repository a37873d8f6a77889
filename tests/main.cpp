// The main function of all test programs. A logged error fails its test unless it was expected: see base/log_watch.h.
// The log is only shown for failed tests; with --log, all of it is shown immediately.
#include <gtest/gtest.h>

#include "base/log.h"
#include "base/log_watch.h"

namespace {

class LogJudge : public testing::EmptyTestEventListener {
    void OnTestEnd(const testing::TestInfo& test) override {
        if (const std::string errors = TakeUnexpectedErrors(); !errors.empty())
            ADD_FAILURE_AT(test.file(), test.line()) << "Errors that no ExpectError(…) expects:\n" << errors;
        if (const std::string missed = TakeMissedErrors(); !missed.empty())
            ADD_FAILURE_AT(test.file(), test.line()) << "Errors that were expected and did not come:\n" << missed;
        if (const std::string log = WatchedLog(); test.result()->Failed() && !log.empty())
            fmt::print("The log of {}:\n{}", test.name(), log);
        ForgetWatchedLog();
    }
};

}  // namespace

int main(int argc, char** argv) {
    testing::InitGoogleTest(&argc, argv);
    if (argc < 2 || argv[1] != std::string_view("--log")) logSink = [](LogLevel, const std::string&) {};
    WatchLog();
    testing::UnitTest::GetInstance()->listeners().Append(new LogJudge);
    return RUN_ALL_TESTS();
}
