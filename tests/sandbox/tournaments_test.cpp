#include "sandbox/features/tournaments/tournaments.h"

#include "protocol/activity/tournament_awards.pb.h"
#include "protocol/mail/mail.pb.h"
#include "sandbox/features/battle.h"
#include "sandbox/sandbox_test.h"

using namespace protocol;
using namespace std::chrono_literals;

// The raiders' cup has begun two days ago. The admiral's group closes on its fifth day, all of it a day later.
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

TEST_F(TournamentSandboxTest, RivalsScoreAsTimePassesAndOvertakeWhoRests) {
    EXPECT_EQ(PlaceInGroup(), 0);
    WinRaids(25);
    const int place = PlaceInGroup();
    EXPECT_GT(place, 0);
    sandbox->PassTime(36h);
    EXPECT_GT(PlaceInGroup(), place);
    const LoadTourInfoAckMsg later = Load();
    for (int i = 1; i < later.group_rank().rank_size(); ++i)
        EXPECT_LE(later.group_rank().rank(i).score(), later.group_rank().rank(i - 1).score());
    sandbox->PassTime(24h);  // his group has closed
    WinRaids(1);
    EXPECT_EQ(Load().score(), later.score());
}

TEST_F(TournamentSandboxTest, EachRewardIsGivenOnceWhenItIsReachedAndInTime) {
    EXPECT_EQ(ClaimPoints({kFirstPoints}), RcTourPoints);
    WinRaids(200);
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

TEST_F(TournamentSandboxTest, WhatNobodyHasClaimedComesByMail) {
    WinRaids(200);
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
    EXPECT_EQ(gold, 100 + 200 + 300);  // for points, in his group, and over all
    EXPECT_NE(Load().ret(), RcOk);
}
