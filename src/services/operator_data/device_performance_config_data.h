// Graphics quality for known devices.
#pragma once

#include "protocol/operator_data/language_and_device_config.pb.h"
#include "services/operator_data/backstage_data.h"

struct DeviceProperties {
    std::string model;
    std::string chip;  // chip and graphics are in lower case
    std::string graphics;
    int megabytes = 0;  // size of the memory; 0 if unknown

    static DeviceProperties OfThisMachine(std::string graphics);
};

class DevicePerformanceConfigData : public BackstageData<protocol::DeviceConfItems> {
public:
    std::string VersionJsonKey() const override { return "device_conf_ver"; }

    Callback<void()> OnDeviceConfigDataLoaded;

    int TryGetPerformanceConfig(const DeviceProperties& device) const;  // -1 for an unlisted device

    // Returns 1 if the configured value contains the device's value, -1 if not, and 0 if either is blank.
    static int GetConfigMatchValue(const std::string& deviceValue, const std::string& configValue);

protected:
    std::string GetDataFileName(const std::string& version) const override {
        return "device_conf_list_" + version + ".data";
    }
    void OnDataLoaded() override { OnDeviceConfigDataLoaded(); }
};
