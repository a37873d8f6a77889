/*
 * Lists the attributes of one kind, first those that towers have and then the rest of the pool
 * with a text in place of the tower's name. The page controller of the content holds the chosen
 * kind: SetData and the player change it, and Refresh reads it to fill the list again.
 */
#include "ui/siege/attributes_window.h"

#include <set>

#include "config/fleet_pvp_attribute_pool_raw.h"
#include "config/fleet_pvp_route_raw.h"
#include "config/loc.h"
#include "services/service_manager.h"
#include "services/siege/fleet_siege_service.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/siege/UI_Component_FleetSiege_Attribute_Item.h"
#include "ui/siege/UI_Component_FleetSiege_Attributes.h"

namespace {

// Empty if the row has no attribute of the wanted kind. GetAttrList uses this to tell auras from
// limitations.
std::string GetDesc(const fleet_pvp_attribute_pool_raw& row, bool isDebuff) {
    if (isDebuff) return row.Limit_Ref() ? row.Limit_Ref()->desc : "";
    return row.Aura_Ref() ? row.Aura_Ref()->desc : "";
}

}  // namespace

std::vector<FleetSiegeAttrInfo> GetAttrList(bool isDebuff) {
    std::vector<FleetSiegeAttrInfo> list;
    std::vector<protocol::FleetBattlePrepareStageRouteAttributeIdInfo> active;
    if (const auto& data = Service<FleetSiegeService>().Data(); data && data->TowerAttribute)
        for (const auto& info : data->TowerAttribute->GetAttributeInfoList()) active.push_back(info);
    // Groups the entries by tower. The sort is stable, so attributes of one tower keep their
    // order.
    std::ranges::stable_sort(active, {}, [](const auto& info) { return info.route_cfg_id(); });

    std::set<int> shown;
    for (const auto& info : active) {
        const auto* row = fleet_pvp_attribute_pool_raw::GetData(static_cast<int>(info.attribute_cfg_id()));
        const auto* tower = fleet_pvp_route_raw::GetData(static_cast<int>(info.route_cfg_id()));
        // Unknown ids also end up with an empty text, so the check below skips them before row or
        // tower is used.
        const std::string desc = row && tower ? GetDesc(*row, isDebuff) : "";
        if (desc.empty()) continue;
        // An attribute on two towers gets two lines, but its id in this set keeps it out of the
        // rest below.
        shown.insert(row->id);
        list.push_back({Loc(desc), tower->BuildingName()});
    }
    for (const fleet_pvp_attribute_pool_raw* row : fleet_pvp_attribute_pool_raw::GetDataList())
        if (const std::string desc = GetDesc(*row, isDebuff); !desc.empty() && !shown.contains(row->id))
            list.push_back({Loc(desc), Loc("LOC_SIEGE_BUFF_NOT_ACTIVATED")});
    return list;
}

void UIFleetSiegeAttributesWindow::Init() {
    UIWindow::Init();
    HideOnClick({mMain->m_Bg, mMain->m_content->m_frame->m_Button_Close});
    mMain->m_content->m_c_page->OnChanged().Add(this, &UIFleetSiegeAttributesWindow::Refresh);
    FillTexts(Guard(this, &UIFleetSiegeAttributesWindow::Refresh));
}

void UIFleetSiegeAttributesWindow::SetData(std::any data) {
    // False selects page 0 and true page 1, which must be the page of limitations.
    mMain->m_content->m_c_page->SetSelectedIndex(std::any_cast<bool>(data));
}

void UIFleetSiegeAttributesWindow::Refresh() {
    using Content = siege::UI_Component_FleetSiege_Attributes_Content;
    using Row = siege::UI_Component_FleetSiege_Attribute_Item;
    const bool isDebuff = mMain->m_content->m_c_page->SelectedPage() == Content::Page_c_page::limitations;
    mMain->m_content->m_list->Fill<Row>(GetAttrList(isDebuff), [](Row& row, const FleetSiegeAttrInfo& info) {
        row.m_desc->SetText(info.desc);
        row.m_towerName->SetText(info.tower);
    });
}

WINDOW(UIFleetSiegeAttributesWindow, .layer = UILayerOrder::POP, .blurred = true)
