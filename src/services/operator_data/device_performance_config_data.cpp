#include "services/operator_data/device_performance_config_data.h"

#include <algorithm>
#include <cstdlib>

#include "base/text.h"
#include "base/trimmed.h"
#include "engine/device.h"
#include "platform/system_information.h"

namespace {

constexpr int kMemoryTolerance = 499;  // megabytes by which the reported memory may differ from the listed one

}  // namespace

DeviceProperties DeviceProperties::OfThisMachine(std::string graphics) {
    const auto& system = SystemInformation::Instance();
    return {DeviceModel(), Lower(system.DeviceSoc()), Lower(std::move(graphics)), system.MemSize()};
}

int DevicePerformanceConfigData::GetConfigMatchValue(const std::string& deviceValue, const std::string& configValue) {
    if (IsBlank(deviceValue) || IsBlank(configValue)) return 0;
    return configValue.find(deviceValue) == configValue.npos ? -1 : 1;
}

int DevicePerformanceConfigData::TryGetPerformanceConfig(const DeviceProperties& device) const {
    for (const auto& item : mData->items()) {
        const int gpu = GetConfigMatchValue(device.graphics, item.gpu());
        const int cpu = GetConfigMatchValue(device.chip, item.cpu());
        const int name = GetConfigMatchValue(device.model, item.name());
        const bool knowsMemory = device.megabytes >= 1 && item.ram() != 0;
        if (gpu < 0 || cpu < 0 || name < 0) continue;
        if (knowsMemory && std::abs(device.megabytes - static_cast<int>(item.ram())) > kMemoryTolerance) continue;
        if (gpu + cpu + name + knowsMemory >= 1) return static_cast<int>(item.performance());
    }
    return -1;
}
