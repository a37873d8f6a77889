#include "engine/device.h"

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
    if (!preferences.HasKey(kKey)) {
        preferences.SetString(kKey, NewGuid());
        preferences.Save();
    }
    return preferences.GetString(kKey);
}

std::string DeviceModel() {
    const std::string name = FirstLine("/sys/devices/virtual/dmi/id/product_name");
    return name.empty() ? "PC" : name;
}

std::string OperatingSystem() {
    utsname system{};
    uname(&system);
    return std::string(system.sysname) + " " + system.release;
}

int DeviceUtcOffsetHours() {
    tzset();
    return static_cast<int>(-timezone / 3600);
}
