// Information about device and build for servers, support and the choice of the quality tier.
#pragma once

#include <string>

#include "base/singleton.h"

class SystemInformation : public Singleton<SystemInformation> {
public:
    SystemInformation() { InitializeDeviceInfo(); }
    void InitializeDeviceInfo();

    std::string OperationSystem;  // iOS, Android, Mac OSX, Windows or Linux
    std::string DeviceType;       // iPhone, iPad, Android Phone, Android Tablet, Mac or PC

    struct Kind {
        std::string operationSystem, deviceType;
    };
    static Kind KindOf(const std::string& systemVersion, bool isTablet);
    static bool IsTablet(int screenWidth, int screenHeight);
    bool IsTablet() const;
    bool IsEmulator() const;
    bool IsOSVersionContains(const char* part) const;

    std::string AppVersion() const;
    std::string ResVersion() const;
    std::string BundleId() const { return "naval-client"; }
    std::string SystemLanguage() const;  // the language's English name, such as "German"
    std::string Carrier() const;
    std::string NetworkType() const;
    float ScreenDPI() const;        // 0 without a display
    int GraphicMemorySize() const;  // MB
    std::string DeviceSoc() const;
    int ProcessorTotalFrequency() const;  // sum over all cores in MHz
    int ProcessorCount() const;
    int MemSize() const;                    // MB
    std::string GraphicDeviceInfo() const;  // features and limits of the graphics card: "0111001-8-…"
};
