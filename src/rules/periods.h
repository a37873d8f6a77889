// Spans of time that follow each other without a gap, as the tables of seasons and rotations have them.
#pragma once

#include <cstdint>
#include <string>

struct Periods {
    // The beginning is a date, 2025_01_06 00:00:00; the duration is in seconds. Throws when there is none.
    static Periods From(std::string begin, int64_t duration);

    // Before the start too, since a device that has forgotten the date begins in 1970: these have the numbers 0, -1, …
    int NumberAt(int64_t now) const { return static_cast<int>((BeginAt(now) - start) / duration) + 1; }
    int64_t LeftAt(int64_t now) const { return BeginAt(now) + duration - now; }
    int64_t BeginAt(int64_t now) const {
        const int64_t gone = (now - start) % duration;
        return now - gone - (gone < 0 ? duration : 0);
    }

    int64_t start = 0, duration = 1;  // seconds of the server's UTC clock
};
