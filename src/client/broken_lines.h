// Allows the logged errors that scripts and tests cause when they break a connection on purpose.
#pragma once

#include "base/log_watch.h"

inline void AllowErrorsOfBrokenLines() {
    for (const char* part : {"Connection reset by peer", "Broken pipe", "Cannot connect to", "Socket error occured",
                             "Connect chat server failed"})
        AllowError(part);
}
