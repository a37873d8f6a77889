// What client and server reckon alike about raids.
#pragma once

#include <cstdint>

#include "rules/periods.h"

constexpr uint64_t kFirstHumanPlayer = 10001;  // the ids below are robots
constexpr int kCupItem = 13;

int CupsForWin(int ownCups, int opponentCups);  // about 10; more against the stronger

struct RaidSeasons : Periods {
    static RaidSeasons OfTable();
};
