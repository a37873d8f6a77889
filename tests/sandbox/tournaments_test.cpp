#include "sandbox/features/tournaments/tournaments.h"

#include "config/ship_info_raw.h"
#include "protocol/activity/tournament_awards.pb.h"
#include "protocol/battle/battle_statistics.pb.h"
#include "protocol/mail/mail.pb.h"
#include "sandbox/books/activities.h"
#include "sandbox/books/deeds.h"
#include "sandbox/features/battle.h"
#include "sandbox/features/hangar/deeds.h"
#include "sandbox/features/profile/deeds.h"
#include "sandbox/sandbox_test.h"

using namespace protocol;
using namespace std::chrono_literals;

// The raiders' cup began two days ago. The admiral's group closes on the fifth day, and the whole cup a day later.
struct TournamentSandboxTest : SandboxTest {
    static constexpr int kCup = 20001, kFirstPoints = 1251, kWinnerOfGroup = 1201, kWinnerOfAll = 1001;

    TournamentSandboxTest() { LogIn("admiral"); }

    LoadTourInfoAckMsg Load(int id = kCup) {
        LoadTourInfoReqMsg request;
        request.set_tour_id(id);
        return Ask<LoadTourInfoAckMsg>(request);
    }
    void WinRaids(int count) {
        Do([&](sandbox::Player& player) {
            for (int i = 0; i < count; ++i)
                sandbox::Did(player, sandbox::FinishedBattle{BattleModePvpRaid, 0, true, 0});
        });
    }
    void BeatEverybody() {
        Do([](sandbox::Player& player) {
            const auto cup = sandbox::FindTournament(sandbox::ActivityOrRefuse(player, kCup).activity_head());
            sandbox::StandingIn(player, *cup).score = 4000;
        });
    }
    int PlaceInGroup() { return sandbox::PlaceOf(Player(), Load().group_rank()); }
    RetCode ClaimPoints(std::vector<int> ids) {
        TourTakePointAwardReqMsg request;
        request.set_tour_id(kCup);
        request.mutable_point_award_cfg_id()->Add(ids.begin(), ids.end());
        return Ask<TourTakePointAwardAckMsg>(request).ret();
    }
    RetCode ClaimGroup(int reward) {
        TourTakenGroupRankAwardReqMsg request;
        request.set_tour_id(kCup);
        request.set_rank_reward_cfg_id(reward);
        return Ask<TourTakenGroupRankAwardAckMsg>(request).ret();
    }
    RetCode ClaimGlobal(int reward) {
        TourTakenTopRankAwardReqMsg request;
        request.set_tour_id(kCup);
        request.set_rank_reward_cfg_id(reward);
        return Ask<TourTakenTopRankAwardAckMsg>(request).ret();
    }
};

TEST_F(TournamentSandboxTest, RivalsOvertakeAnIdlePlayer) {
    EXPECT_EQ(PlaceInGroup(), 0);
    WinRaids(25);
    const int place = PlaceInGroup();
    EXPECT_GT(place, 0);
    sandbox->PassTime(36h);
    EXPECT_GT(PlaceInGroup(), place);
    const LoadTourInfoAckMsg later = Load();
    for (int i = 1; i < later.group_rank().rank_size(); ++i)
        EXPECT_LE(later.group_rank().rank(i).score(), later.group_rank().rank(i - 1).score());
    sandbox->PassTime(24h);  // the admiral's group has closed
    WinRaids(1);
    EXPECT_EQ(Load().score(), later.score());
}

TEST_F(TournamentSandboxTest, EachRewardIsGivenOnceWhenItIsReachedAndInTime) {
    EXPECT_EQ(ClaimPoints({kFirstPoints}), RcTourPoints);
    BeatEverybody();
    EXPECT_EQ(PlaceInGroup(), 1);
    const int64_t silver = Count(kSilver), gold = Count(kGold);
    EXPECT_NE(ClaimPoints({kFirstPoints, kFirstPoints}), RcOk);
    EXPECT_EQ(ClaimPoints({kFirstPoints}), RcOk);
    EXPECT_EQ(Count(kSilver), silver + 8000);
    EXPECT_NE(ClaimGroup(kWinnerOfGroup), RcOk);

    sandbox->PassTime(48h);
    EXPECT_NE(ClaimGroup(kWinnerOfGroup + 1), RcOk);
    EXPECT_EQ(ClaimGroup(kWinnerOfGroup), RcOk);
    EXPECT_NE(ClaimGlobal(kWinnerOfAll), RcOk);
    sandbox->PassTime(24h);
    EXPECT_EQ(ClaimGlobal(kWinnerOfAll), RcOk);
    EXPECT_EQ(Count(kGold), gold + 200 + 300);

    RestartAndLogIn();
    EXPECT_EQ(ClaimPoints({kFirstPoints}), RcAlready);
    EXPECT_NE(ClaimGroup(kWinnerOfGroup), RcOk);
    EXPECT_NE(ClaimGlobal(kWinnerOfAll), RcOk);
    EXPECT_EQ(Count(kGold), gold + 200 + 300);
}

