// Information about the device.
#pragma once

#include <functional>
#include <string>

std::string DeviceId();  // the same in every run on this machine
std::string DeviceModel();
std::string OperatingSystem();  // including its version
int DeviceUtcOffsetHours();     // offset from UTC, without daylight saving time

// Returns whether the machine is connected to any network. Tests replace it.
extern std::function<bool()> IsNetworkReachable;
