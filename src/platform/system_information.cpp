#include "platform/system_information.h"

#include <fmt/format.h>
#include <unistd.h>

#include <fstream>

#include "base/text.h"
#include "engine/device.h"
#include "engine/draw/graphics_card.h"
#include "engine/screen.h"
#include "framework/assets/version_manager.h"

namespace {

// A value of /proc/cpuinfo, of the first core.
std::string CpuInfo(const std::string& name) {
    std::ifstream file("/proc/cpuinfo");
    for (std::string line; std::getline(file, line);)
        if (line.starts_with(name))
            if (const size_t colon = line.find(": "); colon != line.npos) return line.substr(colon + 2);
    return "";
}

bool Contains(const std::string& text, const char* part) { return text.find(part) != text.npos; }

}  // namespace

SystemInformation::SystemInformation() {
    const Kind kind = KindOf(OperatingSystem(), IsTablet(Screen::Instance().width, Screen::Instance().height));
    OperationSystem = kind.operationSystem;
    DeviceType = kind.deviceType;
}

SystemInformation::Kind SystemInformation::KindOf(const std::string& system, bool isTablet) {
    if (Contains(system, "iPhone") || Contains(system, "iOS") || Contains(system, "iPadOS"))
        return {"iOS", isTablet ? "iPad" : "iPhone"};
    if (Contains(system, "Android")) return {"Android", isTablet ? "Android Tablet" : "Android Phone"};
    if (Contains(system, "Mac")) return {"Mac OSX", "Mac"};
    if (Contains(system, "Windows")) return {"Windows", "PC"};
    if (Contains(system, "Linux")) return {"Linux", "PC"};
    return {"Unknown", "Unknown"};
}

bool SystemInformation::IsTablet(int screenWidth, int screenHeight) {
    return screenHeight == 0 || screenWidth / screenHeight < 2;
}

bool SystemInformation::IsEmulator(std::string processorName) {
    processorName = Lower(std::move(processorName));
    return Contains(processorName, "amd") || Contains(processorName, "intel");
}

std::string SystemInformation::AppVersion() const { return VersionManager::Instance().GetCodeVersionStr(); }
std::string SystemInformation::ResVersion() const { return VersionManager::Instance().GetResVersionStr(); }
std::string SystemInformation::DeviceSoc() const { return CpuInfo("model name"); }
int SystemInformation::ProcessorCount() const { return static_cast<int>(sysconf(_SC_NPROCESSORS_ONLN)); }

int SystemInformation::ProcessorTotalFrequency() const {
    return static_cast<int>(std::strtod(CpuInfo("cpu MHz").c_str(), nullptr)) * ProcessorCount();
}

// Seven capabilities, six limits, and whether five formats of textures can be used.
std::string SystemInformation::GraphicDeviceInfo() const {
    const GraphicsCard& card = GraphicsCard::Instance();
    const bool draws = card.shaderLevel >= 30;  // which has texture arrays, instances, and reads back without waiting
    std::string info = fmt::format("0{0:d}{0:d}{0:d}0{1:d}{0:d}", draws, card.hasSparseTextures);
    for (const int limit : {card.renderTargets, card.writableImages, card.vertexBuffers, card.fragmentBuffers,
                            card.computeBuffers, card.largestTexture})
        info += fmt::format("-{}", limit);
    for (const bool format : {card.has16BitTextures, card.has16BitTextures, draws, draws, draws})
        info += format ? "-True" : "-False";
    return info;
}

int SystemInformation::MemSize() const {
    return static_cast<int>(static_cast<int64_t>(sysconf(_SC_PHYS_PAGES)) * sysconf(_SC_PAGE_SIZE) / (1 << 20));
}
