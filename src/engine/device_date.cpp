/*
 * Switches the date between system time and frame time.
 */
#include "engine/device_date.h"

#include <chrono>
#include <cmath>

#include "base/clock.h"

void DeviceDate::Fix(int64_t date) {
    mIsFixed = true;
    // Subtracting Passed() makes Now() begin at date; mIsFixed must be set before.
    mOffset = date - Passed();
}

int64_t DeviceDate::Passed() const {
    if (mIsFixed) return std::llround(Clock::Instance().real.Now() * 1000);
    return std::chrono::floor<std::chrono::milliseconds>(std::chrono::system_clock::now()).time_since_epoch().count();
}
