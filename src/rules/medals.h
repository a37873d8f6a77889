// Medals from raids, which pay for the Great Hall.
#pragma once

#include <array>
#include <cstdint>
#include <optional>
#include <vector>

inline constexpr int kBronzeMedal = 10, kSilverMedal = 11, kGoldMedal = 12;  // item ids
inline constexpr std::array kMedals{kBronzeMedal, kSilverMedal, kGoldMedal};

constexpr bool IsMedal(int itemId) { return itemId >= kBronzeMedal && itemId <= kGoldMedal; }
constexpr int WorthOf(int medal) { return 1 << (medal - kBronzeMedal); }  // in bronze medals, the unit of all prices
constexpr int LeastMedalFor(int level) { return level <= 3 ? kBronzeMedal : level <= 6 ? kSilverMedal : kGoldMedal; }
int LeastMedalFor(int level, int topMedal);  // lowest kind that pays for the level, at most one higher than topMedal
int64_t PriceIn(int medal, int64_t price);   // number of medals, rounded up

struct Medals {
    int64_t bronze = 0, silver = 0, gold = 0;

    int64_t& operator[](int medal) { return medal == kBronzeMedal ? bronze : medal == kSilverMedal ? silver : gold; }
    int64_t operator[](int medal) const {
        return medal == kBronzeMedal ? bronze : medal == kSilverMedal ? silver : gold;
    }
    int64_t Worth() const { return bronze + 2 * silver + 4 * gold; }
};

struct MedalMix {
    std::vector<int> kinds;
    Medals amounts;  // medals to pay, including those that the player must still win
    bool isEnough = false;
};

struct WaysToPay {
    std::vector<int> singleMedals;  // kinds that can each pay the full price, whether the player has enough or not
    std::optional<MedalMix> mix;    // only if the player has too few medals of each single kind
};

struct HallPurchase {
    int price = 0;
    int level = 0;  // level of the Great Hall to reach
    Medals owned;
    int dropMedal = 0;  // kind that the player currently wins in raids
    int topMedal = 0;   // kind that belongs to the player's best rank so far

    bool IsEnough(int medal) const { return owned[medal] >= PriceIn(medal, price); }
    WaysToPay Ways() const;
};
