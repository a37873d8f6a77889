// What a player would wait for before the next tap. Whoever is in the middle of something says so in every frame, and
// scripts wait for a few frames in which nobody does. Only on the game's thread.
#pragma once

struct UnderWay {
    const char* work = nullptr;  // what has to end, in words: "a load"
    bool motion = false;         // what is only seen; a script does not wait long for it
};

inline UnderWay underWay;
