/*
 * Shows a siege member by filling the player widget and marking the card if the id is the player's
 * own.
 */
#include "ui/siege/siege_user.h"

#include "services/profile/own_player.h"
#include "services/service_manager.h"
#include "ui/common/widgets/avatar_group.h"

void siege::UI_Component_FleetSiege_User::SetData(const protocol::PlayerBriefInfo& brief) {
    m_player->SetData(brief);
    m_c_is_me->SetSelectedIndex(brief.id() == OwnPlayerId());
}
