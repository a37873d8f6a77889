#include "rules/medals.h"

#include <fmt/format.h>
#include <gtest/gtest.h>

#include <algorithm>

namespace {

constexpr int B = kBronzeMedal, S = kSilverMedal, G = kGoldMedal;

// "B S" for two single prices, "B + 2B 4S" with a mix, and "?" if the player cannot pay it.
std::string Offered(const HallPurchase& purchase) {
    const auto letter = [](int medal) { return "BSG"[medal - B]; };
    const WaysToPay ways = purchase.Ways();
    std::vector<std::string> words;
    for (const int medal : ways.singleMedals) words.emplace_back(1, letter(medal));
    if (ways.mix) {
        words.push_back("+");
        for (const int medal : ways.mix->kinds)
            words.push_back(fmt::format("{}{}", ways.mix->amounts[medal], letter(medal)));
        if (!ways.mix->isEnough) words.push_back("?");
    }
    return fmt::format("{}", fmt::join(words, " "));
}

void ExpectOffers(std::initializer_list<std::pair<HallPurchase, const char*>> cases) {
    for (const auto& [purchase, offered] : cases)
        EXPECT_EQ(Offered(purchase), offered) << "price " << purchase.price << ", level " << purchase.level;
}

// Each case: price, level, owned medals, medal of the current rank and of the best rank.
TEST(Medals, RankAndHallLevelDecideWhichMedalsAreOffered) {
    ExpectOffers({
        {{10, 3, {0, 9, 9}, B, B}, "B"},
        {{10, 7, {9, 9, 9}, B, B}, "S"},
        {{10, 4, {9, 1, 9}, S, S}, "S"},
        {{10, 7, {9, 9, 9}, S, S}, "G"},
        {{10, 7, {9, 9, 0}, G, G}, "G"},
        {{10, 1, {10, 0, 9}, S, S}, "B"},
        {{10, 1, {10, 1, 9}, S, S}, "B S"},
        {{10, 1, {0, 0, 3}, G, G}, "B G"},
        {{10, 6, {9, 5, 1}, G, G}, "S G"},
        {{10, 1, {9, 9, 9}, 0, 0}, ""},
        // No kind suffices, and the player only has the medals they win anyway, or has dropped to bronze.
        {{10, 1, {0, 4, 0}, S, S}, "B S"},
        {{10, 1, {9, 0, 0}, B, S}, "B S"},
        {{10, 1, {1, 4, 0}, S, G}, "B S G"},
        {{10, 1, {9, 0, 0}, B, G}, "B S G"},
        {{10, 4, {0, 4, 2}, B, G}, "S G"},
        {{10, 4, {0, 4, 0}, S, G}, "S G"},
        {{10, 4, {0, 0, 2}, G, G}, "S G"},
    });
}

TEST(Medals, AMixTakesTheLesserOnesFirst) {
    ExpectOffers({
        {{10, 2, {3, 4, 0}, S, S}, "B + 2B 4S"},
        {{10, 2, {4, 3, 0}, S, S}, "B + 4B 3S"},
        {{9, 2, {3, 3, 0}, S, S}, "B + 3B 3S"},
        {{20, 4, {50, 5, 3}, G, G}, "S + 4S 3G"},
        {{12, 1, {3, 2, 2}, G, G}, "B + 2B 1S 2G"},
        {{12, 1, {0, 3, 2}, G, G}, "B + 2S 2G"},
        {{10, 1, {6, 0, 2}, G, G}, "B + 6B 1G"},
        {{12, 1, {7, 0, 2}, G, G}, "B + 4B 2G"},
        {{12, 1, {7, 4, 2}, G, G}, "B + 6B 3S 0G"},
        // Amounts that don't divide are rounded up.
        {{9, 1, {4, 3, 0}, S, S}, "B + 4B 3S"},
        {{90, 5, {0, 10, 20}, G, G}, "S + 10S 18G"},
        {{10, 1, {5, 0, 2}, G, G}, "B + 4B 2G"},
        // Too few medals: those that the player wins now fill up the rest.
        {{10, 1, {3, 1, 0}, S, S}, "B + 2B 4S ?"},
        {{10, 1, {3, 1, 0}, B, S}, "B + 8B 1S ?"},
        {{20, 4, {50, 3, 1}, G, G}, "S + 3S 4G ?"},
        {{20, 4, {50, 3, 1}, S, G}, "S + 8S 1G ?"},
        {{41, 2, {3, 1, 1}, G, G}, "B + 2B 1S 10G ?"},
    });
}

TEST(Medals, AMixCoversThePriceWithOwnedMedals) {
    int paid = 0;
    for (const auto& [level, top] : {std::pair(1, S), std::pair(1, G), std::pair(4, G)})
        for (int price = 1; price <= 24; ++price)
            for (int n = 0; n < 24 * 12 * 6; ++n) {
                const HallPurchase purchase{price, level, {n % 24, n / 24 % 12, n / (24 * 12)}, top, top};
                const auto mix = purchase.Ways().mix;
                if (!mix) continue;
                const bool owns = std::ranges::all_of(
                    kMedals, [&](int medal) { return mix->amounts[medal] <= purchase.owned[medal]; });
                const int64_t overpaid = mix->amounts.Worth() - price;
                const bool isSound = owns == mix->isEnough && overpaid >= 0 && overpaid < WorthOf(top) &&
                                     std::ranges::all_of(kMedals, [&](int medal) { return mix->amounts[medal] >= 0; });
                ASSERT_TRUE(isSound) << Offered(purchase) << " for " << price << ", holdings " << n;
                paid += owns;
            }
    EXPECT_GT(paid, 1000);
}

}  // namespace
