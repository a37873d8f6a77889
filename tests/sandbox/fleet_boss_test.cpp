// Tests the fleets' bosses on the server.
#include "config/fleet_boss_raw.h"
#include "protocol/battle/boss_and_raid_battle.pb.h"
#include "protocol/chat/chat.pb.h"
#include "protocol/fleet/fleet_boss.pb.h"
#include "sandbox/features/chat.h"
#include "sandbox/features/fleet/fleet.h"
#include "sandbox/sandbox_test.h"

using namespace protocol;

struct FleetBossSandboxTest : SandboxTest {
    static constexpr int kBait = 52;

    QueryFleetBossInfoAckMsg Bosses() { return Ask<QueryFleetBossInfoAckMsg>(QueryFleetBossInfoReqMsg()); }
    ChallengeFleetBossStartAckMsg Start(int difficulty) {
        ChallengeFleetBossStartReqMsg request;
        request.set_boss_lv(difficulty);
        request.add_team()->set_ship_id(Player().Assets().ships().ships(0).id());
        return Ask<ChallengeFleetBossStartAckMsg>(request);
    }
    RetCode Finish(uint64_t damage) {
        ChallengeFleetBossFinishReqMsg request;
        request.set_dmg(damage);
        return Ask<ChallengeFleetBossFinishAckMsg>(request).ret();
    }
    FleetBossRewardAckMsg Claim(const FleetBossAward& award) {
        FleetBossRewardReqMsg request;
        request.set_boss_lv(award.boss_lv());
        request.set_dmg(static_cast<int64_t>(award.dmg()));
        return Ask<FleetBossRewardAckMsg>(request);
    }
    FleetBossRank RankOfMarshal() {
        QueryFleetBossDmgRankReqMsg request;
        request.set_boss_lv(1);
        const auto answer = Ask<QueryFleetBossDmgRankAckMsg>(request);
        const auto found = std::ranges::find(answer.dmg_ranks(), Player().Id(), &FleetBossRank::member_id);
        return found == answer.dmg_ranks().end() ? FleetBossRank() : *found;
    }
};

TEST_F(FleetBossSandboxTest, AnAttackCostsBaitAndEarnsABoxWhenTheNextBossComes) {
    LogIn("marshal");
    const uint64_t before = Bosses().boss_info(0).hp();
    const int64_t bait = Count(kBait);
    EXPECT_EQ(Start(2).ret(), RcPrecondition);
    EXPECT_EQ(Count(kBait), bait);
    EXPECT_EQ(static_cast<uint64_t>(Start(1).boss_hp()), before);
    EXPECT_EQ(Count(kBait), bait - 1);
    EXPECT_EQ(Finish(1000), RcOk);
    EXPECT_EQ(Finish(1000), RcBattleType);
    EXPECT_EQ(Bosses().boss_info(0).hp(), before - 1000);
    EXPECT_EQ(RankOfMarshal().dmg(), 1000u);
    EXPECT_EQ(Bosses().awards_size(), 0);

    RestartAndLogIn();
    EXPECT_EQ(RankOfMarshal().dmg(), 1000u);
    sandbox->PassTime(std::chrono::seconds(Bosses().next_refresh_time() - kFirstDate));
    const auto renewed = Bosses();
    EXPECT_GT(renewed.next_refresh_time(), static_cast<int>(sandbox::NowInSeconds()));
    EXPECT_EQ(RankOfMarshal().dmg(), 0u);
    ASSERT_EQ(renewed.awards_size(), 1);
    const auto box = Claim(renewed.awards(0));
    EXPECT_GT(box.rewards_size() + box.crew_infos_size(), 0);
    EXPECT_EQ(Claim(renewed.awards(0)).ret(), RcNotFound);
    EXPECT_EQ(Bosses().awards_size(), 0);
}

TEST_F(FleetBossSandboxTest, ABeatenBossIsAnnouncedAndOpensTheNextDifficulty) {
    LogIn("marshal");
    Do([](sandbox::Player& player) {
        const int fleet = sandbox::FleetOf(player)->Id();
        player.world.chatSeats[player.Id()] = {player.connection, {sandbox::ChannelOfFleet(fleet)}};
    });
    const uint64_t first = Bosses().boss_info(0).hp();
    sandbox->PassTime(std::chrono::hours(12));
    const uint64_t left = Bosses().boss_info(0).hp();
    EXPECT_LT(left, first);
    for (const int hours : {-10, 10}) {  // the device's clock goes back and forth
        sandbox->PassTime(std::chrono::hours(hours));
        EXPECT_EQ(Bosses().boss_info(0).hp(), left);
    }

    ASSERT_EQ(Start(1).ret(), RcOk);
    EXPECT_EQ(Finish(fleet_boss_raw::GetData(1)->boss_hp), RcOk);
    const auto bosses = Bosses();
    ASSERT_EQ(bosses.boss_info_size(), 2);
    EXPECT_EQ(bosses.boss_info(0).hp(), 0u);
    const auto news = Take<ChatBoardcastNtfMsg>();
    ASSERT_EQ(news.size(), 1u);
    EXPECT_EQ(news[0].boardcast_info().defeat_fleet_boss_lv(), 1);

    // A beaten boss can still be attacked, but is not announced again.
    Give({{kBait, 2}});
    EXPECT_EQ(Start(1).boss_hp(), 0);
    EXPECT_EQ(Finish(1000), RcOk);
    EXPECT_EQ(Take<ChatBoardcastNtfMsg>().size(), 0u);
    EXPECT_EQ(Start(2).ret(), RcOk);
}

TEST_F(FleetBossSandboxTest, ABossReplacedDuringTheBattleStillGivesItsReward) {
    LogIn("marshal");
    ASSERT_EQ(Start(1).ret(), RcOk);
    sandbox->PassTime(std::chrono::seconds(Bosses().next_refresh_time() - kFirstDate));
    const uint64_t next = Bosses().boss_info(0).hp();
    EXPECT_EQ(Finish(1000), RcOk);
    EXPECT_EQ(Bosses().boss_info(0).hp(), next);
    ASSERT_EQ(Bosses().awards_size(), 1);
    EXPECT_EQ(Claim(Bosses().awards(0)).ret(), RcOk);
}

TEST_F(FleetBossSandboxTest, BoxesSurviveAChangeOfFleet) {
    LogIn("ensign");
    ASSERT_EQ(Start(1).ret(), RcOk);
    EXPECT_EQ(Finish(1000), RcOk);
    const int end = Bosses().next_refresh_time();
    Do([](sandbox::Player& player) {
        sandbox::Enter(player.world, *sandbox::FindFleet(player.world, 5), player.Id(), FleetPos3);
    });
    EXPECT_EQ(Bosses().awards_size(), 0);
    sandbox->PassTime(std::chrono::seconds(end - kFirstDate));
    EXPECT_EQ(Bosses().awards_size(), 1);
}

TEST_F(FleetBossSandboxTest, APlayerWhoLeftTheFleetHasNoBoss) {
    LogIn("hermit");
    ASSERT_EQ(Start(1).ret(), RcOk);
    Do([](sandbox::Player& player) { sandbox::Leave(player.world, *sandbox::FleetOf(player), player.Id()); });
    EXPECT_EQ(Finish(1000), RcOk);
    EXPECT_EQ(Bosses().ret(), RcFleetMemberNotFound);
    EXPECT_EQ(Start(1).ret(), RcFleetMemberNotFound);
}
