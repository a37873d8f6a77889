// Work in progress that a player would wait for before the next tap. The code that does the work sets it in every
// frame, and scripts wait for a few frames in which it is not set. For the main thread only.
#pragma once

struct UnderWay {
    const char* work = nullptr;  // description of the work, such as "a load"
    bool motion = false;         // true if the work is only an animation; scripts do not wait long for it
};

inline UnderWay underWay;
