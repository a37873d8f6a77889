// What the machine tells about itself.
#pragma once

#include <functional>
#include <string>

std::string DeviceId();  // the same in every run on this machine
std::string DeviceModel();
std::string OperatingSystem();  // with its version
int DeviceUtcOffsetHours();     // of its time zone, without daylight saving

// Whether the machine is connected to anything at all. Tests pull the cable here.
extern std::function<bool()> IsNetworkReachable;
