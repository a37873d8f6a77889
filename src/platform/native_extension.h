// Information about the device, from its plug-in or the operating system.
#pragma once

#include <string>

namespace NativeExtension {

void Initialize();
std::string GetCarrierInfo();
std::string GetNetworkType();
std::string GetCpuInfo();
int GetCpuScore();  // sum over all cores in MHz
bool IsEmulator();

}  // namespace NativeExtension