TEST_F(TournamentSandboxTest, UnclaimedRewardsComeByMail) {
    BeatEverybody();
    EXPECT_EQ(ClaimPoints({kFirstPoints}), RcOk);
    sandbox->PassTime(24h * 6);
    Take<NewMailNtfMsg>();
    Poll();
    LoadMailsReqMsg request;
    request.set_sender_type(3);
    request.set_page(1);
    const auto mails = Ask<LoadMailsAckMsg>(request).mail();
    ASSERT_FALSE(mails.empty());
    int64_t gold = 0;
    for (const auto& item : mails[0].mail_brief().attachments().mail_items())
        if (item.cfg_id() == kGold) gold += item.count();
    EXPECT_EQ(gold, 100 + 200 + 300);  // for points, in the group, and in the whole cup
    EXPECT_NE(Load().ret(), RcOk);
}

// They take place one after the other during the month, so time passes between them.
TEST_F(TournamentSandboxTest, EachTournamentScoresItsOwnActions) {
    using Does = std::function<void(sandbox::Player&)>;
    const auto ship = [](int rarity) {
        ShipInfo ship;
        ship.set_cfg_id(ship_info_raw::GetFirstDataIf([&](const auto& row) { return row.rarity == rarity; })->id);
        return ship;
    };
    const auto win = [](BattleModeType mode, int level, uint32_t turns = 1) -> Does {
        return [=](sandbox::Player& player) {
            BattleStatisticsNtfMsg statistics;
            statistics.set_battle_round(turns);
            sandbox::Did(player, sandbox::ReportedBattle{mode, statistics});
            sandbox::Did(player, sandbox::FinishedBattle{mode, level, true, 3});
        };
    };
    struct Case {
        int day, cup, points;
        Does deed;
    };
    const std::vector<Case> cases = {
        {7, 20002, 10,
         [&](auto& player) {
             sandbox::Did(player, sandbox::RaisedShipLevel{ship(3), 5});
         }},
        {7, 20002, 60, [&](auto& player) { sandbox::Did(player, sandbox::RaisedShipRank{ship(4)}); }},
        {7, 20002, 120, [&](auto& player) { sandbox::Did(player, sandbox::AscendedShip{ship(5)}); }},
        {7, 20002, 0, win(BattleModePvpRaid, 0)},
        {7, 20004, 30, win(BattleModeSpecialAction, 103)},
        {7, 20004, 0, win(BattleModeSpecialAction, 203)},  // another action
        {14, 20006, 45, win(BattleModeSpecialAction, 401, 9)},
        {14, 20006, 30, win(BattleModeSpecialAction, 401, 10)},
        {21, 20005, 30, win(BattleModeSpecialAction, 2003)},
        {21, 20005, 0, win(BattleModeSpecialAction, 2103)},
        {21, 20003, 200, [&](auto& player) { sandbox::Did(player, sandbox::GotShip{ship(5)}); }},
    };
    int day = 2;
    for (const auto& [on, cup, points, deed] : cases) {
        sandbox->PassTime(24h * (on - std::exchange(day, on)));
        const int before = Load(cup).score();
        Do(deed);
        EXPECT_EQ(Load(cup).score() - before, points) << cup;
    }
}

// A level, the last one of a chapter, and a raid.
TEST_F(TournamentSandboxTest, RookiesScoreAmongThemselves) {
    LogIn("dunya");
    Do([](sandbox::Player& player) {
        sandbox::Did(player, sandbox::FinishedBattle{BattleModeCampaign, 1101, true, 3});
        sandbox::Did(player, sandbox::FinishedBattle{BattleModeCampaign, 1108, true, 3});
        sandbox::Did(player, sandbox::FinishedBattle{BattleModePvpRaid, 0, true, 0});
    });
    EXPECT_EQ(Load(21001).score(), 10 + 50 + 20);
    EXPECT_EQ(Load(kCup).score(), 0);
}

TEST_F(TournamentSandboxTest, RewardMailWithoutAScoreNamesNoRank) {
    LogIn("dunya");
    Do([](sandbox::Player& player) { sandbox::Did(player, sandbox::ChangedName()); });
    sandbox->PassTime(24h * 8);
    Poll();
    const auto letters = Take<NewMailNtfMsg>();
    const auto letter = std::ranges::find(letters, "The rewards that you had not fetched yet are enclosed.",
                                          [](const auto& notice) { return notice.mail().mail_content(); });
    ASSERT_NE(letter, letters.end());
    EXPECT_TRUE(letter->mail().mail_brief().mail_title().starts_with("Ended: "));
    EXPECT_GT(letter->mail().mail_brief().attachments().mail_items_size(), 0);
}
