// Parts of the fleet service that content/scripts/fleet_join.txt cannot test: shared answers, expiry times, and the
// state after failures.
#include "protocol/fleet/fleet_activity.pb.h"
#include "protocol/fleet/fleet_invitations.pb.h"
#include "protocol/fleet/fleet_members.pb.h"
#include "protocol/fleet/fleet_queries.pb.h"
#include "services/fleet/fleet_service.h"

#include "config/system_config.h"
#include "framework/time_manager.h"
#include "sandbox/features/fleet/fleet.h"
#include "services/owner_test.h"
#include "services/profile/user_service.h"

namespace {

// Counts only requests for fleet information, refused ones included.
int asked = 0;
bool refuses = false;

void AnswerFleet(sandbox::Player&, const protocol::LoadFleetInfoReqMsg& request,
                 protocol::LoadFleetInfoAckMsg& answer) {
    ++asked;
    if (refuses) {
        answer.set_ret(protocol::RcErr);
        // A refusal has no fleet_info, so this field is the only place where it names the fleet.
        answer.set_error_fleet_id(request.fleet_id());
        return;
    }
    answer.mutable_fleet_info()->set_id(request.fleet_id());
    answer.mutable_leader()->set_id(77);
}

void AnswerDetails(sandbox::Player&, const protocol::QueryFleetDetailInfoReqMsg& request,
                   protocol::QueryFleetDetailInfoAckMsg& answer) {
    answer.mutable_fleet()->set_id(request.fleet_id());
}

// Names fleet 5 whatever the sandbox says, so loading the player's fleet works without Join.
void AnswerOwnFleet(sandbox::Player&, const protocol::LoadPlayerFleetInfoReqMsg&,
                    protocol::LoadPlayerFleetInfoAckMsg& answer) {
    answer.mutable_fleet()->set_fleet_id(5);
    answer.mutable_fleet()->set_pos(protocol::FleetPos3);
}

// The answer stays untouched, and the client takes that as success.
void AnswerCheckIn(sandbox::Player&, const protocol::FleetMemberCheckinReqMsg&, protocol::FleetMemberCheckinAckMsg&) {}

struct FleetServiceTest : OwnerTest {
    FleetServiceTest() {
        // These globals outlive a test, so each one has to start by resetting them.
        asked = 0;
        refuses = false;
        Handle(AnswerFleet);
        Handle(AnswerDetails);
        Handle(AnswerOwnFleet);
        Handle(AnswerCheckIn);
        Enter();
    }

    static FleetService& Fleets() { return Service<FleetService>(); }

