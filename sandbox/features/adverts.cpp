// Adverts: each can be watched a number of times per period, with pauses. Players can take the reward later.
#include "sandbox/features/adverts.h"

#include "base/entries.h"
#include "config/ads_info_raw.h"
#include "config/reward_raw.h"
#include "protocol/shop/adverts.pb.h"
#include "sandbox/books/books.h"
#include "sandbox/handlers.h"

namespace sandbox {
namespace {

using protocol::AdInfos;

// Kept apart from AdInfo, whose counters BeginPeriods clears, so that a view that has not been
// used yet still pays for a reward in a later period.
struct WatchedAdverts {
    static constexpr char kName[] = "adverts";
    std::map<uint32_t, int> unpaid;  // by advert: how often the player has watched it without taking a reward
    FIELDS(unpaid)
};

// Creates the entry on first use, with a period that starts at the beginning of the current day.
AdInfos::AdInfo& InfoOf(Player& player, const ads_info_raw& advert) {
    auto& infos = *player.Assets().mutable_ads_infos()->mutable_ads();
    if (auto* known = FindEntry(infos, static_cast<uint32_t>(advert.id), &AdInfos::AdInfo::ad_id)) return *known;
    AdInfos::AdInfo& info = *infos.Add();
    info.set_ad_id(advert.id);
    info.set_last_reset_time(static_cast<uint32_t>(BeginningOfDay(Today())));
    return info;
}

void BeginPeriods(Player& player) {
    for (const ads_info_raw* advert : ads_info_raw::GetDataList()) {
        AdInfos::AdInfo& info = InfoOf(player, *advert);
        const int64_t age = int64_t{NowInSeconds()} - info.last_reset_time();
        // An advert without a positive reset time never starts a new period. This check also keeps
        // the remainder below from dividing by zero.
        if (advert->ads_reset_time <= 0 || age < advert->ads_reset_time) continue;
        // Periods keep their rhythm even if several have passed. With a period of 3600 seconds and
        // an age of 8000, the new one began 800 seconds ago, not now.
        info.set_last_reset_time(NowInSeconds() - static_cast<uint32_t>(age % advert->ads_reset_time));
        info.clear_looked_ad_times();
        info.clear_used_times();
        info.clear_last_looked_ad_time();
        protocol::UpdateAdInfoNtfMsg notice;
        *notice.mutable_ad_info() = info;
        player.Send(notice);
    }
}

void CountView(Player& player, const protocol::AdLookFinishReqMsg& request, protocol::AdLookFinishAckMsg& answer) {
    const auto& advert = RowOrRefuse<ads_info_raw>(request.ad_id());
    AdInfos::AdInfo& info = InfoOf(player, advert);
    if (static_cast<int>(info.looked_ad_times()) >= advert.ads_max_use)
        Refuse(protocol::RcBuyLimit, "the player has watched advert {} {} times", advert.id, info.looked_ad_times());
    // After a new period has cleared the last viewing time, the pause no longer holds the player
    // back.
    if (int64_t{info.last_looked_ad_time()} + advert.ads_use_cd > NowInSeconds())
        Refuse(protocol::RcCollectCd, "the player has just watched advert {}", advert.id);
    info.set_looked_ad_times(info.looked_ad_times() + 1);
    info.set_last_looked_ad_time(NowInSeconds());
    // This credit is what PayWithAdvert uses up later.
    ++player.Record<WatchedAdverts>().unpaid[advert.id];
    *answer.mutable_ad_info() = info;
}

void RewardAtBillboard(Player& player, const protocol::TakeAdsBuildingRewardReqMsg&,
                       protocol::TakeAdsBuildingRewardAckMsg& answer) {
    PayWithAdvert(player, kBillboardAdvert, protocol::RcAlready);
    Items rewards;
    // The rows of all listed rewards form one pool, from which a single row is drawn.
    for (const int id : RowOrRefuse<ads_info_raw>(kBillboardAdvert).ads_params)
        for (const reward_raw* row : reward_raw::GetRewardList(id, false))
            rewards.push_back({row->item_id, row->item_cnt_client});
    // Must precede the draw, whose upper bound would be -1 for an empty pool.
    if (rewards.empty()) Refuse(protocol::RcConfig, "the billboard has no rewards");
    const Item& reward = rewards[player.world.Dice().Between(0, std::ssize(rewards) - 1)];
    Grant(player, {reward}, protocol::IcsTakeAdsBuildingReward).ListItems(*answer.mutable_reward_items());
}

void DropUnknownAdverts(Player& player) {
    DropWhereRowIsGone<ads_info_raw>(*player.Assets().mutable_ads_infos()->mutable_ads(), &AdInfos::AdInfo::ad_id);
}

GATHERED(Handlers& handlers) {
    handlers.Add(CountView);
    handlers.Add(RewardAtBillboard);
    handlers.onLoad.Add(DropUnknownAdverts);
    handlers.onTime.Add(BeginPeriods);
    // Stored times could now lie in the future and block periods and views. InfoOf creates the
    // entries anew, and unpaid views are kept.
    handlers.onClockBack.Add([](Player& player) { player.Assets().clear_ads_infos(); });
}

}  // namespace

void PayWithAdvert(Player& player, uint32_t advertId, protocol::RetCode code) {
    // An advert that was never watched gets an entry of 0 here and is refused like one whose views
    // are used up.
    int& unpaid = player.Record<WatchedAdverts>().unpaid[advertId];
    if (unpaid == 0) Refuse(code, "the player has watched no advert {} for it", advertId);
    --unpaid;
    AdInfos::AdInfo& info = InfoOf(player, RowOrRefuse<ads_info_raw>(advertId));
    info.set_used_times(info.used_times() + 1);
}

}  // namespace sandbox
