/*
 * Asks the player whether to pay an item to open a closed special action. ShowFor() opens the
 * window and hands it the action and a callback; the open button then sends the request and waits
 * for the server's answer. The window closes after that answer, or earlier if the action turns out
 * to be open by other means.
 */
#include "ui/special_action/unlock_tips_window.h"

#include "config/l_levels_raw.h"
#include "config/loc.h"
#include "config/special_action_info_raw.h"
#include "framework/assets/asset_paths.h"
#include "items/item_kinds.h"
#include "protocol/battle/special_action.pb.h"
#include "services/service_manager.h"
#include "services/special_action/special_action_service.h"
#include "ui/common/ask_server.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/lobby/UI_SpecialAction_UnlockTips_Main_Transition.h"

void UISpecialActionUnlockTipsWindow::ShowFor(const special_action_info_raw& action, Callback<void()> onBought) {
    UIWindowManager::Instance().ShowWindow<UISpecialActionUnlockTipsWindow>(
        Unguarded([&action, onBought](UISpecialActionUnlockTipsWindow* tips) {
            tips->SetSpecialAction(action);
            tips->mOnBought = onBought;
        }));
}

void UISpecialActionUnlockTipsWindow::Init() {
    UIWindow::Init();
    lobby::UI_SpecialAction_UnlockTips_Main& box = *mMain->m_SpecialAction_UnlockTips_Main;
    HideOnClick({mMain->m_Bg, box.m_n0->m_Button_Close, box.m_Button_Cancel});
    box.m_Button_Open->AddClickListener(Guard(this, [this](ui::EventContext&) { Unlock(); }));
}

void UISpecialActionUnlockTipsWindow::SetSpecialAction(const special_action_info_raw& action) {
    mAction = &action;
    lobby::UI_SpecialAction_UnlockTips_Main& box = *mMain->m_SpecialAction_UnlockTips_Main;
    box.m_SpecialAction_UnlockTips->SetText(Loc("LOC_SPECIAL_ACTION_UNLOCK_DESC", Loc<l_levels_raw>(action.name)));
    box.m_ActionIcon->SetUrl(GlobalDefine::UI_SHIP_L_ICON_PATH + action.boss_icon);
    box.m_Button_Open->SetUniversalItem(
        std::make_shared<UniversalItemData>(action.unlock_item, action.unlock_item_count));
    // Must follow SetUniversalItem(), because it judges the price that the button currently holds.
    box.m_Button_Open->CheckUniversalItemEnough();
    // Hides the offer once the service reports the action as open, for example when its weekday
    // begins while the window is shown.
    Watch([&action] { return Service<SpecialActionService>().IsSpecialActionOpen(action).isOpen; },
          &UISpecialActionUnlockTipsWindow::Hide);
}

// Hides the window whether or not the purchase succeeded, but calls back only on success. The
// callback comes after Hide(), so it can open another window without this one in front.
Task<> UISpecialActionUnlockTipsWindow::Unlock() {
    const auto bought =
        co_await AskServer(Service<SpecialActionService>().SendUnlockTempSpecialActionReqMsg(mAction->id));
    Hide();
    if (bought) mOnBought();
}

WINDOW(UISpecialActionUnlockTipsWindow, .layer = UILayerOrder::POP, .blurred = true)
