#include "config/system_config.h"
#include "protocol/fleet/fleet_activity.pb.h"
#include "protocol/fleet/fleet_applications.pb.h"
#include "protocol/fleet/fleet_invitations.pb.h"
#include "protocol/fleet/fleet_joining.pb.h"
#include "protocol/fleet/fleet_members.pb.h"
#include "protocol/fleet/fleet_queries.pb.h"
#include "protocol/fleet/fleet_settings.pb.h"
#include "protocol/mail/mail.pb.h"
#include "sandbox/features/battle.h"
#include "sandbox/features/gacha/deeds.h"
#include "sandbox/sandbox_test.h"

using namespace protocol;

struct FleetSandboxTest : SandboxTest {
    static constexpr int kHarbourLights = 1, kLoneLantern = 2, kFreshBreeze = 5, kFullFleet = 18;
    static constexpr uint64_t kMarshal = 20180, kMirren = 20014, kKestrel = 20015, kTeodor = 20013, kYsolde = 20012;

    template <class Answer, class Request>
    RetCode Try(const Request& request) {
        return static_cast<RetCode>(Ask<Answer>(request).ret());
    }
    RetCode Join(int fleet) {
        JoinFleetReqMsg request;
        request.set_fleet_id(fleet);
        return Try<JoinFleetAckMsg>(request);
    }
    RetCode Answer(uint64_t applicant, bool accepts) {
        HandleFleetApplyInfoReqMsg request;
        request.set_player_id(applicant);
        request.set_vote(accepts);
        return Try<HandleFleetApplyInfoAckMsg>(request);
    }
    RetCode Promote(uint64_t member, FleetPositionInfo position) {
        HandleFleetPosReqMsg request;
        request.set_member_id(member);
        request.set_new_pos(position);
        return Try<HandleFleetPosAckMsg>(request);
    }
    RetCode Remove(uint64_t member) {
        KickFleetMemberReqMsg request;
        request.set_member_id(member);
        return Try<KickFleetMemberAckMsg>(request);
    }
    RetCode Found(const std::string& name, const std::string& tag) {
        CreateFleetReqMsg request;
        request.mutable_fleet_info()->set_name(name);
        request.mutable_fleet_info()->set_tag(tag);
        return Try<CreateFleetAckMsg>(request);
    }
    LoadPlayerFleetInfoAckMsg Own() { return Ask<LoadPlayerFleetInfoAckMsg>(LoadPlayerFleetInfoReqMsg()); }
    LoadFleetMemberAckMsg Members(int fleet) {
        LoadFleetMemberReqMsg request;
        request.set_fleet_id(fleet);
        return Ask<LoadFleetMemberAckMsg>(request);
    }
    FleetMemberActivity ActivityOfMarshal() {
        const auto answer = Members(kHarbourLights);
        const auto& all = answer.members_activity().member_activity();
        return *std::ranges::find(all, kMarshal, &FleetMemberActivity::player_id);
    }
};

TEST_F(FleetSandboxTest, RecommendsFleetsOfTheWantedLanguageFirst) {
    LogIn("admiral");
    RecommendFleetInfoReqMsg request;
    request.set_lang(1);
    std::set<int> ids;
    for (int page = 0; page < 3; ++page) {
        request.set_page(page);
        const auto answer = Ask<RecommendFleetInfoAckMsg>(request);
        EXPECT_GT(answer.fleet_info_size(), 0);
        for (const FleetInfo& fleet : answer.fleet_info()) ids.insert(fleet.id());
        if (page == 0) EXPECT_EQ(answer.fleet_info(0).setting().lang(), 1);
        if (page == 2) EXPECT_EQ(static_cast<int>(ids.size()), answer.total_size());
    }
}

