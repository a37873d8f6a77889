/*
 * Sends the requests for summons and for the exchange of points, and works out which activities
 * currently change a given pool. The pool queries read the published lists of ActivityService,
 * match entries by gacha id, and keep those whose activity is valid. Offers of extra ships, extra
 * draws and ten-draw gifts must also not be used up, which is read from the body of the player's
 * activity. The lookups by activity id go through the same lists. Nothing is cached here, so each
 * query reflects the configuration and the activity state at the time of the call.
 */
#include "services/gacha/gacha_service.h"

#include <algorithm>

#include "items/gacha_shop_item.h"
#include "services/activities/activity_service.h"
#include "services/analytics/track_analysis_manager.h"
#include "services/operator_data/backstage_data_manager.h"
#include "services/operator_data/resident_backstage_data.h"
#include "services/service_manager.h"

namespace {

// Merges two cases into null, an unknown activity and one that is not valid now, so that callers
// need a single test before they read the body.
const ActivityInfo* ValidGachaActivity(uint32_t activityId) {
    const ActivityInfo* activity = Service<ActivityService>().GetActivityInfo(static_cast<int>(activityId));
    return activity && activity->IsValid() ? activity : nullptr;
}

// The unnamed first parameter only selects the overload for the kind of offer. Here the offer is
// used up when draw_times is negative: -1 closes it, while 0 still counts as open.
bool IsUsedUp(const protocol::GachaObtainShipActivityInfoConfig&, const protocol::ActivityBody& body) {
    return body.activity_gacha_extra_ship().draw_times() < 0;
}
// For extra draws the body has a plain flag instead of a counter, and once it is set the offer is
// closed.
bool IsUsedUp(const protocol::GachaGainGiveActivityInfoConfig&, const protocol::ActivityBody& body) {
    return body.activity_gacha_extra_draw().draw();
}
bool IsUsedUp(const protocol::TenTimesGachaMustGetActivityConfig&, const protocol::ActivityBody& body) {
    return body.activity_gacha_ten_give().draw();
}

// Works for each offer type that has an activity_id and an IsUsedUp overload, so a new kind of
// offer needs its own overload above. The activity is tested first because its body is read
// through the pointer.
bool IsOfferOpen(const auto& offer) {
    const ActivityInfo* activity = ValidGachaActivity(offer.activity_id());
    return activity && !IsUsedUp(offer, activity->Body());
}

template <class List>
auto OpenOffersOf(protocol::ActivityType type, uint32_t gachaCfgId) {
    // The element type is deduced from List().list(0) inside decltype, which is never evaluated,
    // so no element of an empty list is accessed.
    GachaService::Configs<std::decay_t<decltype(List().list(0))>> offers;
    // Each result is a shared_ptr that points at one entry but shares ownership of the whole list.
    // The entry therefore stays valid for as long as the caller keeps it, even after `all` goes
    // out of scope. If nothing is published, the result is empty.
    if (const auto all = ActivityService::GetOneActivityConfig<List>(type))
        for (const auto& offer : all->list())
            if (offer.gacha_id() == gachaCfgId && IsOfferOpen(offer)) offers.emplace_back(all, &offer);
    return offers;
}

template <class List>
auto FindOpenOffer(protocol::ActivityType type, int activityId) {
    const auto offer = ActivityService::FindConfig<List>(type, activityId);
    // An unknown id, an activity that is not valid and a used-up offer all give null, so the
    // caller cannot tell them apart.
    return offer && IsOfferOpen(*offer) ? offer : nullptr;
}

// New players have their own activity type for boosts, and both types are read as the same list
// message.
protocol::ActivityType BoostType(bool isNewPlayer) {
    return isNewPlayer ? protocol::AtGachaNewPlayerDraw : protocol::AtGachaBoost;
}

}  // namespace

const ResidentBackstageData& PublishedGachas() {
    return BackstageDataManager::Instance().GetData<GachaBackstageData>();
}

// OnGoldGachaExchangeItemAckMsg is not listed here, because ReqGoldGachaExchange raises it itself
// once its answer has arrived.
void GachaService::RegisterResponseMessages() {
    PassOn(OnGachaAckMsgRsp);
    PassOn(OnTutorialGachaAckMsgRsp);
}

