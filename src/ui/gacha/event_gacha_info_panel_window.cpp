/*
 * Fills a pop-up with the main ships from a gacha's rarity pools, highest rarity first.
 */
#include "ui/gacha/event_gacha_info_panel_window.h"

#include <algorithm>
#include <set>

#include "items/ship_item_data.h"
#include "services/gacha/gacha_service.h"
#include "services/operator_data/resident_backstage_data.h"
#include "ui/common/items/fill_items.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/gacha/gacha_ship_rows.h"
#include "ui/hangar/give_way.h"
#include "ui/lobby/UI_EventGachaInfo_Main.h"

void UIEventGachaInfoPanelWindow::Init() {
    UIWindow::Init();
    GiveWayToShipWindow(*this);
    HideOnClick({mMain->m_Bg, mMain->m_Frame->m_Button_Close});
}

void UIEventGachaInfoPanelWindow::SetData(std::any data) {
    // The set drops a ship listed in several pools and yields the ids from high to low.
    std::set<uint32_t, std::greater<>> featured;
    // The any must hold a GachaInfoRaw, because any_cast throws on another type.
    for (const auto& rarity : std::any_cast<const protocol::GachaInfoRaw&>(data).raritys())
        for (const auto* ship : PublishedGachas().GetGachaPoolInfoRaws(rarity.gacha_pool_id()))
            if (ship->is_main() == 1) featured.insert(ship->ship_id());
    mMain->m_c1->SetSelectedIndex(!featured.empty());
    CommonItemList ships;
    for (const uint32_t id : featured)
        if (auto ship = ShipOnShow(id, true)) ships.push_back(std::move(ship));
    // The sort is stable, so ships of equal rarity keep the set's order: ids 7 and 9 show as 9, 7.
    std::ranges::stable_sort(ships, std::greater(), &CommonItemData::Rarity);
    FillItems(*mMain->m_TargetList, ships);
}

WINDOW(UIEventGachaInfoPanelWindow, .layer = UILayerOrder::POP, .blurred = true)
