// Tells scripts that play the game when to wait. Code sets `work` in every frame in which it is busy; scripts continue
// when it has been null for a few frames. For the main thread only.
#pragma once

struct UnderWay {
    const char* work = nullptr;  // what the game is busy with, such as "a load"
    bool motion = false;         // true during animations; scripts wait a few seconds at most for their end
};

inline UnderWay underWay;
