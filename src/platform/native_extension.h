// Asks the device's plug-in. Without one, or when it fails, the answers are what the machine itself tells.
#pragma once

#include <string>

namespace NativeExtension {

void Initialize();
std::string GetCarrierInfo();
std::string GetNetworkType();
std::string GetCpuInfo();  // the processor's name
int GetCpuScore();         // MHz of all cores
bool IsEmulator();

}  // namespace NativeExtension
