// Lets time pass in scripts and tests: with short frames while something is in progress, and long ones while waiting.
#pragma once

#include <functional>
#include <optional>
#include <string>

void StepFrames(double seconds);  // always in frames of 1/60 second
void Wait(double seconds);

// Waits until no request, load or transition is in progress. Throws if a request or a load does not end.
void Settle();

inline constexpr double kUsualPatience = 30, kInEachFrame = 0, kAtTimes = 0.2;  // seconds
// Throws the complaint if the condition is not met within these seconds of the game, not counting loads and requests.
// For slow conditions, use kAtTimes instead of checking in each frame.
void WaitUntil(const std::function<bool()>& isSo, const std::string& complaint, double seconds = kUsualPatience,
               double betweenLooks = kInEachFrame);
bool ComesAbout(const std::function<bool()>& isSo, double seconds = kUsualPatience, double betweenLooks = kInEachFrame);

// While an object of this type exists, its seconds replace kUsualPatience.
struct Patience {
    explicit Patience(std::optional<double> seconds);
    Patience(const Patience&) = delete;
    ~Patience();
};
