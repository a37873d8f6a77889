/*
 * Builds the cards that describe players to each other, and answers requests for them. CardOf
 * fills in the identity and then lets the onCard handlers add the rest, while robots and extras
 * bring cards of their own.
 */
#include "sandbox/features/profile/player_cards.h"

#include "protocol/player/player_card.pb.h"
#include "sandbox/features/fleet/extras.h"
#include "sandbox/features/raid/raid.h"
#include "sandbox/handlers.h"

namespace sandbox {
namespace {

void LoadCards(Player& player, const protocol::LoadPlayerCardReqMsg& request, protocol::LoadPlayerCardAckMsg& answer) {
    answer.set_session(request.session());
    for (const uint64_t id : request.player_ids()) {
        // The first source that knows the id supplies the card. An unknown id is skipped, so the
        // answer may hold fewer cards than were requested.
        if (Player* other = player.world.FindPlayer(id)) *answer.add_cards() = CardOf(*other);
        else if (const auto robot = CardOfRobot(id)) *answer.add_cards() = *robot;
        else if (const auto extra = CardOfExtra(player.world, id)) *answer.add_cards() = *extra;
    }
}

GATHERED(Handlers& handlers) { handlers.Add(LoadCards); }

}  // namespace

protocol::ShipBriefInfo BriefOf(const protocol::ShipInfo& ship) {
    protocol::ShipBriefInfo brief;
    brief.set_cfg_id(ship.cfg_id());
    brief.set_rank(ship.rank());
    brief.set_lv(ship.lv());
    brief.set_ascension_lv(ship.ascension_lv());
    brief.set_ship_blessing_lv_id(ship.ship_blessing_lv_id());
    return brief;
}

protocol::PlayerCardInfo CardOf(Player& player) {
    KnowPowers(player);
    protocol::PlayerCardInfo card;
    auto& brief = *card.mutable_brief();
    brief.set_id(player.Id());
    brief.set_key(player.data.base_info().key());
    *brief.mutable_role_info() = player.Role();
    *brief.mutable_icon() = player.data.base_info().icon();
    // Runs after the brief is filled, so the handlers can read or extend it.
    player.world.handlers.onCard.Run(player, card);
    return card;
}

}  // namespace sandbox
