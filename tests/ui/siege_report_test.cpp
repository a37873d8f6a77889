// Cases of a siege's report and of the ranking of its members that content/scripts/siege_season.txt does not test.
#include "sandbox/data_host.h"
#include "services/operator_data/backstage_data_manager.h"
#include "services/owner_test.h"
#include "services/siege/fleet_siege_service.h"
#include "ui/siege/rank_window.h"
#include "ui/siege/result_window.h"
#include "ui/siege/siege_state.h"

namespace {

struct SiegeReport : OwnerTest {
    void EnterSiege(std::chrono::hours later = {}) {
        Enter("castellan");
        if (later.count() > 0) sandbox.PassTime(later);
        Settle();
        const auto loading = Service<FleetSiegeService>().RequestDataByStage(StageOfSiege());
        RunUntil([&] { return loading.IsDone(); });
    }
    void LoadRewards() {
        Finish(BackstageDataManager::Instance().CheckVersion({.DataHost = sandbox.dataHost.Url(), .ServerId = 1}));
    }

    // Returns the rewards offered to a defender who has already claimed these. In the third tier, the reward for task n
    // has the id 30 + n.
    static std::vector<std::pair<int, bool>> OffersAfter(std::initializer_list<uint32_t> taken) {
        protocol::FleetBattleBattleStageFleetMemberInfo member;
        member.set_player_id(OwnPlayerId());
        for (const uint32_t id : taken) {
            member.add_tasks()->mutable_task_base()->set_task_id(id);
            member.mutable_tasks()->rbegin()->set_is_awarded(true);
        }
        Service<FleetSiegeService>().Data()->AllyFleetMemberPoint.emplace().Update(member);
        std::vector<std::pair<int, bool>> offers;
        for (const auto& task : FleetSiegeResult::GetDefenceTaskInfo()) offers.emplace_back(task.cid, task.isAward);
        return offers;
    }
};

TEST_F(SiegeReport, OnlyTheNextTaskOfAChainIsShown) {
    using Offers = std::vector<std::pair<int, bool>>;
    LoadRewards();
    EnterSiege();
    EXPECT_EQ(OffersAfter({}), (Offers{{32, false}, {33, false}, {34, false}}));
    EXPECT_EQ(OffersAfter({32}), (Offers{{33, false}, {38, false}, {34, false}}));
    EXPECT_EQ(OffersAfter({32, 38}), (Offers{{33, false}, {38, true}, {34, false}}));
}

TEST_F(SiegeReport, OnlyParticipantsGetRewards) {
    LoadRewards();
    EnterSiege(std::chrono::hours(72));
    ASSERT_EQ(StageOfSiege(), protocol::FbstFinish);
    Show<UIFleetSiegeResultWindow>();
    Do("tap allyRewards/list/4");
    ExpectBox("LOC_SIEGE_REWARD_PREMISE");
}

TEST_F(SiegeReport, LosersSeeTheTreasureButCannotClaimIt) {
    LoadRewards();
    EnterSiege(std::chrono::hours(72));
    OffersAfter({});  // the player has not finished the winners' task either
    Show<UIFleetSiegeResultWindow>();
    Do("quickly tap btn_box \n see LOC_SIEGE_LOSE_TIP \n see LOC_SIEGE_TREASURE_DESC");
}

TEST_F(SiegeReport, OpensWithoutPublishedRewards) {
    EnterSiege();
    Show<UIFleetSiegeResultWindow>();
    Do("expect task_ally has 3 rows \n expect allyRewards/list has 0 rows \n tap btn_box \n see "
       "LOC_SIEGE_TREASURE_DESC");
}

TEST_F(SiegeReport, MembersAreRankedByTheirBattlesThenByPower) {
    using enum FleetSiegeRankInfo::SortType;
    std::vector<FleetSiegeRankInfo> members;
    const auto add = [&](uint64_t id, uint32_t power, int defences, int attacks) {
        members.push_back({.power = power, .defenceTimes = defences, .attackTimes = attacks});
        members.back().brief.set_id(id);
    };
    add(1, 10, 0, 2);
    add(2, 3'000'000'000, 1, 0);
    add(4, 10, 1, 0);
    add(3, 10, 1, 2);
    const auto order = [&](FleetSiegeRankInfo::SortType sortType) {
        RankMembers(members, sortType);
        std::vector<uint64_t> ids;
        for (const FleetSiegeRankInfo& member : members) ids.push_back(member.brief.id());
        return ids;
    };
    EXPECT_EQ(order(DefenceTimes), (std::vector<uint64_t>{2, 3, 4, 1}));
    EXPECT_EQ(order(AttackTimes), (std::vector<uint64_t>{1, 3, 2, 4}));
}

}  // namespace
