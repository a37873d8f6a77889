// Consecutive periods without gaps, as in the tables of seasons and rotations.
#pragma once

#include <cstdint>
#include <string>

struct Periods {
    // `begin` is a date such as 2025_01_06 00:00:00, `duration` is in seconds. Throws if either is missing.
    static Periods From(std::string begin, int64_t duration);

    // Periods are numbered from 1. Times before the start give 0, -1, …, because a device that has lost its date starts
    // in 1970.
    int NumberAt(int64_t now) const { return static_cast<int>((BeginAt(now) - start) / duration) + 1; }
    int64_t LeftAt(int64_t now) const { return BeginAt(now) + duration - now; }
    int64_t BeginAt(int64_t now) const {
        const int64_t gone = (now - start) % duration;
        return now - gone - (gone < 0 ? duration : 0);
    }

    int64_t start = 0, duration = 1;  // in seconds; start is a UTC time
};