    void Join() {
        Server([](sandbox::Player& player) {
            sandbox::Enter(player.world, *sandbox::FindFleet(player.world, 5), player.Id(), protocol::FleetPos3);
        });
    }
};

TEST_F(FleetServiceTest, OneAnswerServesAllWhoAskForAFleetAndLastsFiveMinutes) {
    // The second call demands fresh data but comes while the first request is still open, so one
    // request serves both.
    const auto first = Fleets().GetFleetInfo(5, false), second = Fleets().GetFleetInfo(5, true);
    EXPECT_EQ(Finish(first)->fleet_info().id(), 5);
    EXPECT_EQ(Finish(second)->fleet_info().id(), 5);
    EXPECT_EQ(Fleets().GetLeaderInfo(5)->id(), 77u);
    EXPECT_EQ(asked, 1);

    // 290 seconds is just short of the five minutes, so the kept answer is returned at once. Only
    // the demand for fresh data on the next line sends request number two.
    sandbox.PassTime(std::chrono::seconds(290));
    EXPECT_TRUE(Fleets().GetFleetInfo(5, false).IsDone());
    Finish(Fleets().GetFleetInfo(5, true));
    EXPECT_EQ(asked, 2);

    refuses = true;
    EXPECT_EQ(Finish(Fleets().GetFleetInfo(6, false))->ret(), protocol::RcErr);
    // The refusal is kept like any other answer: this call returns it again and the count stays at
    // 3.
    EXPECT_EQ(Finish(Fleets().GetFleetInfo(6, false))->ret(), protocol::RcErr);
    EXPECT_EQ(asked, 3);
    EXPECT_FALSE(Fleets().GetLeaderInfo(6));
}

TEST_F(FleetServiceTest, EachRequestGetsItsOwnFleetEvenAfterALostAnswer) {
    // Both requests are open at once, so each answer has to reach the caller who asked for that
    // fleet.
    const auto one = Fleets().SendQueryFleetDetailInfoReqMsg(1), two = Fleets().SendQueryFleetDetailInfoReqMsg(2);
    EXPECT_EQ(Finish(one)->fleet().id(), 1);
    EXPECT_EQ(Finish(two)->fleet().id(), 2);
    EXPECT_EQ(Finish(Fleets().SendQueryFleetBriefInfoReqMsg({}))->fleets_size(), 0);

    // The lost request is repeated without the caller noticing.
    sandbox.DropNext("LoadFleetInfo");
    EXPECT_EQ(Finish(Fleets().GetFleetInfo(5, false))->fleet_info().id(), 5);
}

TEST_F(FleetServiceTest, AFailedLoadKeepsThePlayerInTheFleet) {
    // Loading the player's fleet takes two steps: first its id, then its information. Only the
    // second is refused here, so the result is an error although the id 5 is already known.
    refuses = true;
    EXPECT_EQ(Finish(Fleets().SendLoadPlayerFleetInfoReqMsg())->ret(), protocol::RcErr);
    EXPECT_EQ(Fleets().OwnFleetId(), 5);
    refuses = false;
    // Unlike a repeated GetFleetInfo, this load asks the server again after a refusal.
    EXPECT_EQ(Finish(Fleets().SendLoadPlayerFleetInfoReqMsg())->fleet_info().id(), 5);
    refuses = true;
    Finish(Fleets().GetFleetInfo(5, true));
    EXPECT_EQ(Service<UserService>().Data().FleetId(), 5);

    ServiceManager::Instance().ClearOnLogout();
    EXPECT_FALSE(Fleets().IsPlayerJoinFleet());
    EXPECT_TRUE(Fleets().Data().Fleets.empty());
}

TEST_F(FleetServiceTest, MembershipFollowsTheServersNotices) {
    std::vector<std::string> heard;
    Fleets().OnJoinFleetRsp.Add(
        &listener, [&](const protocol::FleetInfo& fleet) { heard.push_back(fmt::format("joined {}", fleet.id())); });
    Fleets().OnPlayerFleetPosChgNtfMsgRsp.Add(&listener, [&](const protocol::PlayerFleetPosChgNtfMsg& notice) {
        // Records the position the service holds while the listener runs beside the one in the
        // notice, which shows whether the listener is called before or after the update.
        heard.push_back(fmt::format("{} to {}", Fleets().OwnPosition(), notice.pos()));
    });
    Fleets().OnPlayerFleetLeaderChanged.Add(&listener, [&] { heard.push_back("leader"); });
    protocol::FleetDismissAckMsg endOfLastFleet;
    // The last fleet's dismissal lies 1000 seconds ahead, and joining a new fleet must end that
    // waiting time early.
    endOfLastFleet.set_dismiss_ts(TimeManager::Instance().ServerSecondUtcTimestamp() + 1000);
    Tell(endOfLastFleet);
    EXPECT_TRUE(Fleets().IsInDismissTime());
    Join();
    EXPECT_FALSE(Fleets().IsInDismissTime());
    protocol::PlayerFleetPosChgNtfMsg promotion;
    // The repeated 2 changes nothing and raises no event. For 2 the listener still sees the old
    // position, hence "3 to 2". For 1, the leader's position, it sees the new one, hence "1 to 1",
    // and the leader event follows.
    for (const int position : {2, 2, 1}) {
        promotion.set_pos(position);
        Tell(promotion);
    }
    EXPECT_EQ(heard, (std::vector<std::string>{"joined 5", "3 to 2", "1 to 1", "leader"}));
    EXPECT_TRUE(Fleets().Data().IsCanCheckIn);
    Tell(protocol::PlayerLeaveFleetNtfMsg());
    EXPECT_FALSE(Fleets().IsPlayerJoinFleet());
    EXPECT_EQ(Service<UserService>().Data().FleetId(), 0);
}

TEST_F(FleetServiceTest, AnInvitationIsOpenUntilItsLastSecond) {
    const int64_t now = TimeManager::Instance().ServerSecondUtcTimestamp();
    protocol::LoadFleetInviationsAckMsg sent;
    // Player 95 was invited 5 seconds too long ago, while the invitation of player 130 has 30
    // seconds left.
    for (const int late : {-5, 30}) {
        auto& invitation = *sent.add_inviations();
        invitation.set_be_inviated_player(static_cast<uint64_t>(100 + late));
        invitation.set_inviate_ts(static_cast<uint32_t>(now - SystemConfig::FleetInviteExpireTime + late));
    }
    Tell(sent);
    EXPECT_FALSE(Fleets().IsFleetInvited(95));
    EXPECT_TRUE(Fleets().IsFleetInvited(130));

    // A later invitation of the same fleet replaces the first.
    protocol::PlayerBeInviatedNtfMsg invited;
    for (const int fleet : {1, 2, 1}) {
        invited.mutable_inviate_info()->set_fleet_id(fleet);
        Tell(invited);
    }
    // Three notices leave two entries, and the renewed invitation of fleet 1 has moved to the end.
    ASSERT_EQ(Fleets().Data().InvitationsForMe.size(), 2u);
    EXPECT_EQ(Fleets().Data().InvitationsForMe.back()->fleet_id(), 1);

    protocol::PlayerFleetInviationsAckMsg refusal;
    refusal.set_ret(protocol::RcErr);
    refusal.set_fleet_id(1);
    refusal.set_op(protocol::PbiotAgree);
    Tell(refusal);
    // The refused answer names an agreement, but the invitation must stay undecided.
    EXPECT_EQ(Fleets().Data().InvitationsForMe.back()->be_inviated_player_op_type(), protocol::PbiotNone);
}

TEST_F(FleetServiceTest, TheNextCheckInIsPossibleAfterAnHour) {
    Join();
    // A negative time left means that a check-in is possible now.
    EXPECT_LT(Fleets().GetCheckInCoolDownLeftTime(), 0);
    // A refused check-in must not use up the player's right to check in.
    sandbox.RefuseNext("FleetMemberCheckin");
    Finish(Fleets().SendFleetMemberCheckinReqMsg());
    EXPECT_TRUE(Fleets().Data().IsCanCheckIn);
    Finish(Fleets().SendFleetMemberCheckinReqMsg());
    EXPECT_FALSE(Fleets().Data().IsCanCheckIn);
    // An hour is 3,600,000 milliseconds, so this allows 10 seconds to have passed since the
    // check-in.
    EXPECT_GT(Fleets().GetCheckInCoolDownLeftTime(), 3'590'000);
    SeverTimeSync& clock = *NetworkManager::Instance().LobbyServer()->ServerTime();
    // Moves the clock back 40 days, so the check-in now lies in the future. The player must not
    // have to wait those days as well. 40 days are 3,456,000,000 milliseconds, too many for 32
    // bits, hence the int64_t.
    clock.InitTimeOnLogin(clock.CurrentServerUtcTime() - int64_t{40} * 86'400'000, 0);  // the clock was ahead
    EXPECT_LT(Fleets().GetCheckInCoolDownLeftTime(), 0);
}

TEST(FleetEquality, ComparesSettingsButNotTheIcon) {
    protocol::FleetInfo one, other;
    other.set_icon(3);
    EXPECT_TRUE(FleetService::IsFleetEqual(one, other));
    // The icons still differ here, but the first check has shown that they do not count, so the
    // setting alone makes the fleets unequal.
    other.mutable_setting()->set_power_limit(1);
    EXPECT_FALSE(FleetService::IsFleetEqual(one, other));
}

}  // namespace
