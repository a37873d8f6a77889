/*
 * Gives three boost buttons the same behaviour on a tap: each opens its own tip window and places
 * it relative to the button.
 */
#include "ui/bag/boost_buttons.h"

#include "ui/bag/boost_windows.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/shop/raid_card_bonus_panel.h"

namespace {

template <class Window>
void OpenTipOnClick(ui::Object& button, TipPlace place) {
    const float share = place == TipPlace::Middle_Middle ? 0.5f : 0;
    button.onClick.Add(&button, [&button, share] {
        // The window may appear after the tap has been handled, so the callback is guarded by the
        // button, which it holds by reference.
        const auto onShown = Guard(&button, [&button, share](Window* tip) {
            tip->SetPosition(button, {share, share}, {1, 0});
        });
        UIWindowManager::Instance().ShowWindow<Window>(onShown);
    });
}

}  // namespace

namespace common {

void UI_Button_DoubleExp::SetShowDoubleExpWindow(TipPlace place) { OpenTipOnClick<UIDoubleExpWindow>(*this, place); }

void UI_Button_ExpCoin::SetShowExpGoldWindow(TipPlace place) { OpenTipOnClick<UIExpGoldWindow>(*this, place); }

void UI_Button_RaidCardBonus::SetShowRelation(TipPlace place) {
    OpenTipOnClick<UIRaidCardBonusPanelMainWindow>(*this, place);
}

}  // namespace common
