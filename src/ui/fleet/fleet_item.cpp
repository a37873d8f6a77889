/*
 * Fills a fleet's row and picks the option it offers the player, based on the player's
 * applications and power and the fleet's settings.
 */
#include "ui/fleet/fleet_item.h"

#include "framework/text/number_text.h"
#include "services/fleet/fleet_service.h"
#include "services/profile/user_service.h"
#include "services/service_manager.h"

namespace lobby {
namespace {

using Option = UI_FleetItem5_Option::Page_c1;

Option OptionFor(const protocol::FleetInfo& fleet) {
    const auto& card = Service<UserService>().PlayerCardInfo();
    const int64_t power = card ? card->PlayerPower() : 0;
    // The order matters: a fleet already applied to stays marked as applied even if the player is
    // now too weak. Without a player card the power is 0, so any limit above 0 gives weak.
    if (Service<FleetService>().IsInAppliedRecord(fleet.id())) return Option::applied;
    if (power < fleet.setting().power_limit()) return Option::weak;
    return fleet.setting().join_type() == protocol::FleetJoinType_Invite ? Option::apply : Option::join;
}

}  // namespace

void UI_FleetItem::SetFleetInfo(const protocol::FleetInfo& fleet) {
    FillFleetColumns(*this, fleet, Utils::ToThousand(fleet.score()));
    m_FleetItem5_Option->m_NeedPlayerPowerTips->SetText(Utils::ToThousand(fleet.setting().power_limit()));
    m_FleetItem5_Option->m_c1->SetSelectedPage(OptionFor(fleet));
}

}  // namespace lobby
