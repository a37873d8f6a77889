// A separate random generator for scenery, so that it doesn't change the course of a seeded game.
#pragma once

#include "engine/random.h"

inline Random& SceneryDice() {
    struct Own : Singleton<Own> {
        Random dice;
    };
    return Own::Instance().dice;
}
