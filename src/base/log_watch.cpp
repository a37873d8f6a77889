#include "base/log_watch.h"

#include <algorithm>
#include <mutex>
#include <vector>

#include "base/log.h"

namespace {

struct WatchedLine {
    LogLevel level;
    std::string text;

    bool Holds(std::string_view part) const { return text.find(part) != text.npos; }
};

// Not a Singleton, because a test may restart the game, which destroys all singletons.
struct Watched {
    std::vector<WatchedLine> lines;
    size_t judged = 0;  // number of lines already checked
    std::vector<std::string> allowed, expected;
} sWatched;
std::mutex sWatchLock;

}  // namespace

void ExpectError(std::string part) {
    AllowError(part);
    const std::lock_guard guard(sWatchLock);
    sWatched.expected.push_back(std::move(part));
}

void AllowError(std::string part) {
    const std::lock_guard guard(sWatchLock);
    sWatched.allowed.push_back(std::move(part));
}

int TimesLogged(std::string_view part) {
    const std::lock_guard guard(sWatchLock);
    return static_cast<int>(std::ranges::count_if(sWatched.lines, [&](const auto& line) { return line.Holds(part); }));
}

void WatchLog() {
    logSink = [next = logSink](LogLevel level, const std::string& line) {
        next(level, line);
        const std::lock_guard guard(sWatchLock);
        sWatched.lines.push_back({level, line});
    };
}

std::string WatchedLog() {
    const std::lock_guard guard(sWatchLock);
    std::string text;
    for (const WatchedLine& line : sWatched.lines) text += line.text + "\n";
    return text;
}

std::string TakeUnexpectedErrors() {
    const std::lock_guard guard(sWatchLock);
    std::string errors;
    while (sWatched.judged < sWatched.lines.size()) {
        const WatchedLine& line = sWatched.lines[sWatched.judged++];
        if (line.level != LogLevel::Error) continue;
        if (std::ranges::none_of(sWatched.allowed, [&](const auto& part) { return line.Holds(part); }))
            errors += line.text + "\n";
    }
    return errors;
}

std::string TakeMissedErrors() {
    const std::lock_guard guard(sWatchLock);
    std::string missed;
    for (const std::string& part : std::exchange(sWatched.expected, {})) {
        const auto isIt = [&](const WatchedLine& line) { return line.level == LogLevel::Error && line.Holds(part); };
        if (std::ranges::none_of(sWatched.lines, isIt)) missed += part + "\n";
    }
    return missed;
}

void ForgetWatchedLog() {
    const std::lock_guard guard(sWatchLock);
    sWatched = {};
}
