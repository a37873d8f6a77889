/*
 * Builds the card of a battle mode and decides whether a tap on it opens a window. CreateView
 * picks the class registered for the mode's type, then UpdateItem takes a row from the list's
 * pool, fills it from the config and sets up the lock. The card keeps pointers to the config row
 * and to the pooled item, so both must outlive its use of them.
 */
#include "ui/modes/battle_mode_card.h"

#include "config/loc.h"
#include "config/mode_list_raw.h"
#include "config/pre_condition_raw.h"
#include "framework/assets/asset_paths.h"
#include "ui/common/list_transition_controller.h"
#include "ui/lobby/UI_Button_BattleMode_Item_transition.h"
#include "ui/lobby/lobby_ways.h"

namespace {

constexpr int kComingSoon = 3;  // value of the column isOpen in mode_list

}  // namespace

std::unique_ptr<UIBattleModeItemViewController> UIBattleModeItemViewController::GetViewImpl(int modeType, int subType) {
    BattleModeCards cards;
    RunGathered(cards);
    // An exact match wins over the entry for any subtype. For type 4 and subtype 2 the keys tried
    // are {4, 2} and then {4, -1}; if neither is registered, the plain card is used.
    for (const int wanted : {subType, BattleModeCards::kAnySubType})
        if (const auto found = cards.makers.find({modeType, wanted}); found != cards.makers.end())
            return found->second();
    return std::make_unique<UIBattleModeItemViewController>();
}

std::unique_ptr<UIBattleModeItemViewController> UIBattleModeItemViewController::CreateView(
    const mode_list_raw& mode, ListTransitionController& list) {
    auto card = GetViewImpl(mode.type, mode.sub_type);
    // UpdateItem is virtual, so this must run on the finished object and not in a constructor.
    card->UpdateItem(mode, list);
    return card;
}

void UIBattleModeItemViewController::UpdateItem(const mode_list_raw& mode, ListTransitionController& list) {
    auto& row = dynamic_cast<lobby::UI_Button_BattleMode_Item_transition&>(*list.AddItemFromPool());
    row.SetName(std::to_string(mode.id));
    // Stores a const mode_list_raw* in the row. The window's click handler casts to exactly this
    // type, and std::any_cast throws if the constness differs.
    row.data = mMode = &mode;
    mItem = row.m_ModeItem;
    mItem->m_c1->SetSelectedIndex(mode.type);
    mItem->m_c2->SetSelectedIndex(0);
    mItem->m_c3->SetSelectedIndex(mode.isOpen == kComingSoon);
    mItem->m_Loader_Bg->SetUrl(GlobalDefine::UI_MODE_ICON_PATH + mode.picture);
    mItem->m_title->SetText(Loc(mode.name));
    InitLock();
}

void UIBattleModeItemViewController::InitLock() {
    mItem->m_lock->SetSelectedIndex(0);
    // Without a system function no controller is created, and IsUnlocked treats a missing
    // controller as unlocked.
    if (mMode->sys_function_type <= 0) return;
    const bool isComingSoon = mMode->isOpen == kComingSoon;
    mUnlockButtonController = std::make_unique<UnlockButtonController>(
        static_cast<protocol::SystemFunctionType>(mMode->sys_function_type), mItem,
        UnlockButtonOptions{.isMarkedAsComingSoon = isComingSoon, .customRefreshButtonState = {}});
    // Correct only after the controller has been created, as a null one would count as unlocked.
    if (IsUnlocked()) return;
    // The text for a coming mode takes precedence over the number from the unlock condition. If
    // there is no condition either, the tip keeps its text.
    if (isComingSoon) mItem->m_UnlockTips->SetText(Loc("LOC_TIP_MODE_COMING_SOON"));
    else if (const auto* condition = mUnlockButtonController->GetPreConditionRaw())
        mItem->m_UnlockTips->SetText(std::to_string(condition->p1));
}

void UIBattleModeItemViewController::OnItemClicked() {
    if (IsUnlocked()) TryShowWindow();
}

void UIBattleModeItemViewController::TryShowWindow() { LobbyWays::Open(mMode->jump_to); }
