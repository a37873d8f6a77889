// The end of summoning events: keeps the progress towards guaranteed ships until the event returns, and buys
// rewards with the points that the player has left.
#include "items/gacha_shop_item.h"
#include "protocol/activity/activity.pb.h"
#include "sandbox/books/activities.h"
#include "sandbox/books/books.h"
#include "sandbox/features/gacha/draws.h"
#include "sandbox/features/mail.h"
#include "sandbox/handlers.h"
#include "sandbox/published.h"

namespace sandbox {
namespace {

// --- Guaranteed ships

using CertaintyCounters = google::protobuf::RepeatedPtrField<protocol::ActivityShipCertainInfo>;

// Returns the event's counters for guaranteed ships, or null if the event has none.
CertaintyCounters* CountersOf(protocol::ActivityType type, protocol::ActivityBody& body) {
    if (type == protocol::AtColorGacha) return body.mutable_activity_color_gacha()->mutable_ship_certain_infos();
    if (type == protocol::AtGoldGacha) return body.mutable_activity_gold_gacha()->mutable_ship_certain_infos();
    return nullptr;
}

struct CountersBetweenEvents {
    static constexpr char kName[] = "certain_ships";
    std::map<uint32_t, std::vector<protocol::ActivityShipCertainInfo>> byActivity;
    FIELDS(byActivity)
};

void KeepCounters(Player& player, const LostActivity& lost) {
    protocol::ActivityBody body = lost.activity.activity_body();
    if (const CertaintyCounters* counters = CountersOf(lost.type, body))
        player.Record<CountersBetweenEvents>().byActivity[lost.activity.activity_head().activity_id()] = {
            counters->begin(), counters->end()};
}

void GiveCountersBack(Player& player, const GotActivity& got) {
    CertaintyCounters* counters = CountersOf(got.type, *got.activity.mutable_activity_body());
    if (!counters) return;
    const auto& kept = player.Record<CountersBetweenEvents>().byActivity[got.activity.activity_head().activity_id()];
    counters->Assign(kept.begin(), kept.end());
}

// --- Points

// Spends the points left at the end of an event on the most expensive affordable offers.
void SpendLastPoints(Player& player, const LostActivity& lost) {
    if (lost.type != protocol::AtGoldGacha) return;
    const uint32_t id = lost.activity.activity_head().activity_id();
    const auto config = Published().Activity<protocol::GoldGachaActivityListConfig>(id);
    const int points = lost.activity.activity_body().activity_gold_gacha().gain_points();
    if (!config || points <= 0) return;
    const GachaDraws draws(player.world.Dice(), static_cast<int>(config->gacha_id()));
    auto offers = GachaShopItems(draws.Gacha());
    std::ranges::sort(offers, std::greater(), &GachaShopItem::Cost);
    Items bought;
    int left = points;
    for (const GachaShopItem& offer : offers)
        for (; offer.Cost > 0 && left >= offer.Cost; left -= offer.Cost)
            bought.push_back({offer.ItemId, offer.ItemNum});
    if (!bought.empty())
        SendMail(player, letter::GachaPoints, bought,
                 {fmt::format("[l]{}[/l]", draws.Gacha().name()), std::to_string(points)});
}

GATHERED(Handlers& handlers) {
    handlers.AddListener(KeepCounters);
    handlers.AddListener(GiveCountersBack);
    handlers.AddListener(SpendLastPoints);
}

}  // namespace
}  // namespace sandbox
