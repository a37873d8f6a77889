/*
 * Lets members with the right to invite ask players into their fleet, and lets those players
 * answer. Each fleet holds its own invitations, at most one for each invited player. An invitation
 * is open until it is answered, expires, or is withdrawn by a second Invite. Answered and expired
 * entries stay in the list, where a new Invite reuses them, until DropOldInvitations removes them.
 * Agreeing leads to TakeIn, which repeats the checks for joining.
 */
#include "base/entries.h"
#include "config/system_config.h"
#include "protocol/fleet/fleet_invitations.pb.h"
#include "sandbox/features/fleet/extras.h"
#include "sandbox/features/fleet/fleet.h"

namespace sandbox {
namespace {

// With a lifetime of 600 seconds, an unanswered invitation from second 1000 is open up to and
// including second 1600. The time is widened to 64 bits so that the sum cannot overflow.
bool IsOpen(const protocol::FleetInviateInfo& invitation) {
    return invitation.be_inviated_player_op_type() == protocol::PbiotNone &&
           int64_t{invitation.inviate_ts()} + SystemConfig::FleetInviteExpireTime >= NowInSeconds();
}

protocol::FleetInviateInfo* FindInvitation(Fleet& fleet, uint64_t playerId) {
    return FindEntry(fleet.invitations, playerId, &protocol::FleetInviateInfo::be_inviated_player);
}

// Notifies the invited player and the members of the fleet about a new or withdrawn invitation.
void TellOfInvitation(World& world, Fleet& fleet, const protocol::FleetInviateInfo& invitation) {
    protocol::PlayerBeInviatedNtfMsg notice;
    *notice.mutable_inviate_info() = invitation;
    if (Player* player = world.FindPlayer(invitation.be_inviated_player())) player->Send(notice);
    protocol::FleetInviationsChangeNtfMsg toOfficers;
    toOfficers.set_be_inviated_id(invitation.be_inviated_player());
    toOfficers.set_inviate_ts(invitation.inviate_ts());
    for (const FleetMember& member : fleet.members)
        if (Player* player = world.FindPlayer(member.player_id())) player->Send(toOfficers);
}

// Withdraws an invitation. The client requests this by inviting the same player again.
void Withdraw(World& world, Fleet& fleet, protocol::FleetInviateInfo& invitation) {
    // The time 0 makes both notices differ from those for a new invitation. Erasing comes last,
    // because the notices are filled from this entry.
    invitation.set_inviate_ts(0);
    TellOfInvitation(world, fleet, invitation);
    // Gets the index from the address, so the reference must point into this fleet's own list. It
    // is invalid afterwards.
    fleet.invitations.erase(fleet.invitations.begin() + (&invitation - fleet.invitations.data()));
}

void Invite(Player& player, const protocol::FleetInviationsReqMsg& request, protocol::FleetInviationsAckMsg&) {
    Fleet& fleet = OwnFleetOrRefuse(player, &fleet_authority_raw::can_invite);
    const uint64_t id = request.be_inviated_player();
    protocol::FleetInviateInfo* invitation = FindInvitation(fleet, id);
    // Comes before the checks below, so that an invitation can be withdrawn even if the player
    // could no longer join.
    if (invitation && IsOpen(*invitation)) return Withdraw(player.world, fleet, *invitation);
    const Player* other = player.world.FindPlayer(id);
    // Simulated players may have no Player, so IsExtra is asked before the id is refused.
    if (!other && !IsExtra(id)) Refuse(protocol::RcErr, "there is no player {}", id);
    if (other && other->data.base_info().role().refuse_inviate())
        Refuse(protocol::RcErr, "the player wants no invitations");
    if (fleet.Find(id)) Refuse(protocol::RcFleetJoinAlready, "the player is a member");
    RefuseIfLeader(player.world, id);
    RefuseUnlessMayJoin(player.world, fleet, id);
    // Adds an entry only after all checks, so that a refused request leaves no blank one. An
    // expired or answered entry is filled in again, which keeps it the only one for this player.
    if (!invitation) invitation = &fleet.invitations.emplace_back();
    invitation->set_fleet_id(fleet.Id());
    invitation->set_be_inviated_player(id);
    invitation->set_inviate_player(player.Id());
    invitation->set_fleet_name(fleet.info.name());
    invitation->set_fleet_tag(fleet.info.tag());
    invitation->set_fleet_lang(fleet.info.setting().lang());
    invitation->set_inviate_ts(NowInSeconds());
    invitation->set_be_inviated_player_op_type(protocol::PbiotNone);
    TellOfInvitation(player.world, fleet, *invitation);
}

// Members who are not officers get an empty answer, because their clients request it too.
void ListInvitations(Player& player, const protocol::LoadFleetInviationsReqMsg&,
                     protocol::LoadFleetInviationsAckMsg& answer) {
    if (Fleet* fleet = FleetOf(player); fleet && MayIn(*fleet, player.Id(), &fleet_authority_raw::can_invite))
        for (const auto& invitation : fleet->invitations) *answer.add_inviations() = invitation;
}

// Sets the fleet's id before any check, because the client needs it even if the request is refused.
void AnswerInvitation(Player& player, const protocol::PlayerFleetInviationsReqMsg& request,
                      protocol::PlayerFleetInviationsAckMsg& answer) {
    answer.set_fleet_id(request.fleet_id());
    Fleet& fleet = FleetOrRefuse(player.world, request.fleet_id());
    protocol::FleetInviateInfo* invitation = FindInvitation(fleet, player.Id());
    if (!invitation || !IsOpen(*invitation)) Refuse(protocol::RcTime, "the player has no open invitation");
    // Records the answer only after TakeIn. If TakeIn refuses, for example because the fleet is
    // full, the invitation stays open and the player can try again.
    if (request.op() == protocol::PbiotAgree) TakeIn(player.world, fleet, player.Id());
    invitation->set_be_inviated_player_op_type(request.op());
    answer.set_op(request.op());
}

void SetRefusal(Player& player, const protocol::PlayerRefuseInviationReqMsg& request,
                protocol::PlayerRefuseInviationAckMsg&) {
    player.Role().set_refuse_inviate(request.refuse());
}

void DropOldInvitations(World& world) {
    for (auto& [id, fleet] : AllFleets(world))
        std::erase_if(fleet.invitations, [](const auto& one) {
            // Keeps entries for twice their lifetime, whether answered or not. With a lifetime of
            // 600 seconds, an invitation from second 1000 is dropped on the first world day after
            // second 2200.
            return one.inviate_ts() + 2 * SystemConfig::FleetInviteExpireTime < NowInSeconds();
        });
}

GATHERED(Handlers& handlers) {
    handlers.Add(Invite);
    handlers.Add(ListInvitations);
    handlers.Add(AnswerInvitation);
    handlers.Add(SetRefusal);
    handlers.onWorldDay.Add(DropOldInvitations);
}

}  // namespace
}  // namespace sandbox
