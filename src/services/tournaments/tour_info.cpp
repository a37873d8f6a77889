/*
 * Turns the server's answer about one tournament into state that can be queried: ranks, claimed
 * rewards and closing times. Init copies the answer and ends with FollowActivity, which finds the
 * activity and works out the times; that step can be repeated alone when activities change. The
 * times are also written into the activity's own record. The remaining checks compare them with
 * the server's clock.
 */
#include "services/tournaments/tour_info.h"

#include <algorithm>

#include "framework/time_manager.h"
#include "rules/tournament_groups.h"
#include "services/activities/activity_service.h"
#include "services/profile/local_cache_service.h"
#include "services/service_manager.h"

namespace {

constexpr int kSecondsFresh = 60;
constexpr uint64_t kLastIdWithoutCard = 1'000'000;

// Relies on the order of the entries: index 0 gives place 1, and a missing player gives 0.
int PlaceIn(const protocol::TourRankInfo& ranking, uint64_t playerId) {
    const auto found = std::ranges::find(ranking.rank(), playerId, &protocol::TourRankInfo::Rank::id);
    return found == ranking.rank().end() ? 0 : static_cast<int>(found - ranking.rank().begin()) + 1;
}

}  // namespace

void TourInfo::Init(const protocol::LoadTourInfoAckMsg& answer) {
    GroupRank = answer.group_rank();
    Score = answer.score();
    TourPointRewardInfo = answer.tour_point_reward_info();
    ClaimedGroupRankReward = answer.taken_rank_award();
    ClaimedTopRankReward = answer.taken_top_rank_award();
    GroupCfgId = answer.group_cfg_id();
    TourId = answer.tour_id();
    PlayerGroupRank = GetGroupRank(OwnPlayerId());
    mRookieStart = answer.rookie_group_begin_ts();
    mRookieClose = answer.rookie_group_claim_ts();
    mRookieEnd = answer.rookie_group_end_ts();
    // Must follow the assignments above, since it reads TourId, GroupCfgId and the rookie times.
    FollowActivity();
    ExpiredTime = ServerNow() + kSecondsFresh;
}

void TourInfo::FollowActivity() {
    ActivityInfo = Service<ActivityService>().GetActivityInfo(TourId);
    ActivityInfoConfig = ActivityService::GetTournamentActivityInfoConfig(TourId);
    // Without the activity or its configuration, the earlier closing times stay as they are.
    if (!ActivityInfo || !ActivityInfoConfig) return;
    auto& head = *ActivityInfo->record.mutable_activity_head();
    if (IsRookie()) {
        head.set_start_time(static_cast<uint32_t>(mRookieStart));
        head.set_end_time(static_cast<uint32_t>(mRookieEnd));
        CloseTime = mRookieClose;
    } else {
        const auto* group = Group();
        // The group's own duration takes precedence over the general one. Widening to 64 bits
        // keeps the sum from wrapping.
        CloseTime = head.start_time() + int64_t{group ? group->during() : ActivityInfoConfig->during()};
        GlobalCloseTime = head.start_time() + GetGlobalDurationTime(*ActivityInfoConfig);
    }
    head.set_close_time(static_cast<uint32_t>(CloseTime));
}

bool TourInfo::IsRookie() const {
    return ActivityInfoConfig && ActivityInfoConfig->sub_type() == protocol::TourType_Rookie;
}

const protocol::TournamentActivityInfoGroupRaw* TourInfo::Group() const {
    return ActivityInfoConfig ? GetActivityInfoGroupRaw(*ActivityInfoConfig, GroupCfgId) : nullptr;
}

bool TourInfo::IsExpired() const { return ExpiredTime < ServerNow(); }

bool TourInfo::IsNeedRefreshCloseGlobalRank() const {
    // With closing at 500, a ranking loaded at 480 is outdated at 510; one loaded at 510 is final.
    // For rookies both times are 0, so the result is false.
    return GlobalCloseTime < ServerNow() && GlobalRankLoadedTs < GlobalCloseTime;
}

int64_t TourInfo::GlobalCloseLeftTime() const { return GlobalCloseTime - ServerNow(); }

int TourInfo::GetGroupRank(uint64_t playerId) const { return PlaceIn(GroupRank, playerId); }
int TourInfo::GetTopRank(uint64_t playerId) const { return TopRank ? PlaceIn(*TopRank, playerId) : 0; }

Task<> TourInfo::RefreshNames() {
    std::vector<uint64_t> ids;
    for (const auto& entry : GroupRank.rank())
        if (entry.id() != OwnPlayerId() && entry.id() > kLastIdWithoutCard) ids.push_back(entry.id());
    if (ids.empty()) co_return;

    // GroupRank may be replaced during this wait, so the names are matched by id afterwards and
    // not by position.
    const LocalCacheService::Cards cards = co_await Service<LocalCacheService>().LoadCards(ids);
    for (auto& entry : *GroupRank.mutable_rank())
        for (const auto& card : cards)
            if (card->CardInfo.brief().id() == entry.id() && entry.id() != OwnPlayerId())
                entry.set_name(card->CardInfo.brief().role_info().name());
}
