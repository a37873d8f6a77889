// Commands that act as other players in fleets:
//
//     let ysolde apply to fleet 1
//     let oyelaran accept ensign        or "refuse": answers an application
//     let oyelaran invite ensign
//     let ysolde accept the invitation of fleet 1
//     let oyelaran remove ensign
//     let oyelaran hand over to ensign
//     let marshal give kestrel position 3
//     let kestrel leave his fleet
//     let kestrel tell his fleet "Ahoy!"
#include "client/commands/other_players.h"
#include "client/script/command.h"
#include "protocol/fleet/fleet_applications.pb.h"
#include "protocol/fleet/fleet_invitations.pb.h"
#include "protocol/fleet/fleet_joining.pb.h"
#include "protocol/fleet/fleet_members.pb.h"
#include "sandbox/features/chat.h"

namespace {

// Lets other players act in fleets by sending the sandbox the requests that their own clients
// would send. Account names from the script become player ids here, through a visit to the player
// that changes nothing. Where a request should make somebody join or leave a fleet, the command
// then reads that player's fleet id again and fails if it does not fit. Only chat messages go to
// the sandbox directly, without a request.
uint64_t IdOf(const std::string& account) {
    return WithPlayer(account, [](sandbox::Player&) {}).Id();
}

// Gives 0 for a player without a fleet. It is read afresh at each call, so it shows the effect of
// a request sent just before.
int FleetIdOf(const std::string& account) {
    return WithPlayer(account, [](sandbox::Player&) {}).data.base_info().fleet_id();
}

// Checks only whether the player is in some fleet, not in which. With fleet id 7, expecting true
// passes and expecting false throws; with 0 it is the other way round.
void ExpectFleet(const std::string& account, bool isExpected) {
    if ((FleetIdOf(account) != 0) != isExpected)
        throw std::runtime_error("the sandbox has refused it; the log tells why");
}

void LetApply(const Arguments& say) {
    protocol::JoinFleetReqMsg request;
    request.set_fleet_id(say.Whole(1));
    request.set_apply_msg("May I join you?");
    LetPlayerAsk(say.Text(0), request);
}

void LetAnswer(const Arguments& say, bool accepts) {
    protocol::HandleFleetApplyInfoReqMsg request;
    // The fleet is that of the player who answers, so the script need not name it.
    request.set_fleet_id(FleetIdOf(say.Text(0)));
    request.set_player_id(IdOf(say.Text(1)));
    request.set_vote(accepts);
    LetPlayerAsk(say.Text(0), request);
    // A refusal is not checked: the applicant has no fleet before and after it, so the fleet id
    // would prove nothing.
    if (accepts) ExpectFleet(say.Text(1), true);
}

// An invitation does not yet change the fleet of the invited player, so there is nothing to check
// until LetAcceptInvitation.
void LetInvite(const Arguments& say) {
    protocol::FleetInviationsReqMsg request;
    request.set_be_inviated_player(IdOf(say.Text(1)));
    LetPlayerAsk(say.Text(0), request);
}

void LetAcceptInvitation(const Arguments& say) {
    protocol::PlayerFleetInviationsReqMsg request;
    request.set_fleet_id(say.Whole(1));
    request.set_op(protocol::PbiotAgree);
    LetPlayerAsk(say.Text(0), request);
    ExpectFleet(say.Text(0), true);
}

void LetRemove(const Arguments& say) {
    protocol::KickFleetMemberReqMsg request;
    request.set_member_id(IdOf(say.Text(1)));
    LetPlayerAsk(say.Text(0), request);
    ExpectFleet(say.Text(1), false);
}

// Both players stay in the fleet when the leader changes, so ExpectFleet could not tell success
// from failure here.
void LetHandOver(const Arguments& say) {
    protocol::FleetChangeLeaderReqMsg request;
    request.set_member_id(IdOf(say.Text(1)));
    LetPlayerAsk(say.Text(0), request);
}

void LetGivePosition(const Arguments& say) {
    protocol::HandleFleetPosReqMsg request;
    request.set_member_id(IdOf(say.Text(1)));
    // The number from the script is cast as it is, without a check that the enum has such a
    // position.
    request.set_new_pos(static_cast<protocol::FleetPositionInfo>(say.Whole(2)));
    LetPlayerAsk(say.Text(0), request);
}

void LetLeave(const Arguments& say) {
    LetPlayerAsk(say.Text(0), protocol::PlayerLeaveFleetReqMsg());
    // The leaving player must have fleet id 0 afterwards.
    ExpectFleet(say.Text(0), false);
}

void LetTellFleet(const Arguments& say) {
    WithPlayer(say.Text(0), [&](sandbox::Player& player) {
        // The channel follows from the fleet the player is in at this moment, so he has to join
        // one before he can speak there.
        sandbox::SayInChat(player, sandbox::ChannelOfFleet(player.data.base_info().fleet_id()), say.Text(1));
    });
}

}  // namespace

GATHERED(ScriptCommands& commands) {
    commands.Add("let PLAYER apply to fleet ID", LetApply);
    commands.Add("let PLAYER accept PLAYER", [](const Arguments& say) { LetAnswer(say, true); });
    commands.Add("let PLAYER refuse PLAYER", [](const Arguments& say) { LetAnswer(say, false); });
    commands.Add("let PLAYER invite PLAYER", LetInvite);
    commands.Add("let PLAYER accept the invitation of fleet ID", LetAcceptInvitation);
    commands.Add("let PLAYER remove PLAYER", LetRemove);
    commands.Add("let PLAYER hand over to PLAYER", LetHandOver);
    commands.Add("let PLAYER give PLAYER position NUMBER", LetGivePosition);
    commands.Add("let PLAYER leave his fleet", LetLeave);
    commands.Add("let PLAYER tell his fleet TEXT", LetTellFleet);
}
