// What players see of each other.
#include "protocol/player/player_card.pb.h"
#include "sandbox/requests.h"
#include "sandbox/sandbox.h"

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

}  // namespace

void AddPlayerCards(Requests& requests, Sandbox& sandbox) {
    requests.Add<protocol::LoadPlayerCardReqMsg>([&](Player& player, const protocol::LoadPlayerCardReqMsg& request) {
        protocol::LoadPlayerCardAckMsg answer;
        answer.set_session(request.session());
        for (const uint64_t id : request.player_ids())
            for (const Player& other : sandbox.players)
                if (other.data.base_info().player_id() == id) AddCard(answer, other.data.base_info());
        player.Send(answer);
    });
}

}  // namespace sandbox