TEST_F(FleetSandboxTest, JoiningNeedsAnApplicationUnlessTheFleetIsOpen) {
    LogIn("admiral");
    EXPECT_EQ(Join(kFullFleet), RcFleetFull);
    EXPECT_EQ(Join(kHarbourLights), RcFleetApplyOk);
    EXPECT_EQ(Join(kHarbourLights), RcFleetApplyAlready);
    EXPECT_EQ(Own().records().records_size(), 1);
    EXPECT_TRUE(Take<JoinFleetNtfMsg>().empty());

    EXPECT_EQ(Join(kFreshBreeze), RcOk);
    EXPECT_EQ(Take<JoinFleetNtfMsg>().size(), 1u);
    EXPECT_EQ(Join(kFreshBreeze), RcFleetJoinAlready);
    EXPECT_EQ(Own().fleet().fleet_id(), kFreshBreeze);
    EXPECT_EQ(Own().records().records_size(), 0);
    EXPECT_EQ(RestartAndLogIn().base_info().fleet_id(), kFreshBreeze);
}

TEST_F(FleetSandboxTest, FoundingAFleetCostsGoldAndNeedsAnUnusedName) {
    LogIn("admiral");
    const int64_t gold = Count(kGold);
    EXPECT_EQ(Found("harbour lights", "NEW"), RcFleetNameAlready);
    EXPECT_EQ(Found("No_way", "NEW"), RcFleetName);
    EXPECT_EQ(Count(kGold), gold);
    EXPECT_EQ(Found("Sea Otters", "OTR"), RcOk);
    EXPECT_EQ(Found("Sea Otters II", "OTR"), RcCreateFleetRepeated);
    EXPECT_EQ(Count(kGold), gold - 200);
    EXPECT_EQ(Own().fleet().pos(), FleetPos1);
}

TEST_F(FleetSandboxTest, TheLeaderManagesMembersAndHasAtMostTwoDeputies) {
    LogIn("marshal");
    EXPECT_EQ(Answer(kTeodor, true), RcOk);
    EXPECT_EQ(Answer(kTeodor, true), RcFleetApplyNotFound);
    EXPECT_EQ(Answer(kYsolde, false), RcOk);
    EXPECT_EQ(Promote(kTeodor, FleetPos2), RcOk);  // the second deputy
    EXPECT_EQ(Promote(kMirren, FleetPos2), RcFleetPosInvaild);
    EXPECT_EQ(Promote(kMirren, FleetPos1), RcFleetPosInvaild);
    EXPECT_EQ(Remove(kMirren), RcOk);
    EXPECT_EQ(Remove(kMirren), RcFleetMemberNotFound);
    EXPECT_EQ(Try<PlayerLeaveFleetAckMsg>(PlayerLeaveFleetReqMsg()), RcFleetLeader);

    FleetChangeLeaderReqMsg handOver;
    handOver.set_member_id(kKestrel);
    EXPECT_EQ(Try<FleetChangeLeaderAckMsg>(handOver), RcOk);
    EXPECT_EQ(Own().fleet().pos(), FleetPos3);
    EXPECT_EQ(Remove(kTeodor), RcFleetAuthority);
    EXPECT_EQ(Try<PlayerLeaveFleetAckMsg>(PlayerLeaveFleetReqMsg()), RcOk);
    EXPECT_EQ(Take<PlayerLeaveFleetNtfMsg>().size(), 1u);
}

TEST_F(FleetSandboxTest, ChecksInOncePerDayForAStarAndTheReward) {
    LogIn("marshal");
    const FleetActivityStarsRewardReqMsg claim;
    EXPECT_EQ(ActivityOfMarshal().stars(), 0u);
    EXPECT_NE(Try<FleetActivityStarsRewardAckMsg>(claim), RcOk);
    EXPECT_EQ(Try<FleetMemberCheckinAckMsg>(FleetMemberCheckinReqMsg()), RcOk);
    EXPECT_EQ(Try<FleetMemberCheckinAckMsg>(FleetMemberCheckinReqMsg()), RcFleetCheckinCd);
    EXPECT_EQ(ActivityOfMarshal().stars(), 1u);
    ASSERT_TRUE(ActivityOfMarshal().has_reward());
    EXPECT_EQ(Try<FleetActivityStarsRewardAckMsg>(claim), RcOk);
    EXPECT_NE(Try<FleetActivityStarsRewardAckMsg>(claim), RcOk);
    sandbox->PassTime(std::chrono::hours(19));  // from 10:00 to 5:00, when the tasks are reset
    EXPECT_EQ(ActivityOfMarshal().stars(), 0u);
    EXPECT_EQ(Try<FleetMemberCheckinAckMsg>(FleetMemberCheckinReqMsg()), RcOk);
}

