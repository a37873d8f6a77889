#include "ui/fleet/fleet_item.h"

#include "framework/number_text.h"
#include "services/fleet/fleet_service.h"
#include "services/profile/user_service.h"
#include "services/service_manager.h"
#include "ui/fleet/fleet_texts.h"
#include "ui/fleet/view_fleet.h"

namespace lobby {
namespace {

using Option = UI_FleetItem5_Option::Page_c1;

Option OptionFor(const protocol::FleetInfo& fleet) {
    const auto& card = Service<UserService>().PlayerCardInfo();
    const int64_t power = card ? card->PlayerPower() : 0;
    if (Service<FleetService>().IsInAppliedRecord(fleet.id())) return Option::applied;
    if (power < fleet.setting().power_limit()) return Option::weak;
    return fleet.setting().join_type() == protocol::FleetJoinType_Invite ? Option::apply : Option::join;
}

}  // namespace

void UI_FleetItem::SetFleetInfo(const protocol::FleetInfo& fleet) {
    const int rank = fleet.rank();
    m_FleetItem1_RankNum->SetRank(rank > 0 && rank < 1000 ? static_cast<uint32_t>(rank) : 0);
    m_FleetItem1_RankNum->m_title->SetText(FleetTexts::Rank(fleet));
    m_FleetItem2_FleetName->m_FleetName->SetText(fleet.name());
    m_FleetItem2_FleetName->m_FleetLv->SetText(FleetTexts::Level(fleet));
    m_FleetItem2_FleetName->m_FleetTag->SetText(FleetTexts::Tag(fleet));
    m_FleetItem2_FleetName->m_Language->SetText(FleetTexts::Language(fleet));
    m_FleetItem2_FleetName->m_Button_I->onClick.Add(this, [fleet] { ViewFleet(fleet); });
    m_Member_Num->m_title->SetText(FleetTexts::Members(fleet));
    m_FleetPower->m_title->SetText(FleetTexts::Power(fleet));
    m_FleetPoint->m_title->SetText(Utils::ToThousand(fleet.score()));
    m_FleetItem4_ActivePoint->m_title->SetText(FleetTexts::Stars(fleet));
    m_FleetItem5_Option->m_NeedPlayerPowerTips->SetText(Utils::ToThousand(fleet.setting().power_limit()));
    m_FleetItem5_Option->m_c1->SetSelectedPage(OptionFor(fleet));
}

}  // namespace lobby
