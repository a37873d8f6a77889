/*
 * Fills the banner from a tips event and leads the player to the page where the suggested ship can
 * be improved. SetShip stores the data, and a click uses it to choose between the crew page and
 * the development page. OnJumpEnd then hands over the ship, whether the page was already open or
 * had to be reached by a jump.
 */
#include "ui/bag/strengthen_tips_window.h"

#include "items/ship_item_data.h"
#include "ui/common/UI_StrengthenTips_Transition.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/hangar/set_ship_item_data.h"
#include "ui/jump/jump_guide_controller.h"

namespace {

// Pairs a page's URL, which tells whether it is already open, with the jump that leads there.
struct WayToStrength {
    const char* url;
    const char* jump;
};
constexpr WayToStrength kToCrews{"ui://jazmt9m8w5l3fz9w", "Crew_Equip"};
constexpr WayToStrength kToDevelopment{"ui://jazmt9m8i361fzdo", "Ship_Strengthen"};

}  // namespace

void UIStrengthenTipsWindow::Init() {
    UIWindow::Init();
    EnableTouchableOnPlayTransition = true;  // the player can tap elsewhere while the banner appears
    mMain->m_StrengthenTips->onClick.Add(this, &UIStrengthenTipsWindow::OnTipsClick);
}

void UIStrengthenTipsWindow::SetData(const TipsEvent& event) {
    if (event.EventType != TipsEventType::BATTLE_FAILED) return;
    // The pointer form of any_cast gives null for another type instead of throwing, so an event
    // without ship data clears the stored data.
    const auto* data = std::any_cast<StrengthenTipsData>(&event.Data);
    SetShip(data ? std::optional(*data) : std::nullopt);
}

void UIStrengthenTipsWindow::SetShip(std::optional<StrengthenTipsData> data) {
    mStrengthenTipsData = data;
    if (!data || !data->Ship) return;
    common::UI_StrengthenTips& banner = *mMain->m_StrengthenTips;
    banner.m_Button_Ship_S->SetCommonItemData(data->Ship);
    banner.m_Button_Ship_S->SetCommonItemTipsType(CommonItemTipsType::None);
    // Index 0 stands for missing crew and 1 for the other case.
    banner.m_c1->SetSelectedIndex(!data->NeedInstallCrew);
}

void UIStrengthenTipsWindow::OnTipsClick() {
    if (!mStrengthenTipsData) return;
    Hide();
    const WayToStrength& way = mStrengthenTipsData->NeedInstallCrew ? kToCrews : kToDevelopment;
    UIWindow* current = UIWindowManager::Instance().GetCurrentNavigationWindow(UILayerOrder::DEFAULT);
    if (current && current->Url() == way.url) return OnJumpEnd(current, mStrengthenTipsData->Ship);
    // The callback copies the ship pointer and not `this`, so it doesn't depend on the banner,
    // which is already hidden.
    JumpGuideController::Instance().StartJump(
        way.jump, Unguarded([ship = mStrengthenTipsData->Ship](UIWindow* reached) { OnJumpEnd(reached, ship); }));
}

void UIStrengthenTipsWindow::OnJumpEnd(UIWindow* window, const std::shared_ptr<ShipItemData>& ship) {
    // A null window or a page without this interface makes the cast null, and the ship is then not
    // passed on.
    if (auto* page = dynamic_cast<ISetShipItemData*>(window); page && ship) page->SetShip(ship);
}

WINDOW(UIStrengthenTipsWindow, .layer = UILayerOrder::MESSAGE_BOX)