TEST_F(FleetSandboxTest, UnopenedFleetChestsAreMailedOncePerDay) {
    const auto join = [this](int id) {
        Do([=](sandbox::Player& player) {
            sandbox::Enter(player.world, *sandbox::FindFleet(player.world, id), player.Id(), FleetPos3);
        });
    };
    const auto earnChest = [this] {
        Do([](sandbox::Player& player) { sandbox::AddStars(*sandbox::FleetOf(player), sandbox::Today(), 100); });
        return Try<FleetMemberCheckinAckMsg>(FleetMemberCheckinReqMsg());
    };
    const auto chestsByMail = [this] {
        int64_t chests = 0;
        for (const auto& notice : Take<NewMailNtfMsg>())
            for (const auto& item : notice.mail().mail_brief().attachments().mail_items())
                chests += std::cmp_equal(item.cfg_id(), SystemConfig::FleetActivityQuestRewardItemCfgId);
        return chests;
    };
    LogIn("admiral");
    join(kFreshBreeze);
    EXPECT_EQ(earnChest(), RcOk);
    EXPECT_EQ(chestsByMail(), 0);
    join(7);
    EXPECT_EQ(chestsByMail(), 1);
    EXPECT_EQ(earnChest(), RcFleetCheckinCd);
    EXPECT_EQ(Try<FleetActivityStarsRewardAckMsg>(FleetActivityStarsRewardReqMsg()), RcReward);

    sandbox->PassTime(std::chrono::hours(24));
    EXPECT_EQ(chestsByMail(), 0);
    EXPECT_EQ(earnChest(), RcOk);
    sandbox->PassTime(std::chrono::hours(24));
    EXPECT_EQ(chestsByMail(), 1);
}

// Earlier versions stored these data in the fleet.
TEST_F(FleetSandboxTest, CheckInsSavedWithTheFleetMoveToThePlayer) {
    LogIn("marshal");
    EXPECT_EQ(Try<FleetMemberCheckinAckMsg>(FleetMemberCheckinReqMsg()), RcOk);
    Do([](sandbox::Player& player) {
        auto& duty = player.Record<sandbox::FleetDuty>();
        sandbox::FleetOf(player)->duties[player.Id()] = std::exchange(duty, {});
    });
    EXPECT_FALSE(ActivityOfMarshal().has_reward());
    RestartAndLogIn();
    EXPECT_TRUE(ActivityOfMarshal().has_reward());
    EXPECT_EQ(Try<FleetMemberCheckinAckMsg>(FleetMemberCheckinReqMsg()), RcFleetCheckinCd);
}

// Five battles give a star, and one with a leviathan another. The fleet had summoned 260 ships; at 600 it gets a level.
TEST_F(FleetSandboxTest, BattlesEarnFleetStarsAndSummonsEarnAchievements) {
    LogIn("marshal");
    const auto summonedByFleet = [&] {
        LoadFleetInfoReqMsg request;
        request.set_fleet_id(kHarbourLights);
        return Ask<LoadFleetInfoAckMsg>(request).fleet_info().achievements().achievements(0);
    };
    EXPECT_EQ(summonedByFleet().achievement_lv(), 2u);
    Do([](sandbox::Player& player) {
        for (int i = 0; i < 4; ++i) Did(player, sandbox::FinishedBattle{BattleModeCampaign, 1101, false, 0});
        Did(player, sandbox::Summoned{339});
    });
    EXPECT_EQ(ActivityOfMarshal().stars(), 0u);
    EXPECT_EQ(summonedByFleet().achievement_task_progress(), 599u);
    EXPECT_EQ(summonedByFleet().achievement_lv(), 2u);
    Do([](sandbox::Player& player) {
        for (int i = 0; i < 2; ++i) Did(player, sandbox::FinishedBattle{BattleModeFleetBoss, 0, false, 0});
        Did(player, sandbox::Summoned{1});
    });
    EXPECT_EQ(ActivityOfMarshal().stars(), 2u);
    EXPECT_EQ(summonedByFleet().achievement_lv(), 3u);
}

