// The medals that raids bring, and the ways in which they pay for a level of the Great Hall.
#pragma once

#include <array>
#include <cstdint>
#include <optional>
#include <vector>

inline constexpr int kBronzeMedal = 10, kSilverMedal = 11, kGoldMedal = 12;  // their items
inline constexpr std::array kMedals{kBronzeMedal, kSilverMedal, kGoldMedal};

constexpr bool IsMedal(int itemId) { return itemId >= kBronzeMedal && itemId <= kGoldMedal; }
constexpr int WorthOf(int medal) { return 1 << (medal - kBronzeMedal); }  // in bronze ones, as all prices are
constexpr int LeastMedalFor(int level) { return level <= 3 ? kBronzeMedal : level <= 6 ? kSilverMedal : kGoldMedal; }
int LeastMedalFor(int level, int topMedal);  // who has never won more than bronze pays with silver at most
int64_t PriceIn(int medal, int64_t price);   // rounded up

struct Medals {
    int64_t bronze = 0, silver = 0, gold = 0;

    int64_t& operator[](int medal) { return medal == kBronzeMedal ? bronze : medal == kSilverMedal ? silver : gold; }
    int64_t operator[](int medal) const {
        return medal == kBronzeMedal ? bronze : medal == kSilverMedal ? silver : gold;
    }
    int64_t Worth() const { return bronze + 2 * silver + 4 * gold; }
};

// Medals of several kinds that together make a price.
struct MedalMix {
    std::vector<int> kinds;  // that are shown
    Medals amounts;          // when his own are too few: with as many of the kind that he wins as would do
    bool isEnough = false;
};

struct WaysToPay {
    std::vector<int> singleMedals;  // each pays the whole price, whether he has enough or not
    std::optional<MedalMix> mix;    // only when no single kind is enough
};

struct HallPurchase {
    int price = 0;
    int level = 0;  // to be reached
    Medals owned;
    int dropMedal = 0;  // what his wins bring now
    int topMedal = 0;   // and at the best rank that he has had

    bool IsEnough(int medal) const { return owned[medal] >= PriceIn(medal, price); }
    WaysToPay Ways() const;
};
