// The date on the device. Timers use the Clock instead.
#pragma once

#include <cstdint>

#include "base/singleton.h"

class DeviceDate : public Singleton<DeviceDate> {
public:
    int64_t Now() const { return Passed() + mOffset; }  // UTC milliseconds since 1970

    // Sets the date, which then advances with the frames instead of the system's clock, for reproducible runs.
    void Fix(int64_t date);
    void Advance(int64_t milliseconds) { mOffset += milliseconds; }

private:
    int64_t Passed() const;

    bool mIsFixed = false;
    int64_t mOffset = 0;
};
