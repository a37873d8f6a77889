// What the machine tells about itself.
#pragma once

#include <string>

std::string DeviceId();  // the same in every run on this machine
std::string DeviceModel();
std::string OperatingSystem();  // with its version
int DeviceUtcOffsetHours();     // of its time zone, without daylight saving
