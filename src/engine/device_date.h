// The date that the device shows. Timers know nothing of it: they go by the Clock.
#pragma once

#include <cstdint>

#include "base/singleton.h"

class DeviceDate : public Singleton<DeviceDate> {
public:
    int64_t Now() const { return Passed() + mOffset; }  // UTC milliseconds since 1970

    // For runs that must repeat: from now on it is this date plus the frames, whatever the wall clock says.
    void Fix(int64_t date);
    void Advance(int64_t milliseconds) { mOffset += milliseconds; }

private:
    int64_t Passed() const;

    bool mIsFixed = false;
    int64_t mOffset = 0;
};
