// Rules of raids that client and server share.
#pragma once

#include <cstdint>

#include "rules/periods.h"

constexpr uint64_t kFirstHumanPlayer = 10001;  // lower ids are robots
constexpr int kCupItem = 13;

int CupsForWin(int ownCups, int opponentCups);  // about 10; more against stronger opponents

struct RaidSeasons : Periods {
    static RaidSeasons OfTable();
};
