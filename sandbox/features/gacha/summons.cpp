// Summons ships, with the offers and guaranteed ships of the running activities. Some activities give points for each
// summon, which are exchanged for rewards.
#include "base/entries.h"
#include "config/ads_info_raw.h"
#include "config/ship_info_raw.h"
#include "config/system_config.h"
#include "items/gacha_shop_item.h"
#include "protocol/activity/activity.pb.h"
#include "protocol/gacha/gacha.pb.h"
#include "sandbox/books/activities.h"
#include "sandbox/books/books.h"
#include "sandbox/books/level.h"
#include "sandbox/books/ships.h"
#include "sandbox/features/adverts.h"
#include "sandbox/features/gacha/deeds.h"
#include "sandbox/features/gacha/draws.h"
#include "sandbox/features/tutorial.h"
#include "sandbox/handlers.h"
#include "sandbox/published.h"

namespace sandbox {
namespace {

// The ships of one request, before the player gets them.
struct Summons {
    Player& player;
    GachaDraws draws;
    // Extra ships are kept apart because they must not count towards guarantees, points or the
    // promise of ten.
    std::vector<uint32_t> ships = {}, extraShips = {};
    // Collects the activities touched by this summon, so that the client gets them in one message.
    protocol::UpdateActivityNtfMsg news = {};

