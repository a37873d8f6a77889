#include "protocol/raid/raid.pb.h"

#include "protocol/battle/boss_and_raid_battle.pb.h"
#include "protocol/mail/mail.pb.h"
#include "protocol/raid/raid_season.pb.h"
#include "rules/raid_rules.h"
#include "sandbox/features/raid/raid.h"
#include "sandbox/sandbox_test.h"
#include "services/profile/player_card_info_data.h"

using namespace protocol;

// The raider has 95 cups, a rank that gives 6 bronze medals for a victory, and no defence.
struct RaidSandboxTest : SandboxTest {
    static constexpr int kOrders = 51, kBronze = 10;

    RaidSandboxTest() { LogIn("raider"); }

    RetCode Defend(const std::vector<std::pair<int, int>>& team) {
        UpdatePvpDefenceTeamReqMsg request;
        for (const auto& [slot, ship] : team) {
            request.add_defence()->set_idx(slot);
            request.mutable_defence()->rbegin()->set_ship(ship);
        }
        return static_cast<RetCode>(Ask<UpdatePvpDefenceTeamAckMsg>(request).ret());
    }
    RetCode FindOthers(bool pays) {
        FindPvpOpponentReqMsg request;
        request.set_consume(pays);
        return static_cast<RetCode>(Ask<FindPvpOpponentAckMsg>(request).ret());
    }
    ChallengePvpStartAckMsg Begin(uint64_t opponent) {
        ChallengePvpStartReqMsg request;
        request.set_opponent(opponent);
        request.add_team()->set_ship_id(1);
        return Ask<ChallengePvpStartAckMsg>(request);
    }
    RetCode End(uint64_t opponent, bool wins) {
        ChallengePvpFinishReqMsg request;
        request.set_opponent(opponent);
        request.set_win(wins);
        return static_cast<RetCode>(Ask<ChallengePvpFinishAckMsg>(request).ret());
    }
    PvpSaveDataInfo Standing() { return Ask<LoadPvpInfoAckMsg>(LoadPvpInfoReqMsg()).pvp_info(); }
};

TEST_F(RaidSandboxTest, AWinIsWorthMoreAgainstTheStronger) {
    for (const auto& [lead, cups] :
         {std::pair{0, 10}, {1, 9}, {100, 7}, {-100, 13}, {-400, 20}, {-4000, 20}, {4000, 0}})
        EXPECT_EQ(CupsForWin(5000 + lead, 5000), cups) << lead;
}

// The sandbox calculates the power in rankings, the client that on the card and in the list of opponents.
TEST_F(RaidSandboxTest, RobotsHaveTheSamePowerInRankingsAndOnTheirCard) {
    for (const uint64_t id : {1001, 4020, 8100}) {
        const PlayerCardInfo card = sandbox::CardOfRobot(id).value();
        EXPECT_GT(card.brief().role_info().powers(PvpTeamPower), 0u);
        EXPECT_EQ(card.brief().role_info().powers(PvpTeamPower), PlayerCardInfoData(card).DefenceTeamData.TeamPower);
    }
}

TEST_F(RaidSandboxTest, ADefenceTeamNeedsAtLeastOneOwnShip) {
    EXPECT_NE(Defend({{0, 0}}), RcOk);
    EXPECT_NE(Defend({{0, 1}, {1, 1}}), RcOk);
    EXPECT_NE(Defend({{5, 1}}), RcOk);
    EXPECT_NE(Defend({{0, 999}}), RcOk);
    EXPECT_EQ(Defend({{0, 0}, {3, 2}}), RcOk);
    RestartAndLogIn();
    const PvpDefenceTeam team = sandbox::DefenceOf(Player());
    ASSERT_EQ(team.defence_size(), 1);
    EXPECT_EQ(team.defence(0).idx(), 3u);
}

TEST_F(RaidSandboxTest, ARaidNeedsADefenceTeamAndAnUnbeatenOpponent) {
    ASSERT_EQ(FindOthers(false), RcOk);
    const auto offers = Standing().opponent().ops();
    ASSERT_EQ(offers.size(), 5);
    const uint64_t first = offers[0].pid(), second = offers[1].pid();
    EXPECT_NE(Begin(first).ret(), RcOk);
    Defend({{0, 1}});
    EXPECT_EQ(Begin(20018).ret(), RcPvpOpponentNotMatch);

    const int64_t orders = Count(kOrders), medals = Count(kBronze);
    const int won = Begin(first).win_score();
    EXPECT_EQ(won, CupsForWin(95, offers[0].cup()));
    EXPECT_EQ(End(second, true), RcPvpOpponentNotMatch);
    EXPECT_EQ(End(first, true), RcOk);
    EXPECT_NE(End(first, true), RcOk);
    EXPECT_EQ(Begin(first).ret(), RcPvpOpponentNotMatch);

    const int lost = Begin(second).lost_score();
    EXPECT_EQ(End(second, false), RcOk);
    EXPECT_EQ(Standing().cup(), 95 + won - lost);
    EXPECT_EQ(Count(kOrders), orders - 2);
    EXPECT_EQ(Count(kBronze), medals + 6);
}

