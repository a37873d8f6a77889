/*
 * Reports ship fragments won in the tower and the player's progress towards every fragment in the
 * drop table. The handler registered at the end opens the popup when the tower service announces
 * found fragments. SetData then fills in the ship and the amount won, while OnShow builds the
 * progress rows from the amounts in the bag. The popup can be closed by a click once its fade-in
 * has ended.
 */
#include "ui/doom_tower/fragment_box_window.h"

#include <algorithm>

#include "config/doomtower_sp_drop_raw.h"
#include "config/l_items_raw.h"
#include "config/l_ships_raw.h"
#include "config/loc.h"
#include "config/ship_info_raw.h"
#include "items/item_kinds.h"
#include "services/bag/universal_bag_service.h"
#include "services/doom_tower/doom_tower_service.h"
#include "services/service_manager.h"
#include "ui/common/items/button_ship_s.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/lobby/UI_Component_Receive_FragmentBox.h"
#include "ui/lobby/UI_Fragment_RewardProgress_Item.h"

namespace {

// Keeps each id at its first appearance, so drop rows with {5, 7} and {7, 9} give 5, 7, 9 and no
// fragment gets two progress rows.
std::vector<int> AllFragments() {
    std::vector<int> ids;
    for (const doomtower_sp_drop_raw* drop : doomtower_sp_drop_raw::GetDataList())
        for (const int id : drop->fragmente_id)
            if (!std::ranges::count(ids, id)) ids.push_back(id);
    return ids;
}

void ShowFragment(lobby::UI_Fragment_RewardProgress_Item& row, int fragmentId) {
    const int64_t amount = Service<UniversalBagService>().Data().GetItemAmount(fragmentId);
    const auto item = std::make_shared<FragmentItemData>(item_raw::GetData(fragmentId), 0);
    row.m_Progress->SetValue(static_cast<double>(amount));
    row.m_Fragment_Num->SetText(fmt::format("{}/100", amount));
    row.m_loader->SetUrl(item->CommonItemViewUrl());
    // The URL must be set first, because the cast reads the content that it loads. Content of
    // another type makes the reference cast throw std::bad_cast.
    auto& ship = dynamic_cast<common::UI_Button_Ship_S&>(*row.m_loader->Content());
    ship.SetCommonItemData(item);
    ship.SetStyleType(ItemStyleType::NoNum);
}

}  // namespace

void UIDoomTowerReceiveFragmentBox::Show(const Fragments& fragments) {
    UIWindowManager::Instance().ShowWindow<UIDoomTowerReceiveFragmentBox>(fragments);
}

void UIDoomTowerReceiveFragmentBox::Init() {
    UIWindow::Init();
    mMain->m_Title->SetText(Loc<l_items_raw>("LOC_NAME_FRAGMENT_CHEST"));
}

void UIDoomTowerReceiveFragmentBox::OnShow() {
    UIWindow::OnShow();
    mMain->m_RewardProgress->Fill<lobby::UI_Fragment_RewardProgress_Item>(AllFragments(), ShowFragment);
}

void UIDoomTowerReceiveFragmentBox::OnFadeInCompleted() {
    UIWindow::OnFadeInCompleted();
    // Waiting for the end of the fade-in keeps an early tap from closing the popup before the
    // player has seen it.
    mMain->onClick.Add(this, [this] { Hide(); });
}

// If `data` contains fragments of several ships, shows only the last.
void UIDoomTowerReceiveFragmentBox::SetData(std::any data) {
    for (const protocol::Items& entry : std::any_cast<const Fragments&>(data)) {
        item_raw* row = item_raw::GetData(static_cast<int>(entry.cfg_id()));
        const ship_info_raw* ship = row ? ship_info_raw::GetData(row->p1) : nullptr;
        // An item without a row, or whose p1 leads to no ship, is passed over and leaves the
        // labels as they are.
        if (!ship) continue;
        mMain->m_ShipName->SetText(Loc<l_ships_raw>(ship->ship_name));
        mMain->m_shipitem->SetCommonItemData(std::make_shared<FragmentItemData>(row, entry.cnt()));
    }
}

GATHERED(ServiceManager&) {
    auto& tower = Service<DoomTowerService>();
    // The subscription belongs to the service and not to a window, since it has to work while no
    // popup exists.
    tower.OnFragmentsFound.Add(&tower, UIDoomTowerReceiveFragmentBox::Show);
}

WINDOW(UIDoomTowerReceiveFragmentBox, .layer = UILayerOrder::POP, .blurred = true)
