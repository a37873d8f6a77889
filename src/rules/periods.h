// Spans of time that follow each other without a gap, as the tables of seasons and rotations have them.
#pragma once

#include <cstdint>
#include <string>

struct Periods {
    // The beginning is a date, 2025_01_06 00:00:00; the duration is in seconds. Throws when there is none.
    static Periods From(std::string begin, int64_t duration);

    int NumberAt(int64_t now) const { return static_cast<int>((now - start) / duration) + 1; }
    int64_t LeftAt(int64_t now) const { return duration - (now - start) % duration; }

    int64_t start = 0, duration = 1;  // seconds of the server's UTC clock
};
