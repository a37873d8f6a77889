#include "platform/native_extension.h"

#include <fmt/core.h>
#include <unistd.h>

#include <algorithm>
#include <fstream>

#include "base/log.h"
#include "base/text.h"
#include "platform/outside_sdks.h"

namespace {

struct PlugInState : Singleton<PlugInState> {
    bool isInitialized = false;
};

template <class Result>
std::optional<Result> AskPlugIn(Result (DevicePlugIn::*question)()) {
    if (!PlugInState::Instance().isInitialized) return std::nullopt;
    std::optional<Result> answer;
    RunAndLogErrors([&] { answer = (*OutsideSdks::Instance().devicePlugIn.*question)(); });
    return answer;
}

std::string CpuInfo(const std::string& name) {
    std::ifstream file("/proc/cpuinfo");
    for (std::string line; std::getline(file, line);)
        if (line.starts_with(name))
            if (const size_t colon = line.find(": "); colon != line.npos) return line.substr(colon + 2);
    return "";
}

// Prefers the maximum clock rate, because the current one varies.
double HighestMhz(int processors) {
    double highest = 0;
    for (int i = 0; i < processors; ++i) {
        double khz = 0;
        std::ifstream(fmt::format("/sys/devices/system/cpu/cpu{}/cpufreq/cpuinfo_max_freq", i)) >> khz;
        highest = std::max(highest, khz / 1000);
    }
    return highest > 0 ? highest : std::strtod(CpuInfo("cpu MHz").c_str(), nullptr);
}

}  // namespace

void NativeExtension::Initialize() {
    const auto& plugIn = OutsideSdks::Instance().devicePlugIn;
    if (!plugIn || PlugInState::Instance().isInitialized) return;
    try {
        plugIn->Start();
        PlugInState::Instance().isInitialized = true;
    } catch (const std::exception&) {
        LogError("Native extension initialize failed !");
    }
}

std::string NativeExtension::GetCarrierInfo() { return AskPlugIn(&DevicePlugIn::GetCarrierInfo).value_or(""); }

std::string NativeExtension::GetNetworkType() { return AskPlugIn(&DevicePlugIn::GetNetworkType).value_or(""); }

std::string NativeExtension::GetCpuInfo() {
    const auto name = AskPlugIn(&DevicePlugIn::GetCPUInfo);
    return name ? *name : CpuInfo("model name");
}

int NativeExtension::GetCpuScore() {
    if (const auto score = AskPlugIn(&DevicePlugIn::GetCPUScore)) return *score;
    const auto processors = static_cast<int>(sysconf(_SC_NPROCESSORS_ONLN));
    return static_cast<int>(HighestMhz(processors)) * processors;
}

// Phones don't have AMD or Intel processors.
bool NativeExtension::IsEmulator() {
    const auto hasSigns = AskPlugIn(&DevicePlugIn::HasEmulatorSpecific);
    if (!hasSigns) return false;
    if (*hasSigns) return true;
    const std::string processor = Lower(GetCpuInfo());
    return processor.find("amd") != processor.npos || processor.find("intel") != processor.npos;
}
