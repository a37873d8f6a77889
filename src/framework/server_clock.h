// Interface for the server's time, implemented by the session.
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

    virtual std::optional<Reading> ReadClock() const = 0;  // empty until the server has sent its time

protected:
    ~ServerClock() = default;
};