// The answer to the start may have been lost. But after the player has seen the battle, closing the game counts as a
// defeat.
TEST_F(RaidSandboxTest, AnInterruptedRaidIsLostOnceTheBattleWasSeen) {
    FindOthers(false);
    Defend({{0, 1}});
    const uint64_t opponent = Standing().opponent().ops(0).pid();
    const int64_t orders = Count(kOrders);
    Begin(opponent);
    RestartAndLogIn();
    EXPECT_EQ(Standing().cup(), 95);
    const int lost = Begin(opponent).lost_score();
    SeeBattle();
    RestartAndLogIn();
    EXPECT_EQ(Standing().cup(), 95 - lost);
    EXPECT_EQ(Count(kOrders), orders - 2);
}

TEST_F(RaidSandboxTest, NewOpponentsAreFreeEveryFiveMinutesOrCostSilver) {
    ASSERT_EQ(FindOthers(false), RcOk);
    EXPECT_EQ(FindOthers(false), RcFreeRefreshTime);
    Give({{kSilver, 500}});
    const int64_t silver = Count(kSilver);
    EXPECT_EQ(FindOthers(true), RcOk);
    EXPECT_EQ(Count(kSilver), silver - 500);
    sandbox->PassTime(std::chrono::minutes(5));
    EXPECT_EQ(FindOthers(false), RcOk);
}

TEST_F(RaidSandboxTest, ASeasonsEndGivesOneRewardAndLowersTheCups) {
    const auto best = Ask<PvpListRankAckMsg>(PvpListRankReqMsg());
    EXPECT_NE(Ask<TakePvpSeasonAwardAckMsg>(TakePvpSeasonAwardReqMsg()).ret(), RcOk);
    Defend({{0, 1}});
    sandbox->PassTime(std::chrono::days(5));
    RestartAndLogIn();
    const PvpSaveDataInfo standing = Standing();
    ASSERT_EQ(standing.pvp_records().records_size(), 1);  // on the first day of the new season
    EXPECT_EQ(standing.cup(), 72 + standing.pvp_records().records(0).cup_change());
    EXPECT_NE(Ask<PvpListRankAckMsg>(PvpListRankReqMsg()).ranks(0).id(), best.ranks(0).id());
    const auto box = Ask<TakePvpSeasonAwardAckMsg>(TakePvpSeasonAwardReqMsg());
    EXPECT_EQ(box.score(), 95);
    EXPECT_GT(box.items_size(), 0);
    EXPECT_NE(Ask<TakePvpSeasonAwardAckMsg>(TakePvpSeasonAwardReqMsg()).ret(), RcOk);
}

TEST_F(RaidSandboxTest, TheLesserOfTwoUnopenedBoxesIsMailed) {
    const auto mailedBoxes = [&] {  // each box has 20 gold at this rank
        Poll();
        return std::ranges::count_if(Take<NewMailNtfMsg>(), [](const NewMailNtfMsg& notice) {
            const auto& items = notice.mail().mail_brief().attachments().mail_items();
            return !items.empty() && items[0].cfg_id() == kGold && items[0].count() == 20;
        });
    };
    sandbox->PassTime(std::chrono::days(5));
    EXPECT_EQ(mailedBoxes(), 0);
    sandbox->PassTime(std::chrono::days(14));
    EXPECT_EQ(mailedBoxes(), 1);
    EXPECT_EQ(Ask<TakePvpSeasonAwardAckMsg>(TakePvpSeasonAwardReqMsg()).score(), 95);
}

// A device's clock may be some days ahead when a season ends, and a device without a battery starts in 1970 and gets
// the date later. The tower's rotation must not end twice either.
TEST_F(RaidSandboxTest, AWrongDateEndsTheRaidSeasonAndTheTowerRotationOnlyOnce) {
    LogIn("warden");
    sandbox->PassTime(std::chrono::days(5));
    Do([](sandbox::Player& player) {
        player.Assets().mutable_doom_tower_info()->mutable_tower_info()->set_last_battle_time(1);
    });
    const auto climb = [&] { return Player().Assets().doom_tower_info().SerializeAsString(); };
    const std::string before = climb();
    for (const int days : {-2, 2, -15'000, 15'000}) {
        sandbox->PassTime(std::chrono::days(days));
        LogIn("raider");
        EXPECT_EQ(Standing().cup(), 72) << days;
        LogIn("warden");
        EXPECT_EQ(climb(), before) << days;
    }
    sandbox->PassTime(std::chrono::days(14));
    EXPECT_NE(climb(), before);
    LogIn("raider");
    EXPECT_EQ(Standing().cup(), 54);
}

TEST_F(RaidSandboxTest, AStrongDefenceIsOftenRaidedButSeldomBeaten) {
    LogIn("admiral");
    Do([](sandbox::Player& player) { sandbox::SetCups(player, 60); });
    for (int day = 0; day < 12; ++day) sandbox->PassTime(std::chrono::days(1));
    const auto records = Standing().pvp_records().records();
    ASSERT_GE(records.size(), 12);
    std::set<uint64_t> visitors;
    for (const auto& record : records) visitors.insert(record.op_id());
    EXPECT_GE(visitors.size(), 8u);
    EXPECT_GE(std::ranges::count_if(records, &Pvp_Record::win), 10);

    sandbox->PassTime(std::chrono::days(6));  // an absent player is only raided once
    EXPECT_EQ(Standing().pvp_records().records_size(), records.size() + 1);
}
