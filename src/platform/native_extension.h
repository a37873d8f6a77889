// Asks the device's plug-in. Without one, or if it fails, uses the information of the operating system.
#pragma once

#include <string>

namespace NativeExtension {

void Initialize();
std::string GetCarrierInfo();
std::string GetNetworkType();
std::string GetCpuInfo();  // name of the processor
int GetCpuScore();         // sum over all cores in MHz
bool IsEmulator();

}  // namespace NativeExtension
