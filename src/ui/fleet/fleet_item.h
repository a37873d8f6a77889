// The rows in lists of fleets.
#pragma once

#include "protocol/fleet/fleet.pb.h"
#include "ui/fleet/fleet_texts.h"
#include "ui/fleet/view_fleet.h"
#include "ui/lobby/UI_FleetItem_Layout.h"

namespace lobby {

// A list row with the fleet's columns and an option for the player. Callers that need another
// option page must select it after SetFleetInfo.
class UI_FleetItem : public UI_FleetItem_Layout {
public:
    // Also shows what the player can do, such as joining.
    void SetFleetInfo(const protocol::FleetInfo& fleet);
};

// Fills the columns shared by different row types, which must have the members used here. The
// caller formats the points itself.
template <class Row>
void FillFleetColumns(Row& row, const protocol::FleetInfo& fleet, const std::string& points) {
    const int rank = fleet.rank();
    // Ranks 1 to 999 are passed on; 0, negative ranks and 1000 or more become 0. The text below is
    // set in either case.
    row.m_FleetItem1_RankNum->SetRank(rank > 0 && rank < 1000 ? static_cast<uint32_t>(rank) : 0);
    row.m_FleetItem1_RankNum->m_title->SetText(FleetTexts::Rank(fleet));
    row.m_FleetItem2_FleetName->m_FleetName->SetText(fleet.name());
    row.m_FleetItem2_FleetName->m_FleetLv->SetText(FleetTexts::Level(fleet));
    row.m_FleetItem2_FleetName->m_FleetTag->SetText(FleetTexts::Tag(fleet));
    row.m_FleetItem2_FleetName->m_Language->SetText(FleetTexts::Language(fleet));
    // Captures a copy of the fleet, because the caller's object may be gone when the player
    // clicks.
    row.m_FleetItem2_FleetName->m_Button_I->onClick.Add(&row, [fleet] { ViewFleet(fleet); });
    row.m_Member_Num->m_title->SetText(FleetTexts::Members(fleet));
    row.m_FleetPower->m_title->SetText(FleetTexts::Power(fleet));
    row.m_FleetPoint->m_title->SetText(points);
    row.m_FleetItem4_ActivePoint->m_title->SetText(FleetTexts::Stars(fleet));
}

}  // namespace lobby
