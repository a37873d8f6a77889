// Work that a player would wait for before the next tap. The code doing the work sets it every frame; scripts wait
// until it stays unset for a few frames. For the main thread only.
#pragma once

struct UnderWay {
    const char* work = nullptr;  // such as "a load"
    bool motion = false;         // true while something is animated; scripts wait a few seconds at most for its end
};

inline UnderWay underWay;
