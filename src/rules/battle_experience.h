// Calculates each ship's experience from a battle, for the servers and the result window.
#pragma once

#include "config/system_config.h"

struct ExperienceBonuses {
    bool hasRaidCard = false;
    bool isBoosted = false;
    float superRaidRate = 1;
    float expGoldFactor = 1;
};

// The level's experience is divided among the ships.
inline int ExperienceForEachShip(float ofLevel, int shipCount, const ExperienceBonuses& bonuses) {
    if (shipCount <= 0) return 0;
    float each = ofLevel / static_cast<float>(shipCount);
    if (bonuses.hasRaidCard) each *= 1 + static_cast<float>(SystemConfig::RaidCardBonusExpPercent) * 0.01f;
    if (bonuses.isBoosted) each *= 2;
    each *= bonuses.superRaidRate;
    each *= bonuses.expGoldFactor;
    return static_cast<int>(each);
}
