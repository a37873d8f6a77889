// Parts of the fleet boss that content/scripts/fleet_boss.txt cannot test.
#include "config/fleet_boss_raw.h"
#include "framework/time_manager.h"
#include "protocol/battle/boss_and_raid_battle.pb.h"
#include "protocol/fleet/fleet_boss.pb.h"
#include "protocol/task/task_refresh.pb.h"
#include "sandbox/features/fleet/fleet.h"
#include "services/fleet/fleet_service.h"
#include "services/owner_test.h"

namespace {

// The requests to the server, and its data about the bosses.
struct BossServer {
    // One entry per request, in order of arrival, so tests can check both the number and the
    // sequence.
    std::vector<std::string> asked;
    protocol::QueryFleetBossInfoAckMsg info;
} server;

void AnswerInfo(sandbox::Player&, const protocol::QueryFleetBossInfoReqMsg&,
                protocol::QueryFleetBossInfoAckMsg& answer) {
    server.asked.emplace_back("info");
    // The whole message is copied, including a result code that a test has set, so tests shape the
    // answer by editing server.info before they query.
    answer = server.info;
}

void AnswerRanks(sandbox::Player&, const protocol::QueryFleetBossDmgRankReqMsg& request,
                 protocol::QueryFleetBossDmgRankAckMsg& answer) {
    server.asked.push_back(fmt::format("ranks {}", request.boss_lv()));
    answer.set_boss_lv(request.boss_lv());
    // The damages are unsorted on purpose: finding 900 at the front later shows that the client
    // sorts them, highest first.
    for (const int damage : {50, 900, 300}) answer.add_dmg_ranks()->set_dmg(damage);
}

void AnswerFinish(sandbox::Player&, const protocol::ChallengeFleetBossFinishReqMsg& request,
                  protocol::ChallengeFleetBossFinishAckMsg& answer) {
    server.asked.push_back(fmt::format("finish {}", request.dmg()));
    // The battle's end is refused, yet the client is expected to reload the boss and the ranks
    // afterwards.
    answer.set_ret(protocol::RcErr);
}

void AnswerClaim(sandbox::Player&, const protocol::FleetBossRewardReqMsg& request, protocol::FleetBossRewardAckMsg&) {
    server.asked.push_back(fmt::format("claim {}: {}", request.boss_lv(), request.dmg()));
}

void HearOnlineTime(sandbox::Player&, const protocol::ClientCalcOnlineTimeNtfMsg&) {
    server.asked.emplace_back("time");
}

struct FleetBossTest : OwnerTest {
    static constexpr int kFleet = 5;

    FleetBossTest() {
        // The server data is global because the handlers are plain functions, so it has to be
        // emptied before each test.
        server = {};
        Handle(AnswerInfo);
        Handle(AnswerRanks);
        Handle(AnswerFinish);
        Handle(AnswerClaim);
        Handle(HearOnlineTime);
        Enter();
        SetRefresh(1000);
        // Difficulty 1 starts at half its hit points, the value at which the boss already has its
        // last form.
        Boss(1, fleet_boss_raw::GetData(1)->boss_hp / 2);
    }

    static FleetService& Fleets() { return Service<FleetService>(); }
    static FleetBossDataManager& Bosses() { return Fleets().FleetBossDataManager(); }
    // Reading also empties the list, so each check sees only the requests since the one before.
    static std::vector<std::string> Asked() { return std::exchange(server.asked, {}); }
    static int64_t Now() { return TimeManager::Instance().ServerSecondUtcTimestamp(); }