TEST_F(FleetSandboxTest, ADismissedFleetGoesWhenItsTimeIsUp) {
    LogIn("hermit");
    EXPECT_EQ(Try<FleetDismissAckMsg>(FleetDismissReqMsg()), RcOk);
    EXPECT_EQ(Try<FleetDismissAckMsg>(FleetDismissReqMsg()), RcFleetDismissing);
    EXPECT_EQ(Try<FleetCancelDismissAckMsg>(FleetCancelDismissReqMsg()), RcOk);
    EXPECT_EQ(Own().dissmiss_ts(), 0u);

    EXPECT_EQ(Try<FleetDismissAckMsg>(FleetDismissReqMsg()), RcOk);
    sandbox->PassTime(std::chrono::hours(24) - std::chrono::seconds(9));
    EXPECT_EQ(Own().fleet().fleet_id(), kLoneLantern);
    sandbox->PassTime(std::chrono::seconds(9));
    EXPECT_EQ(Own().fleet().fleet_id(), 0);
    EXPECT_EQ(Take<FleetDismissNtfMsg>().size(), 1u);
    EXPECT_EQ(RestartAndLogIn().base_info().fleet_id(), 0);
}

// The admiral has no fleet: the next day brings invitations, and an answer to an application.
TEST_F(FleetSandboxTest, ComputerPlayersInviteAndAnswerApplications) {
    LogIn("admiral");
    EXPECT_EQ(Join(11), RcFleetApplyOk);
    sandbox->PassTime(std::chrono::hours(24));
    const auto own = Own();
    EXPECT_EQ(own.fleet().fleet_id(), 11);

    LogIn("collector");
    Own();  // marks the player as human
    sandbox->PassTime(std::chrono::hours(24));
    const auto invitations = Own().invitations();
    ASSERT_GT(invitations.size(), 1);
    PlayerFleetInviationsReqMsg answer;
    answer.set_fleet_id(invitations[0].fleet_id());
    answer.set_op(PbiotReject);
    EXPECT_EQ(Try<PlayerFleetInviationsAckMsg>(answer), RcOk);
    answer.set_fleet_id(invitations[1].fleet_id());
    answer.set_op(PbiotAgree);
    EXPECT_EQ(Try<PlayerFleetInviationsAckMsg>(answer), RcOk);
    EXPECT_EQ(Own().fleet().fleet_id(), invitations[1].fleet_id());
}

TEST_F(FleetSandboxTest, TheSameRequestWithdrawsAnInvitation) {
    LogIn("marshal");
    FleetInviationsReqMsg request;
    request.set_be_inviated_player(20181);  // the ensign, a member of another fleet
    EXPECT_EQ(Try<FleetInviationsAckMsg>(request), RcOk);
    EXPECT_EQ(Ask<LoadFleetInviationsAckMsg>(LoadFleetInviationsReqMsg()).inviations_size(), 1);
    EXPECT_EQ(Try<FleetInviationsAckMsg>(request), RcOk);
    EXPECT_EQ(Ask<LoadFleetInviationsAckMsg>(LoadFleetInviationsReqMsg()).inviations_size(), 0);
    request.set_be_inviated_player(kMirren);
    EXPECT_EQ(Try<FleetInviationsAckMsg>(request), RcFleetJoinAlready);
}
