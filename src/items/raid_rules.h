// What client and server reckon alike about raids.
#pragma once

#include <cstdint>

constexpr uint64_t kFirstHumanPlayer = 10001;  // the ids below are robots
constexpr int kCupItem = 13;

int CupsForWin(int ownCups, int opponentCups);  // about 10; more against the stronger

// Seasons follow each other without a gap. Times are seconds of the server's UTC clock.
struct RaidSeasons {
    static RaidSeasons OfTable();

    int NumberAt(int64_t now) const { return static_cast<int>((now - start) / duration) + 1; }
    int64_t LeftAt(int64_t now) const { return duration - (now - start) % duration; }

    int64_t start = 0, duration = 1;
};
