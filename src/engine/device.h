#pragma once

#include <functional>
#include <string>

std::string DeviceId();  // the same in every run on this machine
std::string DeviceModel();
std::string OperatingSystem();  // including its version
int DeviceUtcOffsetHours();     // without daylight saving time

// Tests replace this function.
extern std::function<bool()> IsNetworkReachable;