// --- Requests

Reply<protocol::GachaAckMsg> GachaService::SendGachaReqMsg(int gachaCfgId, const Ids& gachaActivityIds,
                                                           const Ids& gachaExtraShipActivityIds,
                                                           const Ids& gachaExtraSummonActivityIds, int consumeCfgId,
                                                           int extraData, int gachaNewPlayerSummonActivityId, int adsId,
                                                           int gachaTenTimesDrawMustGiveActivityId,
                                                           int gachaNewPlayerTenTimesDrawMustGiveActivityId) {
    protocol::GachaReqMsg request;
    request.set_gacha_cfg_id(gachaCfgId);
    request.set_consume_cfg_id(consumeCfgId);
    request.set_client_interface(extraData);
    request.set_ads_cfg_id(adsId);
    // The three lists become repeated fields, so an empty list adds nothing to the request. The
    // single ids below are set as they are given, without any check.
    for (const int id : gachaActivityIds) request.add_gacha_activity_id(id);
    for (const int id : gachaExtraShipActivityIds) request.add_gacha_extra_ship_activity_id(id);
    for (const int id : gachaExtraSummonActivityIds) request.add_gacha_extra_draw_activity_id(id);
    request.set_gacha_new_player_draw_activity_id(gachaNewPlayerSummonActivityId);
    request.set_gacha_ten_times_draw_must_give_activity_id(gachaTenTimesDrawMustGiveActivityId);
    request.set_gacha_new_player_ten_times_draw_must_give_activity_id(gachaNewPlayerTenTimesDrawMustGiveActivityId);
    return Send<protocol::GachaAckMsg>(request);
}

Reply<protocol::RookieGachaAckMsg> GachaService::SendTutorialGachReqMsg() {
    return Send<protocol::RookieGachaAckMsg>(protocol::RookieGachaReqMsg());
}

Reply<protocol::GoldGachaExchangeItemAckMsg> GachaService::ReqGoldGachaExchange(int activityId, int itemId) {
    const ActivityInfo* activity = ValidGachaActivity(activityId);
    const auto config =
        ActivityService::FindConfig<protocol::GoldGachaActivityListConfig>(protocol::AtGoldGacha, activityId);
    // The pool comes from the activity's configuration, and without a configuration the lookup is
    // skipped. The test below then covers a missing activity, configuration or pool before
    // anything is read through these pointers.
    const protocol::GachaInfoRaw* gacha = config ? PublishedGachas().GetGachaInfoRaw(config->gacha_id()) : nullptr;
    if (!activity || !gacha) co_return std::nullopt;
    // The points are read before the request, because the body may change while the coroutine
    // waits. Tracking needs the balance from before the exchange: with 120 points and a cost of
    // 100 it is given 120 and 20.
    const int points = activity->Body().activity_gold_gacha().gain_points();
    // This is a local vector, so `offer` still points to a live item after the co_await below.
    // `gacha` points into published data that newer data can replace, and is not used after the
    // wait.
    const std::vector<GachaShopItem> offers = GachaShopItems(*gacha);
    const auto offer = std::ranges::find(offers, itemId, &GachaShopItem::ItemId);
    if (offer == offers.end()) co_return std::nullopt;

    protocol::GoldGachaExchangeItemReqMsg request;
    request.set_activity_id(activityId);
    request.set_item_id(itemId);
    const auto answer = co_await Send<protocol::GoldGachaExchangeItemAckMsg>(request);
    // Without an answer there is nothing to report, so neither the event nor the tracking call is
    // reached.
    if (!answer) co_return std::nullopt;
    OnGoldGachaExchangeItemAckMsg.Raise(*answer);
    TrackAnalysisManager::Instance().TrackGachaShopExchange(static_cast<int>(config->gacha_id()), points,
                                                            points - offer->Cost, itemId);
    co_return answer;
}

// --- Activities for a pool

