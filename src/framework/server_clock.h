// Whatever knows the time of a server: the session with it.
#pragma once

#include <cstdint>
#include <optional>

#include "base/tracked.h"

class ServerClock : public Tracked {
public:
    struct Reading {
        int64_t utcMilliseconds;
        int timeZone;  // seconds east of UTC
    };

    virtual std::optional<Reading> ReadClock() const = 0;  // nothing before the server has told its time

protected:
    ~ServerClock() = default;
};
