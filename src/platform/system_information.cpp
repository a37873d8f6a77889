/*
 * Collects facts about the device from SDL, sysconf, the Linux file system, the graphics card and
 * NativeExtension. The constructor classifies the system through KindOf and keeps the result in
 * two public fields, while the getters here ask their source when called. Memory sizes are whole
 * megabytes, rounded down.
 */
#include "platform/system_information.h"

#include <SDL2/SDL_video.h>
#include <fmt/format.h>
#include <unistd.h>

#include <algorithm>
#include <filesystem>
#include <fstream>

#include "engine/device.h"
#include "engine/draw/graphics_card.h"
#include "engine/screen.h"
#include "engine/system_language.h"
#include "framework/assets/version_manager.h"
#include "platform/native_extension.h"

namespace {

bool Contains(const std::string& text, const char* part) { return text.find(part) != text.npos; }

}  // namespace

void SystemInformation::InitializeDeviceInfo() {
    // The tablet test uses the screen size of this moment; DeviceType doesn't follow later changes
    // unless this is called again.
    const Kind kind = KindOf(OperatingSystem(), IsTablet());
    OperationSystem = kind.operationSystem;
    DeviceType = kind.deviceType;
}

// The first match wins, so a text with both "Android" and "Linux" counts as Android. The search is
// case-sensitive, and isTablet matters only for iOS and Android.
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
    // The integer division drops the fraction: 1920 x 1080 gives 1 and counts as a tablet, 2400 x
    // 1080 gives 2 and doesn't. A width below the height gives 0, also a tablet. Testing for 0
    // first avoids a division by zero.
    return screenHeight == 0 || screenWidth / screenHeight < 2;
}

bool SystemInformation::IsTablet() const { return IsTablet(Screen::Instance().width, Screen::Instance().height); }
bool SystemInformation::IsEmulator() const { return NativeExtension::IsEmulator(); }
bool SystemInformation::IsOSVersionContains(const char* part) const { return Contains(OperatingSystem(), part); }
std::string SystemInformation::SystemLanguage() const { return NameOfSystemLanguage(GetSystemLanguage()); }
std::string SystemInformation::Carrier() const { return NativeExtension::GetCarrierInfo(); }
std::string SystemInformation::NetworkType() const { return NativeExtension::GetNetworkType(); }

float SystemInformation::ScreenDPI() const {
    float dpi = 0;
    // SDL returns 0 on success. The value is the diagonal DPI of the first display.
    return SDL_GetDisplayDPI(0, &dpi, nullptr, nullptr) == 0 ? dpi : 0;
}

std::string SystemInformation::AppVersion() const { return VersionManager::Instance().GetCodeVersionStr(); }
std::string SystemInformation::ResVersion() const { return VersionManager::Instance().GetResVersionStr(); }
std::string SystemInformation::DeviceSoc() const { return NativeExtension::GetCpuInfo(); }
int SystemInformation::ProcessorCount() const { return static_cast<int>(sysconf(_SC_NPROCESSORS_ONLN)); }

int SystemInformation::ProcessorTotalFrequency() const { return NativeExtension::GetCpuScore(); }

std::string SystemInformation::GraphicDeviceInfo() const {
    const GraphicsCard& card = GraphicsCard::Instance();
    // Shader level 30 includes texture arrays, instancing and asynchronous readback.
    const bool draws = card.shaderLevel >= 30;
    // `draws` fills four of the seven digits and the sparse texture flag the sixth: 0111001 means
    // that drawing features are present but sparse textures aren't.
    std::string info = fmt::format("0{0:d}{0:d}{0:d}0{1:d}{0:d}", draws, card.hasSparseTextures);
    // The numbers carry no names, so only their order tells them apart.
    for (const int limit : {card.renderTargets, card.writableImages, card.vertexBuffers, card.fragmentBuffers,
                            card.computeBuffers, card.largestTexture})
        info += fmt::format("-{}", limit);
    for (const bool format : {card.has16BitTextures, card.has16BitTextures, draws, draws, draws})
        info += format ? "-True" : "-False";
    return info;
}

// A card without dedicated memory uses the main memory.
int SystemInformation::GraphicMemorySize() const {
    // Widening before the shift matters: 4096 MB are 2^32 bytes, too many for an int.
    int64_t own = int64_t{GraphicsCard::Instance().memory} << 20;
    std::error_code noCards;
    // With the error code, a missing directory gives an empty loop instead of an exception.
    for (const auto& card : std::filesystem::directory_iterator("/sys/class/drm", noCards)) {
        int64_t bytes = 0;
        // Entries without this file fail to read and are skipped. One card can appear under
        // several entries, so the largest value counts, not the sum.
        if (std::ifstream(card.path() / "device/mem_info_vram_total") >> bytes) own = std::max(own, bytes);
    }
    return own > 0 ? static_cast<int>(own >> 20) : MemSize();
}

int SystemInformation::MemSize() const {
    // The product needs 64 bits: 4194304 pages of 4096 bytes are 17179869184 bytes, which gives
    // 16384 MB.
    return static_cast<int>(static_cast<int64_t>(sysconf(_SC_PHYS_PAGES)) * sysconf(_SC_PAGE_SIZE) / (1 << 20));
}
