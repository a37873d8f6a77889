#include "rules/medals.h"

#include <algorithm>

namespace {

int64_t HalfUp(int64_t count) { return (count + 1) / 2; }

// Reduces the owned medals to those that pay the price. Uses the lesser kind first, in pairs, because a greater medal
// is worth two. If the pairs and the greater medals do not suffice, keeps all medals.
void PayWithTwoKinds(int64_t price, int64_t& lesser, int64_t& greater) {
    const int64_t even = lesser - lesser % 2;
    if (even + 2 * greater < price) return;
    lesser = even;
    greater = HalfUp(price - even);
}

// Returns which of the owned medals pay the price, if no single kind suffices.
Medals ShareOf(Medals medals, int price) {
    if (medals.bronze + 2 * medals.silver >= price) {
        medals.gold = 0;
        PayWithTwoKinds(price, medals.bronze, medals.silver);
        return medals;
    }
    Medals share = medals;
    share.bronze -= share.bronze % (share.silver > 0 ? 2 : 4);
    if (share.silver == 0 && (price - medals.bronze) % 4 == 0) share.bronze = medals.bronze;
    if (share.Worth() < price) return medals;
    const int64_t silverLacking = HalfUp(price - share.bronze) - share.silver;
    share.gold = HalfUp(silverLacking);
    if (share.silver > 0) share.silver -= silverLacking % 2;
    return share;
}

MedalMix MixOf(const HallPurchase& purchase, std::vector<int> kinds) {
    MedalMix mix{.kinds = std::move(kinds)};
    Medals& amounts = mix.amounts;
    for (const int medal : mix.kinds) amounts[medal] = purchase.owned[medal];
    mix.isEnough = amounts.Worth() >= purchase.price;
    if (!mix.isEnough) {
        amounts.bronze -= amounts.bronze % 2;
        if (std::ranges::count(mix.kinds, purchase.dropMedal))
            amounts[purchase.dropMedal] += PriceIn(purchase.dropMedal, purchase.price - amounts.Worth());
    } else if (mix.kinds.front() == kSilverMedal) {
        PayWithTwoKinds(PriceIn(kSilverMedal, purchase.price), amounts.silver, amounts.gold);
    } else {
        amounts = ShareOf(amounts, purchase.price);
    }
    if (mix.kinds.size() == kMedals.size())
        std::erase_if(mix.kinds, [&](int medal) { return amounts[medal] <= 0 && medal != purchase.dropMedal; });
    return mix;
}

// Returns whether to offer a mix of these kinds, in addition to paying with a single kind.
bool ShouldOfferMix(const HallPurchase& purchase, const std::vector<int>& kinds) {
    const Medals& owned = purchase.owned;
    const int drop = purchase.dropMedal;
    if (kinds.back() == kSilverMedal)
        return drop == kSilverMedal ? owned.bronze > 0 : drop != kBronzeMedal || owned.silver > 0;
    if (kinds.front() == kSilverMedal)
        return drop == kGoldMedal ? owned.silver > 0 : drop == kSilverMedal ? owned.gold > 0 : drop != kBronzeMedal;
    if (drop == kSilverMedal) return owned.bronze > 1 || (owned.silver > 0 && owned.gold > 0);
    return drop != kBronzeMedal || owned.silver > 0 || owned.gold > 0;
}

}  // namespace

int64_t PriceIn(int medal, int64_t price) { return (price + WorthOf(medal) - 1) / WorthOf(medal); }

int LeastMedalFor(int level, int topMedal) { return std::min(LeastMedalFor(level), topMedal + 1); }

WaysToPay HallPurchase::Ways() const {
    if (!IsMedal(topMedal)) return {};
    const int least = LeastMedalFor(level, topMedal);
    if (least >= topMedal) return {.singleMedals = {least}};

    std::vector<int> kinds;
    for (int medal = least; medal <= topMedal; ++medal) kinds.push_back(medal);
    if (std::ranges::any_of(kinds, [&](int medal) { return IsEnough(medal); }))
        std::erase_if(kinds, [&](int medal) { return medal != least && owned[medal] <= 0; });
    else if (ShouldOfferMix(*this, kinds)) return {.singleMedals = {least}, .mix = MixOf(*this, kinds)};
    return {.singleMedals = kinds};
}