GachaService::Configs<protocol::GachaActivityConfig> GachaService::GetGachaActivityConfigs(uint32_t gachaCfgId,
                                                                                           bool isNewPlayer) {
    Configs<protocol::GachaActivityConfig> boosts;
    const auto all = ActivityService::GetOneActivityConfig<protocol::GachaActivityListConfig>(BoostType(isNewPlayer));
    if (!all) return boosts;
    // An activity is added once, by its first entry that passes all three tests. If activity 7 has
    // one entry for pool 3 and then two for pool 5, a query for pool 5 skips the first, adds the
    // second and drops the third as a duplicate.
    for (const auto& boost : all->list())
        if (std::ranges::count(boosts, boost.activity_id(), &protocol::GachaActivityConfig::activity_id) == 0 &&
            ValidGachaActivity(boost.activity_id()) &&
            std::ranges::count(boost.datas(), gachaCfgId, &protocol::GachaActivityInfoConfig::gacha_id) > 0)
            boosts.emplace_back(all, &boost);
    return boosts;
}

std::vector<GachaActivityBuff> GachaService::GetGachaActivityBuffList(uint32_t gachaCfgId, bool isNewPlayer) {
    std::vector<GachaActivityBuff> buffs;
    const auto all = ActivityService::GetOneActivityConfig<protocol::GachaActivityListConfig>(BoostType(isNewPlayer));
    if (!all) return buffs;
    // Gives one buff for each matching row, so an activity with two rows for this pool yields two
    // buffs, where GetGachaActivityConfigs returns one configuration. The order follows the valid
    // activities, not the published list. The row is copied into the buff, which therefore does
    // not depend on `all`.
    for (ActivityInfo* activity : Service<ActivityService>().GetValidActivityInfos(BoostType(isNewPlayer)))
        for (const auto& boost : all->list())
            for (const auto& row : boost.datas())
                if (static_cast<int>(boost.activity_id()) == activity->Id() && row.gacha_id() == gachaCfgId)
                    buffs.push_back({boost.desc(), static_cast<int>(boost.type()), activity, row});
    return buffs;
}

GachaService::Configs<protocol::GachaObtainShipActivityInfoConfig> GachaService::GetGachaExtraShipActivityConfigs(
    uint32_t gachaCfgId) {
    return OpenOffersOf<protocol::GachaObtainShipActivityInfoConfigs>(protocol::AtGachaExtraShip, gachaCfgId);
}

GachaService::Configs<protocol::GachaGainGiveActivityInfoConfig> GachaService::GetGachaExtraSummonActivityConfigs(
    uint32_t gachaCfgId) {
    return OpenOffersOf<protocol::GachaGainGiveActivityInfoConfigs>(protocol::AtGachaExtraDraw, gachaCfgId);
}

GachaService::Configs<protocol::TenTimesGachaMustGetActivityConfig>
GachaService::GetTenTimesGachaMustGetActivityConfigs(uint32_t gachaCfgId, bool isNewPlayer) {
    // Both activity types share one list message and one IsUsedUp overload, so only the type
    // differs for new players.
    return OpenOffersOf<protocol::TenTimesGachaMustGetActivityConfigs>(
        isNewPlayer ? protocol::AtNewPlayerGachaTenTimesDrawMustGive : protocol::AtGachaTenTimesDrawMustGive,
        gachaCfgId);
}

// --- By activity id

GachaService::Config<protocol::GachaActivityConfig> GachaService::GetGachaActivityConfig(int activityCfgId) {
    // The list for new players is searched first, so it wins if an id is in both.
    for (const bool isNewPlayer : {true, false})
        if (auto boost =
                ActivityService::FindConfig<protocol::GachaActivityListConfig>(BoostType(isNewPlayer), activityCfgId))
            return boost;
    return nullptr;
}

GachaService::Config<protocol::GachaObtainShipActivityInfoConfig> GachaService::GetGachaExtraShipActivityConfig(
    int activityId) {
    return FindOpenOffer<protocol::GachaObtainShipActivityInfoConfigs>(protocol::AtGachaExtraShip, activityId);
}

GachaService::Config<protocol::GachaGainGiveActivityInfoConfig> GachaService::GetGachaExtraSummonActivityConfig(
    int activityId) {
    return FindOpenOffer<protocol::GachaGainGiveActivityInfoConfigs>(protocol::AtGachaExtraDraw, activityId);
}

SERVICE(GachaService, 50)
