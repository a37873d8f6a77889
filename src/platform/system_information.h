// The device and the build, as the servers, the support and the choice of the quality want to know them.
#pragma once

#include <string>

#include "base/singleton.h"

class SystemInformation : public Singleton<SystemInformation> {
public:
    SystemInformation();

    std::string OperationSystem;  // the family: iOS, Android, Mac OSX, Windows, Linux
    std::string DeviceType;       // iPhone, iPad, Android Phone, Android Tablet, Mac, PC

    struct Kind {
        std::string operationSystem, deviceType;
    };
    static Kind KindOf(const std::string& systemVersion, bool isTablet);
    static bool IsTablet(int screenWidth, int screenHeight);
    static bool IsEmulator(std::string processorName);

    std::string AppVersion() const;
    std::string ResVersion() const;
    std::string DeviceSoc() const;        // the processor's name
    int ProcessorTotalFrequency() const;  // MHz of all cores
    int ProcessorCount() const;
    int MemSize() const;                    // MB
    std::string GraphicDeviceInfo() const;  // "0111001-8-…": what GraphicsCard knows, for the operators' statistics
};
