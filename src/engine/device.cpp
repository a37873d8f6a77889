/*
 * Describes the machine: a lasting identifier, its model, system, time zone and network state. The
 * identifier comes from the preferences, the rest from the operating system at each call.
 */
#include "engine/device.h"

#include <ifaddrs.h>
#include <net/if.h>
#include <sys/utsname.h>

#include <ctime>
#include <fstream>

#include "base/guid.h"
#include "engine/preferences.h"

namespace {

std::string FirstLine(const char* file) {
    std::string line;
    std::getline(std::ifstream(file), line);
    return line;
}

}  // namespace

std::string DeviceId() {
    constexpr const char* kKey = "DEVICE_ID";
    auto& preferences = Preferences::Instance();
    // Creates the identifier only once and saves it at once, so that a later run finds it.
    if (!preferences.HasKey(kKey)) {
        preferences.SetString(kKey, NewGuid());
        preferences.Save();
    }
    return preferences.GetString(kKey);
}

std::string DeviceModel() {
    const std::string name = FirstLine("/sys/devices/virtual/dmi/id/product_name");
    // The name is empty if the file is missing or unreadable.
    return name.empty() ? "PC" : name;
}

std::string OperatingSystem() {
    utsname system{};
    uname(&system);
    return std::string(system.sysname) + " " + system.release;
}

int DeviceUtcOffsetHours() {
    tzset();
    // timezone counts seconds west of UTC, hence the minus. Part hours are cut off: -19800 gives
    // 5, not 5.5.
    return static_cast<int>(-timezone / 3600);
}

std::function<bool()> IsNetworkReachable = [] {
    ifaddrs* first = nullptr;
    if (getifaddrs(&first) != 0) return true;  // unknown state: assume that there is a network
    bool reachable = false;
    for (const ifaddrs* entry = first; entry; entry = entry->ifa_next) {
        const bool hasAddress =
            entry->ifa_addr && (entry->ifa_addr->sa_family == AF_INET || entry->ifa_addr->sa_family == AF_INET6);
        // The loopback interface is skipped because it runs even without a network.
        if (hasAddress && (entry->ifa_flags & IFF_RUNNING) && !(entry->ifa_flags & IFF_LOOPBACK)) reachable = true;
    }
    freeifaddrs(first);
    return reachable;
};