    void Join() {
        Server([](sandbox::Player& player) {
            sandbox::Enter(player.world, *sandbox::FindFleet(player.world, kFleet), player.Id(), protocol::FleetPos3);
        });
    }
    static void SetRefresh(int secondsFromNow) {
        server.info.set_next_refresh_time(static_cast<int32_t>(Now() + secondsFromNow));
    }
    // Adds a boss and replaces none. The difficulty must exist in the raw data, whose last ship is
    // used as the form after the change.
    static void Boss(int difficulty, uint64_t hp) {
        auto& boss = *server.info.add_boss_info();
        boss.set_boss_lv(difficulty);
        boss.set_hp(hp);
        boss.set_change_color_boss_id(fleet_boss_raw::GetData(difficulty)->boss_id.back());
    }
    static void Award(int difficulty, uint64_t damage) {
        auto& award = *server.info.add_awards();
        award.set_boss_lv(difficulty);
        award.set_dmg(damage);
    }
};

using BossRequests = std::vector<std::string>;

TEST_F(FleetBossTest, TheBossHasAnotherShipBelowHalfItsHitPoints) {
    Join();
    for (const uint64_t damage : {10, 20}) Award(1, damage);
    // The second query brings the same two awards again, and the list must still hold 2, not 4.
    for (int i = 0; i < 2; ++i) Finish(Fleets().SendQueryFleetBossInfo(true));
    // Difficulty 0 gives the same object as difficulty 1. The reference is kept across later
    // queries, which update the object in place.
    const FleetBossDifficultyData& boss = *Bosses().GetFleetBossDifficultyData(0);
    const std::vector<int>& forms = fleet_boss_raw::GetData(1)->boss_id;
    EXPECT_EQ(&boss, Bosses().GetFleetBossDifficultyData(1));
    EXPECT_FALSE(boss.IsLocked);
    EXPECT_EQ(boss.CurrentBossShipNpcId, forms.back());
    EXPECT_EQ(boss.LastBossRewards.size(), 2u);
    // An unknown difficulty gives a locked entry rather than a null pointer.
    EXPECT_TRUE(Bosses().GetFleetBossDifficultyData(99)->IsLocked);

    // Now 1000 points above half, so the first form must come back.
    server.info.mutable_boss_info(0)->set_hp(fleet_boss_raw::GetData(1)->boss_hp / 2 + 1000);
    Finish(Fleets().SendQueryFleetBossInfo(true));
    EXPECT_EQ(boss.CurrentBossShipNpcId, forms.front());
    EXPECT_TRUE(Fleets().HasReward());

    ServiceManager::Instance().ClearOnLogout();
    EXPECT_FALSE(Fleets().HasReward());
    EXPECT_TRUE(Bosses().GetFleetBossDifficultyData(1)->IsLocked);
    EXPECT_EQ(Bosses().LocalSaveHighestDifficulty(), 0u);
}

TEST_F(FleetBossTest, AChangeOfFleetLocksTheBossAgainAndKeepsAwardsOnce) {
    // Looks the boss up anew at each call and returns a copy, so no check relies on an object from
    // before the change of fleet.
    const auto boss = [] { return *Bosses().GetFleetBossDifficultyData(2); };
    Join();
    Boss(2, 1000);
    Award(2, 10);
    Finish(Fleets().SendQueryFleetBossInfo(true));
    EXPECT_FALSE(boss().IsLocked);

    Server([](sandbox::Player& player) {
        sandbox::Leave(player.world, *sandbox::FindFleet(player.world, kFleet), player.Id());
        sandbox::Enter(player.world, *sandbox::FindFleet(player.world, kFleet + 1), player.Id(), protocol::FleetPos3);
    });
    // The new fleet's answer lacks difficulty 2 but still carries its award. The boss must be
    // locked with full hit points instead of the old 1000, and the award must be there once after
    // three queries.
    server.info.mutable_boss_info()->RemoveLast();
    for (int i = 0; i < 2; ++i) Finish(Fleets().SendQueryFleetBossInfo(true));
    EXPECT_TRUE(boss().IsLocked);
    EXPECT_EQ(boss().CurrentHp, boss().TotalHp());
    EXPECT_EQ(boss().LastBossRewards.size(), 1u);
}

TEST_F(FleetBossTest, CallersShareOneAnswerAndCanAskAgainAfterARefusal) {
    Finish(Fleets().SendQueryFleetBossInfo(true));  // without a fleet
    EXPECT_EQ(Asked(), BossRequests());
    Join();
    server.info.set_ret(protocol::RcErr);
    // The second caller wants fresh data, but a request is already on its way, so both wait for
    // that one.
    const auto first = Fleets().SendQueryFleetBossInfo(false), second = Fleets().SendQueryFleetBossInfo(true);
    Finish(first);
    Finish(second);
    EXPECT_EQ(Asked(), BossRequests{"info"});
    EXPECT_TRUE(Bosses().GetFleetBossDifficultyData(1)->IsLocked);

    // The first attempt is lost, and the query still finishes because the client sends it again.
    sandbox.DropNext("QueryFleetBossInfo");
    server.info.set_ret(protocol::RcOk);
    // No refresh is demanded here. The client asks all the same, since a refusal does not count as
    // an answer worth keeping.
    Finish(Fleets().SendQueryFleetBossInfo(false));
    EXPECT_FALSE(Bosses().GetFleetBossDifficultyData(1)->IsLocked);
    Asked();

    // After 50 seconds the answer is still fresh and no request is needed. Another 11 make 61,
    // which is too old.
    Wait(50);
    EXPECT_TRUE(Fleets().SendQueryFleetBossInfo(false).IsDone());
    Wait(11);
    Finish(Fleets().SendQueryFleetBossInfo(false));
    EXPECT_EQ(Asked(), BossRequests{"info"});

    // While ranks for difficulty 1 are on their way, a request for difficulty 2 is not sent but
    // finishes along with the first.
    const auto ranks = Fleets().SendQueryFleetBossRankInfo(1, false),
               others = Fleets().SendQueryFleetBossRankInfo(2, false);
    Finish(ranks);
    Finish(others);
    EXPECT_EQ(Asked(), BossRequests{"ranks 1"});
    EXPECT_EQ(Bosses().GetFleetBossDifficultyData(1)->DamageRank.front().dmg(), 900u);
    EXPECT_TRUE(Fleets().SendQueryFleetBossRankInfo(1, false).IsDone());
}

TEST_F(FleetBossTest, AFinishedBattleReloadsTheBossAndSavesTheHighestDifficulty) {
    Join();
    Boss(3, 1000);
    Finish(Fleets().SendQueryFleetBossInfo(true));
    // The selected difficulty decides which ranks are reloaded after the battle and which
    // difficulty is saved as the highest.
    Bosses().OnSelectBossDifficulty(*Bosses().GetFleetBossDifficultyData(3));
    Asked();
    // The fraction is cut off, not rounded: 1234.9 is sent as 1234.
    Finish(Fleets().SendChallengeFleetBossFinishReqMsg(1234.9f));
    EXPECT_EQ(Asked(), (BossRequests{"finish 1234", "info", "ranks 3"}));
    EXPECT_EQ(Bosses().LocalSaveHighestDifficulty(), 3u);

    // A lower one changes nothing until there are new bosses.
    Bosses().SaveBattleHighestDifficulty(2);
    EXPECT_EQ(Bosses().LocalSaveHighestDifficulty(), 3u);
    // The refresh was set 1000 seconds ahead, so 1001 seconds bring new bosses, and then a lower
    // difficulty may replace the saved one.
    Wait(1001);
    Bosses().SaveBattleHighestDifficulty(2);
    EXPECT_EQ(Bosses().LocalSaveHighestDifficulty(), 2u);
}

TEST_F(FleetBossTest, EachQuickClaimTakesAnotherAward) {
    Join();
    for (const uint64_t damage : {10, 20}) Award(1, damage);
    Finish(Fleets().SendQueryFleetBossInfo(true));
    Asked();
    // Both claims are made before either is answered. The first reserves the award for 10 damage,
    // the second the one for 20, and a third finds nothing left.
    const auto one = Fleets().TryClaimFleetBossReward(1), two = Fleets().TryClaimFleetBossReward(1);
    ASSERT_TRUE(one && two);
    EXPECT_FALSE(Fleets().TryClaimFleetBossReward(1));
    EXPECT_FALSE(Bosses().GetFleetBossDifficultyData(1)->CanClaimReward());
    Finish(*one);
    Finish(*two);
    EXPECT_EQ(Asked(), (BossRequests{"claim 1: 10", "claim 1: 20"}));
}

TEST_F(FleetBossTest, ReportsOnlineTimeAndRequestsNewBossesWhenDue) {
    Fleets().TryNotifyServerToCheckOnlineTime();
    Join();
    Finish(Fleets().SendQueryFleetBossInfo(true));
    const int64_t login = Fleets().Data().ServerUtcTimeStampOnLastCheck;
    // Waits until 590 seconds after the last check, which is too early for another report.
    Wait(static_cast<double>(login + 590 - Now()));
    Asked();
    Fleets().TryNotifyServerToCheckOnlineTime();
    Settle();
    EXPECT_EQ(Asked(), BossRequests());
    // Together with the 590 this makes 1001 seconds, past the refresh time as well, so both
    // messages are due. The second call in the loop must add nothing.
    Wait(411);
    for (int i = 0; i < 2; ++i) Fleets().TryNotifyServerToCheckOnlineTime();
    Settle();
    EXPECT_EQ(Asked(), (BossRequests{"time", "info"}));
}

}  // namespace
