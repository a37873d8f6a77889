#include "config/nation_war_opentime_raw.h"
#include "protocol/battle/nation_war.pb.h"
#include "protocol/player/system_function.pb.h"
#include "protocol/ship/ship_levels.pb.h"
#include "sandbox/sandbox_test.h"

using namespace protocol;
using namespace std::chrono_literals;

// The privateer has won levels 101 and 102 of nation 1 with one star each; the last ship belongs to nation 2. On
// Wednesday all nations are open, on Thursday the first one, and the third one by an event.
struct NationWarSandboxTest : SandboxTest {
    NationWarSandboxTest() {
        LogIn("privateer");
        nation_war_opentime_raw::ForceInit();
    }

    RetCode Begin(int level, int shipKind) {
        ChallengeNationStartReqMsg request;
        request.set_nation_lv_id(level);
        for (const ShipInfo& ship : Player().Assets().ships().ships())
            if (static_cast<int>(ship.cfg_id()) == shipKind && request.team().empty())
                request.add_team()->set_ship_id(ship.id());
        return Ask<ChallengeNationStartAckMsg>(request).ret();
    }
    ChallengeNationFinishAckMsg End(int level, int stars) {
        ChallengeNationFinishReqMsg request;
        request.set_nation_lv_id(level);
        request.set_win(stars > 0);
        request.set_stars(stars);
        request.set_sec_time(90);
        request.set_round(20);
        return Ask<ChallengeNationFinishAckMsg>(request);
    }
    ChallengeNationFinishAckMsg Fight(int level, int stars) {
        EXPECT_EQ(Begin(level, 103), RcOk);
        return End(level, stars);
    }
    RetCode TakeReward(int id) {
        TakeNationStarAwardReqMsg request;
        request.set_nation_war_star_reward_id(id);
        return Ask<TakeNationStarAwardAckMsg>(request).ret();
    }
    uint32_t Keys(uint32_t nation) {
        for (const auto& record : Player().Assets().nation_assets_info().nation_record_infos())
            if (record.nation_id() == nation) return record.times();
        return 0;
    }
};

TEST_F(NationWarSandboxTest, AStartChecksDayLevelShipsAndKeys) {
    EXPECT_EQ(Begin(999, 103), RcConfig);
    EXPECT_EQ(Begin(104, 103), RcNationInvaildRecLv);
    EXPECT_EQ(Begin(101, 203), RcNationShipNation);
    EXPECT_EQ(Begin(201, 203), RcOk);
    EXPECT_EQ(End(101, 3).ret(), RcBattleType);
    for (int battle = 0; battle < 5; ++battle) EXPECT_EQ(Fight(101, 1).ret(), RcOk);
    EXPECT_EQ(Begin(101, 103), RcNationInvaildTimes);

    sandbox->PassTime(24h);
    EXPECT_EQ(Begin(101, 103), RcOk);
    EXPECT_EQ(Begin(201, 203), RcNationInvaildOpen);
    EXPECT_NE(Begin(301, 103), RcNationInvaildOpen);
}

TEST_F(NationWarSandboxTest, TheNationOfTheFirstShipIsOpenForAWeek) {
    LogIn("fresh");
    SelectRookieShipReqMsg choice;
    choice.set_rookie_ship_idx(21);  // of nation 2
    EXPECT_EQ(Ask<SelectRookieShipAckMsg>(choice).ret(), RcOk);
    Do([](sandbox::Player& player) { player.data.add_sys_id(SysNationWar); });
    sandbox->PassTime(24h);
    EXPECT_EQ(Begin(201, 202), RcOk);
    EXPECT_EQ(Begin(101, 202), RcNationShipNation);
    sandbox->PassTime(7 * 24h);
    EXPECT_EQ(Begin(201, 202), RcNationInvaildOpen);
}

TEST_F(NationWarSandboxTest, OnlyAVictoryCostsKeys) {
    EXPECT_TRUE(Fight(103, 0).battle_drops_show_info().reward().empty());
    EXPECT_EQ(Keys(1), 5u);
    TakeNames();
    const auto victory = Fight(103, 2);
    EXPECT_EQ(victory.last_nation_lv(), 104u);
    EXPECT_FALSE(victory.battle_drops_show_info().reward().empty());
    EXPECT_EQ(Take<NationKeyChangeNtfMsg>().at(0).times(), 4u);
    EXPECT_EQ(End(103, 2).ret(), RcBattleType);
    EXPECT_EQ(Fight(103, 1).statistics_info().star(), 2u);

    const auto kept = RestartAndLogIn().player_assets().nation_assets_info();
    EXPECT_EQ(kept.nation_record_infos_size(), 4);  // one for each nation, even hidden ones
    EXPECT_EQ(kept.total_star(), 4);
    EXPECT_EQ(Keys(1), 3u);

    // A battle that began on the previous day costs no keys of the new day.
    Begin(103, 103);
    sandbox->PassTime(24h);
    EXPECT_EQ(End(103, 2).ret(), RcOk);
    EXPECT_EQ(Keys(1), 5u);
}

TEST_F(NationWarSandboxTest, ARewardForStarsComesOnce) {
    EXPECT_EQ(TakeReward(1), RcNationAwardStar);
    Fight(103, 1);
    const int64_t gold = Count(kGold);
    EXPECT_EQ(TakeReward(1), RcOk);
    EXPECT_EQ(TakeReward(1), RcAlready);
    EXPECT_EQ(Count(kGold) - gold, 24);
    EXPECT_EQ(RestartAndLogIn().player_assets().nation_assets_info().taken_star_award(0), 1);
}
