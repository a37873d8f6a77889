// What players see of each other.
#include "protocol/player/player_card.pb.h"
#include "sandbox/handlers.h"

namespace sandbox {
namespace {

void AddCard(protocol::LoadPlayerCardAckMsg& answer, const protocol::PlayerBaseInfo& player) {
    auto& card = *answer.add_cards();
    auto& brief = *card.mutable_brief();
    brief.set_id(player.player_id());
    brief.set_key(player.key());
    *brief.mutable_role_info() = player.role();
    *brief.mutable_icon() = player.icon();
    card.mutable_pvp_defence_team();
}

void LoadCards(Player& player, const protocol::LoadPlayerCardReqMsg& request, protocol::LoadPlayerCardAckMsg& answer) {
    answer.set_session(request.session());
    for (const uint64_t id : request.player_ids())
        if (const Player* other = player.world.FindPlayer(id)) AddCard(answer, other->data.base_info());
}

GATHERED(Handlers& handlers) { handlers.Add(LoadCards); }

}  // namespace
}  // namespace sandbox
