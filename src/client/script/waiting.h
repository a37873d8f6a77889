// How scripts and tests let time go by: fine frames while something is under way, coarse ones where they only wait.
#pragma once

#include <functional>
#include <optional>
#include <string>

void StepFrames(double seconds);  // sixty a second, as under a finger
void Wait(double seconds);

// Until no request, load or transition is under way. Throws for a request or a load that does not end.
void Settle();

// Throws the complaint when it has not come about in so many seconds of the game. Loads and requests do not count.
// Who looks over the whole screen for a long time does it at times, not in each frame: that would take longest of all.
inline constexpr double kUsualPatience = 30, kInEachFrame = 0, kAtTimes = 0.2;
void WaitUntil(const std::function<bool()>& isSo, const std::string& complaint, double seconds = kUsualPatience,
               double betweenLooks = kInEachFrame);
bool ComesAbout(const std::function<bool()>& isSo, double seconds = kUsualPatience, double betweenLooks = kInEachFrame);

// While it lives, its seconds hold in place of those.
struct Patience {
    explicit Patience(std::optional<double> seconds);
    Patience(const Patience&) = delete;
    ~Patience();
};
