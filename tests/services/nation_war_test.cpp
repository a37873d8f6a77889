#include "protocol/battle/nation_war.pb.h"
#include "services/nation_war/nation_war_service.h"

#include "config/nation_war_level_raw.h"
#include "config/nation_war_opentime_raw.h"
#include "config/nation_war_star_reward_raw.h"
#include "config/system_config.h"
#include "services/owner_test.h"

using namespace std::chrono_literals;

// The nation has 5 energy. Level 101 costs 1, level 104 costs 2.
struct NationWarTest : OwnerTest {
    NationWarTest() {
        protocol::PlayerNationAssetsInfo info;
        info.set_total_star(2);
        info.add_taken_star_award(2);
        auto& nation = *info.add_nation_record_infos();
        nation.set_nation_id(1);
        nation.set_last_nation_lv_id(102);
        nation.set_times(1);
        info.add_nation_record_infos()->set_nation_id(987);
        *info.add_nation_statistics_infos() = Played(101, 2);
        *info.add_nation_statistics_infos() = Played(98'765, 3);
        war.InitOnLogin(info);
    }

    static protocol::NationStatisticsInfo Played(int level, int stars) {
        protocol::NationStatisticsInfo statistics;
        statistics.set_nation_lv_id(level);
        statistics.set_star(stars);
        statistics.set_is_win(stars > 0);
        return statistics;
    }

    void Finish(int level, int stars) {
        protocol::ChallengeNationFinishAckMsg answer;
        answer.set_last_nation_lv(level + 1);
        *answer.mutable_statistics_info() = Played(level, stars);
        if (stars > 0) answer.mutable_battle_drops_show_info()->add_reward();
        war.OnNationWarFinished(answer);
    }

    bool IsUnlocked(int level) { return Nation().GetLevelDataById(level)->IsUnlocked(); }
    NationWarData& Nation() { return *war.GetNationWarData(1); }

    NationWarServiceData war;
};

TEST_F(NationWarTest, TheFirstLevelThatIsNotWonIsOpen) {
    EXPECT_TRUE(IsUnlocked(101) && IsUnlocked(102));
    EXPECT_FALSE(IsUnlocked(103));
    Finish(102, 0);  // the state from the server is kept
    EXPECT_TRUE(IsUnlocked(103));
    EXPECT_FALSE(Nation().GetLevelDataById(102)->IsPassed());
    EXPECT_EQ(war.GetNationWarDataByLevelId(98'765), nullptr);
    EXPECT_EQ(Nation().GetLevelDataByIndex(8), nullptr);
}

TEST_F(NationWarTest, VictoriesCostEnergyButNeverMoreThanThereIs) {
    const NationWarLevelData& boss = *Nation().GetLevelDataById(104);
    EXPECT_FALSE(Nation().IsCostItemEnough(&boss));
    EXPECT_EQ(Nation().GetLackingEnergyStr(&boss), "Missing: 1 Letters of marque.");
    Finish(101, 0);
    EXPECT_EQ(Nation().LeftEnergy(), 1);
    Finish(104, 1);
    EXPECT_EQ(Nation().LeftEnergy(), 0);

    const NationWarData& unknown = *war.GetNationWarData(2);  // the server has sent no record of it
    EXPECT_EQ(unknown.LeftEnergy(), 5);
    EXPECT_FALSE(unknown.IsCostItemEnough(unknown.GetLevelDataByIndex(0)));
}

TEST_F(NationWarTest, OnANewDayAllEnergyIsBackThoughTheServerTellsOfOneNation) {
    auto& other = war.GetNationWarData(3)->RecordInfo.emplace();
    protocol::NationKeyChangeNtfMsg notice;
    notice.set_nation_id(1);
    notice.set_times(4);
    war.OnEnergyChanged(notice);
    EXPECT_EQ(other.times(), 0u);
    sandbox.PassTime(24h);
    war.OnEnergyChanged(notice);
    EXPECT_EQ(other.times(), 5u);
    war.TryResetNationWarEnergies();
    EXPECT_EQ(Nation().LeftEnergy(), 4);
}

TEST_F(NationWarTest, TheNationOfTheFirstShipIsOpenForAWeek) {
    nation_war_opentime_raw::ForceInit();
    sandbox.PassTime(24h);  // to a Thursday, which is the day of nation 1
    int64_t left = 0;
    EXPECT_FALSE(war.CheckIsOpened(2, left));
    war.OnSelectBeginnerShip(2);
    EXPECT_TRUE(war.CheckIsOpened(2, left));
    EXPECT_EQ(left, SystemConfig::NationWarRookieDuration);
    EXPECT_FALSE(war.CheckIsOpened(3, left));
    sandbox.PassTime(7 * 24h);
    EXPECT_FALSE(war.CheckIsOpened(2, left));
}

TEST_F(NationWarTest, OnlyNewStarsCountAndOpenRewards) {
    const auto* three = nation_war_star_reward_raw::GetData(1);
    const auto* taken = nation_war_star_reward_raw::GetData(2);
    Finish(101, 2);
    EXPECT_EQ(war.CurrentTotalStar(), 2);
    EXPECT_FALSE(three->CanClaim);
    Finish(101, 3);
    EXPECT_EQ(war.CurrentTotalStar(), 3);
    EXPECT_TRUE(three->CanClaim);
    EXPECT_TRUE(taken->IsClaimed && !taken->CanClaim);

    war.Clear();
    EXPECT_FALSE(three->CanClaim || taken->IsClaimed);
}

TEST_F(NationWarTest, ALogoutClearsTheProgress) {
    Enter("privateer");
    auto& service = Service<NationWarService>();
    EXPECT_EQ(service.NationWarServiceData().CurrentTotalStar(), 2);
    service.ClearOnLogout();
    service.InitOnLogin({});
    EXPECT_EQ(service.GetNationWarData(1), nullptr);
    EXPECT_EQ(service.NationWarServiceData().CurrentTotalStar(), 0);
    EXPECT_EQ(OwnerTest::Finish(service.SendNationWarBattleReplay(nullptr, false))->ret(), protocol::RcNotFound);
}