    // Calls `apply` for each running activity of this type that affects this summon, and returns their number.
    template <class List>
    int ForEachOffer(protocol::ActivityType type, auto apply) {
        int count = 0;
        for (protocol::ActivityInfo* activity : RunningActivities(player, type)) {
            const auto config = Published().Activity<List>(activity->activity_head().activity_id());
            // An activity for another pool is neither changed nor counted nor reported.
            if (!config || config->gacha_id() != draws.Gacha().id()) continue;
            // Works on the player's own activity. It must run before the copy into news, or the
            // client would get the old progress.
            apply(*config, *activity->mutable_activity_body());
            *news.add_activitys() = *activity;
            // Counts matching activities even if `apply` returned early, so the result says
            // whether an activity covers the pool, not whether it gave anything.
            ++count;
        }
        return count;
    }
};

uint32_t RarityOfKind(uint32_t kind) { return RowOrRefuse<ship_info_raw>(kind).rarity; }

bool HasNewcomersBoost(Player& player) { return !RunningActivities(player, protocol::AtGachaNewPlayerDraw).empty(); }

// A player has newcomers' offers while the newcomers' boost runs or while a newcomers' promise of
// ten is still unused. Using up the promise can therefore change the result within one request.
bool HasNewcomersOffers(Player& player) {
    return HasNewcomersBoost(player) ||
           std::ranges::any_of(RunningActivities(player, protocol::AtNewPlayerGachaTenTimesDrawMustGive),
                               [](auto* offer) { return !offer->activity_body().activity_gacha_ten_give().draw(); });
}

void ApplyBoosts(Summons& summons) {
    // The newcomers' boost replaces the general boosts; the two are not added up.
    const protocol::ActivityType type =
        HasNewcomersBoost(summons.player) ? protocol::AtGachaNewPlayerDraw : protocol::AtGachaBoost;
    for (const auto* activity : RunningActivities(summons.player, type))
        if (const auto boost =
                Published().Activity<protocol::GachaActivityListConfig>(activity->activity_head().activity_id()))
            summons.draws.Boost(*boost);
}

// Replaces drawn ships by guaranteed ones that are due.
void KeepCertainties(Summons& summons,
                     google::protobuf::RepeatedPtrField<protocol::ActivityShipCertainInfo>& counters) {
    for (const auto* certain : summons.draws.CertainShips()) {
        // A ship without a counter gets one here, so the player's first summon in an event needs
        // no special case.
        auto& counter = FindOrAddEntry(counters, certain->ship_id(), &protocol::ActivityShipCertainInfo::ship_id,
                                       &protocol::ActivityShipCertainInfo::set_ship_id);
        for (uint32_t& ship : summons.ships) {
            // The counter holds the summons since the ship last came. With a certain_count of 3
            // and a counter of 0, two misses raise it to 1 and 2; for the third ship 2 + 1 >= 3
            // holds, so that ship is replaced.
            if (counter.gacha_cnt() + 1 >= static_cast<int>(certain->certain_count())) ship = certain->ship_id();
            // Getting the ship by luck also resets the counter, so the guarantee starts anew from
            // there. Otherwise the count carries over to the next request.
            counter.set_gacha_cnt(ship == certain->ship_id() ? 0 : counter.gacha_cnt() + 1);
        }
    }
}

template <class List>
bool IsPoolOf(protocol::ActivityType type, uint32_t gachaId) {
    // The record is stored under the name of the activity type and is read whether or not such an
    // activity is running for the player. That lets CountForEvent tell the pool of a closed event
    // from an ordinary one.
    const auto all = Published().Record<List>(protocol::ActivityType_Name(type));
    return std::ranges::any_of(all.list(), [=](const auto& config) { return config.gacha_id() == gachaId; });
}

void CountForEvent(Summons& summons) {
    const protocol::GachaInfoRaw& gacha = summons.draws.Gacha();
    int running = summons.ForEachOffer<protocol::ColorfulGachaActivityListConfig>(
        protocol::AtColorGacha, [&](auto&, protocol::ActivityBody& body) {
            KeepCertainties(summons, *body.mutable_activity_color_gacha()->mutable_ship_certain_infos());
        });
    running += summons.ForEachOffer<protocol::GoldGachaActivityListConfig>(
        protocol::AtGoldGacha, [&](auto&, protocol::ActivityBody& body) {
            protocol::ActivityGoldGachaDetail& gold = *body.mutable_activity_gold_gacha();
            KeepCertainties(summons, *gold.mutable_ship_certain_infos());
            // deca_gain_points covers the whole ten and is not multiplied. With more than one ship
            // the request was for ten, as Summon draws either one or ten.
            gold.set_gain_points(gold.gain_points() +
                                 (summons.ships.size() > 1 ? gacha.deca_gain_points() : gacha.gain_points()));
        });
    // An ordinary pool also has no running event, so a count of 0 alone is no reason to refuse.
    // The pool must also belong to one of the two kinds of event.
    if (running == 0 && (IsPoolOf<protocol::ColorfulGachaActivityListConfig>(protocol::AtColorGacha, gacha.id()) ||
                         IsPoolOf<protocol::GoldGachaActivityListConfig>(protocol::AtGoldGacha, gacha.id())))
        Refuse(protocol::RcActivityExpired, "pool {} is closed", gacha.id());
}

void KeepPromiseOfTen(Summons& summons, protocol::ActivityType type) {
    summons.ForEachOffer<protocol::TenTimesGachaMustGetActivityConfigs>(type, [&](const auto& offer,
                                                                                  protocol::ActivityBody& body) {
        if (body.activity_gacha_ten_give().draw()) return;
        // The promise is used up by the first ten, even if luck already fulfilled it and nothing
        // is replaced.
        body.mutable_activity_gacha_ten_give()->set_draw(true);
        // One ship of the promised rarity or better is enough. If the offer promises rarity 4 and
        // all ten ships have rarity 3, the last one is replaced by a draw from the offer's pool.
        if (std::ranges::none_of(summons.ships, [&](uint32_t ship) { return RarityOfKind(ship) >= offer.rarity(); }))
            summons.ships.back() = summons.draws.DrawFromPool(offer.gacha_pool_id());
    });
}

void AddExtraShips(Summons& summons) {
    summons.ForEachOffer<protocol::GachaObtainShipActivityInfoConfigs>(
        protocol::AtGachaExtraShip, [&](auto& offer, protocol::ActivityBody& body) {
            protocol::ActivityGachaExtraShip& progress = *body.mutable_activity_gacha_extra_ship();
            // A negative count marks that the ship was already given, so the activity gives it
            // once.
            if (progress.draw_times() < 0) return;
            progress.set_draw_times(progress.draw_times() + static_cast<int>(summons.ships.size()));
            // Reaching or passing the limit earns the ship: with max_times 30, a player at 25 who
            // summons ten gets to 35, receives one extra ship, and the count becomes -1.
            if (progress.draw_times() < static_cast<int>(offer.max_times())) return;
            progress.set_draw_times(-1);
            summons.extraShips.push_back(offer.obtain_ship_id());
        });
    summons.ForEachOffer<protocol::GachaGainGiveActivityInfoConfigs>(
        protocol::AtGachaExtraDraw, [&](auto& offer, protocol::ActivityBody& body) {
            const auto earnsIt = [&](uint32_t ship) { return RarityOfKind(ship) >= offer.gain_rarity(); };
            // The ships are examined after promises and guarantees have replaced some of them, so
            // a guaranteed ship can earn the extra draw too.
            if (body.activity_gacha_extra_draw().draw() || std::ranges::none_of(summons.ships, earnsIt)) return;
            body.mutable_activity_gacha_extra_draw()->set_draw(true);
            summons.extraShips.push_back(summons.draws.DrawOfRarity(offer.give_rarity()));
        });
}

void RefuseWithoutBerths(const Player& player, int count) {
    // Filling the last berth is allowed: with 100 berths, 90 ships leave room for ten, but 91 do
    // not.
    if (player.data.player_assets().ships().ships_size() + count > BerthsOf(player))
        Refuse(protocol::RcMaxSlot, "the player has no {} free berths", count);
}

void PayWithAdvertFor(Player& player, const protocol::GachaReqMsg& request, const protocol::GachaInfoRaw& gacha) {
    const auto& advert = RowOrRefuse<ads_info_raw>(request.ads_cfg_id());
    // An advert stands in for the item that a single summon costs, so it is refused for ten. Its
    // first parameter must name that item; the test for an empty list has to come before reading
    // it.
    if (request.consume_cfg_id() != 0 || advert.ads_params.empty() ||
        static_cast<uint32_t>(advert.ads_params[0]) != gacha.consume_item_id())
        Refuse(protocol::RcGachaConsume, "advert {} does not pay for this", advert.id);
    PayWithAdvert(player, advert.id, protocol::RcGachaConsume);
}

void Summon(Player& player, const protocol::GachaReqMsg& request, protocol::GachaAckMsg& answer) {
    answer.set_client_interface(request.client_interface());
    RefuseUnlessOpen(player, protocol::SysGacha);
    // consume_cfg_id selects the size of the summon: 0 asks for one ship and 1 for ten.
    const bool isTen = request.consume_cfg_id() == 1;
    if (!isTen && request.consume_cfg_id() != 0)
        Refuse(protocol::RcGachaConsume, "the player may ask for one or for ten");
    const int count = isTen ? 10 : 1;
    Summons summons{player, GachaDraws(player.world.Dice(), request.gacha_cfg_id())};
    const protocol::GachaInfoRaw& gacha = summons.draws.Gacha();
    // Checked before payment, so a player without enough berths is turned away before anything is
    // charged.
    RefuseWithoutBerths(player, count);
    if (request.ads_cfg_id() != 0) PayWithAdvertFor(player, request, gacha);
    else
        Pay(player,
            isTen ? Items{{gacha.deca_consume_money(), gacha.deca_consume_money_cnt()},
                          {gacha.deca_consume_item_id(), gacha.deca_consume_item_cnt()}}
                  : Items{{gacha.consume_money(), gacha.consume_money_cnt()},
                          {gacha.consume_item_id(), gacha.consume_item_cnt()}},
            protocol::IcsGacha);

    // Must be read before KeepPromiseOfTen, which marks the newcomers' promise as used. Asked
    // again afterwards, the same request could pass as an ordinary one and also earn extra ships.
    const bool isNewcomer = HasNewcomersOffers(player);
    // The order from here on matters: boosts shape the draws, the promise may replace a ship,
    // guarantees then count the resulting ships, and extra ships are judged by the final list.
    ApplyBoosts(summons);
    for (int i = 0; i < count; ++i) summons.ships.push_back(summons.draws.Draw());
    if (isTen)
        KeepPromiseOfTen(summons, isNewcomer ? protocol::AtNewPlayerGachaTenTimesDrawMustGive
                                             : protocol::AtGachaTenTimesDrawMustGive);
    CountForEvent(summons);
    if (!isNewcomer) AddExtraShips(summons);

    const auto receive = [&](uint32_t kind) {
        // Compared before ReceiveShip, so that the ship being handed over cannot influence whether
        // its kind counts as new.
        if (std::ranges::count(player.Assets().tujian_infos().tujian_ship().unlock_ships(), kind) == 0)
            answer.add_new_unlock_ship_cfg_ids(kind);
        return ReceiveShip(player, NewShip(RowOrRefuse<ship_info_raw>(kind)));
    };
    for (const uint32_t kind : summons.ships) *answer.add_gachas()->mutable_ship() = receive(kind);
    for (const uint32_t kind : summons.extraShips) *answer.add_extra_ship() = receive(kind);
    if (summons.news.activitys_size() > 0) player.Send(summons.news);
    // Reports 1 or 10, without the extra ships, as listeners expect.
    Did(player, Summoned{count});
}

void SummonInTutorial(Player& player, const protocol::RookieGachaReqMsg&, protocol::RookieGachaAckMsg&) {
    // A stored ship id other than 0 marks the tutorial summon as done; it is set below.
    if (player.Role().rookie_gacha_ship() != 0) Refuse(protocol::RcAlready, "the player has had their first summon");
    RefuseWithoutBerths(player, 1);
    const int whistle = SystemConfig::TutorialGachaItemId;
    // The item is taken if the player has one; otherwise the summon is free, so the tutorial
    // cannot get stuck here.
    if (CountOf(player, whistle) > 0) Pay(player, {{whistle, 1}}, protocol::IcsRookieGacha);
    player.Role().set_rookie_gacha_ship(SystemConfig::TutorialGachaShipId);
    // The ship is fixed by the configuration: no dice are rolled, and no pool, boost or guarantee
    // is involved.
    ReceiveShip(player, NewShip(RowOrRefuse<ship_info_raw>(SystemConfig::TutorialGachaShipId)));
    Did(player, Summoned{1});
    CompleteTutorials(player, protocol::TutorialGacha);
}

void ExchangePoints(Player& player, const protocol::GoldGachaExchangeItemReqMsg& request,
                    protocol::GoldGachaExchangeItemAckMsg& answer) {
    protocol::ActivityInfo& activity = ActivityOrRefuse(player, request.activity_id());
    const auto config = Published().Activity<protocol::GoldGachaActivityListConfig>(request.activity_id());
    // The missing configuration must be tested first, as the result of Find is used without a
    // check of its own.
    if (!config || Published().Find(request.activity_id())->type != protocol::AtGoldGacha)
        Refuse(protocol::RcActivityData, "activity {} has no exchange", request.activity_id());
    // GachaDraws serves here to look up the pool's row, which lists the offers; nothing is drawn.
    const auto offers = GachaShopItems(GachaDraws(player.world.Dice(), config->gacha_id()).Gacha());
    const auto offer = std::ranges::find(offers, request.item_id(), &GachaShopItem::ItemId);
    if (offer == offers.end()) Refuse(protocol::RcItemNotFound, "item {} is not on offer", request.item_id());
    protocol::ActivityGoldGachaDetail& gold = *activity.mutable_activity_body()->mutable_activity_gold_gacha();
    if (gold.gain_points() < offer->Cost)
        Refuse(protocol::RcItemNotEnough, "the player has {} points", gold.gain_points());
    // The activity is held by reference, so this lowers the player's own points: 120 points and a
    // cost of 50 leave 70. The message below must be filled afterwards to show the new number.
    gold.set_gain_points(gold.gain_points() - offer->Cost);
    protocol::UpdateActivityNtfMsg news;
    *news.add_activitys() = activity;
    player.Send(news);

    const Granted granted =
        Grant(player, {{offer->ItemId, offer->ItemNum}}, protocol::IcsGoldGachaActivityExchangeItem);
    granted.ListItems(*answer.mutable_award_items());
    // Ships in the reward are also reported by kind, in a field of their own.
    for (const protocol::ShipInfo& ship : granted.ships) answer.add_award_ship_cfg_ids(static_cast<int>(ship.cfg_id()));
}

GATHERED(Handlers& handlers) {
    handlers.Add(Summon);
    handlers.Add(SummonInTutorial);
    handlers.Add(ExchangePoints);
}

}  // namespace
}  // namespace sandbox
