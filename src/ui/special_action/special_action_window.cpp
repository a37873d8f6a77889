/*
 * Shows the special actions as cards placed over points of a map scene, in a normal and a
 * limited-time variant. The variant is held by SpecialActionService, not by the window, so it has
 * to be set before the window opens; title, scene, card look and click handling all follow it. A
 * repeating timer makes the proxy rebuild its models, and the proxy's event then makes the window
 * refill and place the cards. The answer to a temporary unlock takes a shorter path and refreshes
 * a single card. A card and its model share the same index, and this link must hold wherever
 * either is touched.
 */
#include "ui/special_action/special_action_window.h"

#include "config/localized_units.h"
#include "config/special_action_info_raw.h"
#include "framework/assets/asset_paths.h"
#include "framework/time_manager.h"
#include "protocol/battle/special_action.pb.h"
#include "scenes/battle_mode_map.h"
#include "services/service_manager.h"
#include "ui/common/toast.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/lobby/UI_SpecialAction_Item.h"
#include "ui/lobby/UI_SpecialAction_Main.h"
#include "ui/lobby/lobby_window.h"
#include "ui/modes/back_to_page.h"
#include "ui/special_action/level_select_window.h"
#include "ui/special_action/operator_offers.h"
#include "ui/special_action/unlock_tips_window.h"

namespace {

// Gives the time until the next activity of this action starts, or a plain closed text if none is
// known.
std::string ReasonOfClosed(const special_action_info_raw& action) {
    const ActivityInfo* next = SpecialActionService::NextLimitTimeActivity(action.id);
    return next ? Loc("LOC_SPECIAL_ACTION_LIMITED_NEXT", HotfixUtils::TimeToLocString(next->StartLeftTime()))
                : Loc("LOC_SPECIAL_ACTION_LIMITED_CLOSED");
}

// Each badge needs both its config and its activity. If either is absent the controller goes to 0
// and the texts are left alone, which also clears a badge whose activity has ended since the last
// refresh.
void ShowBadges(lobby::UI_SpecialAction_Item& card, const ActionInfoItemModel& model) {
    const bool hasFever = model.DropFeverActivityConfig && model.DropFeverActivityInfo;
    card.m_c_DropFever->SetSelectedIndex(hasFever);
    if (hasFever) {
        card.m_DropRate->SetText(Loc("LOC_DROP_FEVER_RATE", model.DropFeverActivityConfig->value()));
        card.m_DropFeverCountDown->SetText(OfferEndsIn(*model.DropFeverActivityInfo));
        card.m_SetIconLoader->SetUrl(IconOfDropFever(*model.DropFeverActivityConfig));
    }
    const bool hasRaid = model.SuperRaidActivityConfig && model.SuperRaidActivityInfo;
    card.m_c_SuperRaid->SetSelectedIndex(hasRaid);
    if (hasRaid) {
        card.m_SuperRaidRate->SetText(Loc("LOC_SUPER_RAID_TIMES", model.SuperRaidActivityConfig->rate()));
        card.m_SuperRaidCountDown->SetText(OfferEndsIn(*model.SuperRaidActivityInfo));
    }
}

}  // namespace

void UISpecialActionWindow::Show(SpecialActionSubType subType) {
    // Set before navigating, because GetLoadSceneName() and TopBar() read it from the service.
    Service<SpecialActionService>().SetSpecialActionSubType(subType);
    UIWindowManager::Instance().NavToShowWindow<UISpecialActionWindow>();
}

// Doesn't touch the sub type, so the window returns with the one that the service still holds.
void UISpecialActionWindow::BackShow() { BackToPage<UISpecialActionWindow>(); }

bool UISpecialActionWindow::IsLimitTime() {
    return Service<SpecialActionService>().SubType() == SpecialActionSubType::LimitTime;
}

void UISpecialActionWindow::BuildMarkers() { mProxy->InitActionInfos(Service<SpecialActionService>().SubType()); }

LobbyCommonTopBar UISpecialActionWindow::TopBar() {
    return LobbyCommonTopBar().SetLocId(
        IsLimitTime() ? "LOC_LIMIT_TIME_MODE_SPECIAL_ACTION" : "LOC_MODE_SPECIAL_ACTION",
        Guard(this, &UISpecialActionWindow::Back));
}

std::string UISpecialActionWindow::GetLoadSceneName() const {
    return IsLimitTime() ? GlobalDefine::LIMIT_TIME_SPEICAL_ACTION_SCENE_NAME : GlobalDefine::SPEICAL_ACTION_SCENE_NAME;
}

void UISpecialActionWindow::Init() {
    UIMapWindow::Init();
    mMain->m_Campaigns->takesOnlyTaps = true;
    mProxy = CreateProxy<SpecialActionWindowProxy>();
    mProxy->OnActionItemsUpdate.Add(this, &UISpecialActionWindow::OnActionItemsUpdate);
    mProxy->OnActionItemUpdate.Add(this, &UISpecialActionWindow::OnActionItemUpdate);
    mMain->m_Btn_Base->onClick.Add(this, [] { UIWindowManager::Instance().NavBackToShowWindow<UILobbyWindow>(); });
}

void UISpecialActionWindow::OnShow() {
    UIMapWindow::OnShow();
    Listen(Service<SpecialActionService>().OnUnlockTempSpecialActionAckMsgRsp,
           [this](const protocol::UnlockTempSpecialActionAckMsg& answer) { mProxy->OnUnlocked(answer); });
    // The same rebuild keeps the countdown texts on the cards moving.
    Every(1000, &UISpecialActionWindow::BuildMarkers);  // actions open and close while the window is shown
}

// --- The cards

lobby::UI_SpecialAction_Item& UISpecialActionWindow::Card(int index) const {
    // The cast is to a reference, so a child of another type throws std::bad_cast; the list may
    // hold nothing but action cards.
    return dynamic_cast<lobby::UI_SpecialAction_Item&>(*mMain->m_Campaigns->GetChildAt(index));
}

void UISpecialActionWindow::OnActionItemsUpdate() {
    const int count = static_cast<int>(mProxy->ActionInfoItemModelList().size());
    // Cards are added but not removed. With 5 cards and 3 models, cards 3 and 4 are hidden below
    // and can be used again later.
    while (mMain->m_Campaigns->ChildCount() < count)
        mMain->m_Campaigns->AddChild(ui::CreateAs<ui::Component>(lobby::UI_SpecialAction_Item::kUrl));
    for (int index = 0; index < mMain->m_Campaigns->ChildCount(); ++index) {
        if (index < count) OnActionItemUpdate(index);
        else Card(index).SetVisible(false);
    }
    // Comes last, since it needs a card for each model.
    PlaceMarkers();
}

void UISpecialActionWindow::OnActionItemUpdate(int index) {
    const ActionInfoItemModel& model = mProxy->ActionInfoItemModelList()[index];
    lobby::UI_SpecialAction_Item& card = Card(index);
    card.SetName(std::to_string(model.ActionInfoRaw->id));
    card.SetVisible(model.IsShown());
    // Reset before the variant is drawn, because ShowLimitTimeAction() hides the lock of a closed
    // action and the card may have been closed at the last refresh.
    card.m_Lock->SetVisible(true);
    if (IsLimitTime()) ShowLimitTimeAction(card, model);
    else ShowAction(card, model);
    card.m_AcitonName->SetText(model.ActionName);
    card.m_Icon->SetUrl(GlobalDefine::UI_SPECIAL_ACTION_ICON_PATH + model.ActionInfoRaw->icon);
    // Captures the index and looks the model up on click. A captured reference would dangle, as
    // each rebuild clears the model list.
    card.onClick.Add(this, [this, index] { OnActionClick(mProxy->ActionInfoItemModelList()[index]); });
}

void UISpecialActionWindow::PlaceMarkers() {
    // The index advances in the initializer of the if, so it also counts models without a point
    // and stays in step with the cards.
    for (int index = 0; const ActionInfoItemModel& model : mProxy->ActionInfoItemModelList())
        if (lobby::UI_SpecialAction_Item& card = Card(index++); model.PointConfig)
            PlaceOverPoint(card, *model.PointConfig);
}

void UISpecialActionWindow::ShowLimitTimeAction(lobby::UI_SpecialAction_Item& card, const ActionInfoItemModel& model) {
    using State = lobby::UI_SpecialAction_Item::Page_c1;
    const bool isRunning = model.IsLimitTimeRunning();
    // This variant doesn't call ShowBadges(), so both badges are switched off here.
    card.m_c_DropFever->SetSelectedIndex(0);
    card.m_c_SuperRaid->SetSelectedIndex(0);
    card.m_c1->SetSelectedPage(isRunning ? State::timed : State::closed);
    if (!isRunning) {
        card.m_Lock->SetVisible(false);
        card.m_UnlockTips->SetText(ReasonOfClosed(*model.ActionInfoRaw));
    } else {
        card.m_CountDown->m_title->SetText(OfferEndsIn(*model.LimitTimeActivityInfo));
    }
    card.m_ActionIcon->SetUrl(GlobalDefine::UI_SHIP_L_ICON_PATH +
                              (isRunning ? model.ActionInfoRaw->boss_icon : "ICON_LimitDungeonWait"));
}

// Draws a card of the normal variant. The closed page takes precedence; an open action shows the
// timed page if it has an end time and the plain open page if EndTime is 0.
void UISpecialActionWindow::ShowAction(lobby::UI_SpecialAction_Item& card, const ActionInfoItemModel& model) {
    using State = lobby::UI_SpecialAction_Item::Page_c1;
    // An Iron Twins card is visible only while the action is open, as IsShown() demands, so its
    // page depends on the unlock condition instead.
    const bool isOpen =
        SpecialActionService::IsIronTwins(model.ActionInfoRaw->id) ? model.IsConditionUnlock : model.IsOpen;
    card.m_c1->SetSelectedPage(!isOpen ? State::closed : model.EndTime < 1 ? State::open : State::timed);
    card.m_UnlockTips->SetText(model.OpenLockedTips);
    // With an end time of 1000 and a server time of 940, the text stands for 60 seconds.
    card.m_CountDown->m_title->SetText(HotfixUtils::TimeToLocString(model.EndTime - ServerNow()));
    ShowBadges(card, model);
    card.m_ActionIcon->SetUrl(GlobalDefine::UI_SHIP_L_ICON_PATH + model.ActionInfoRaw->boss_icon);
}

// The checks run from the outside in: a limited-time action must be running, a normal one must be
// open, and then the player must meet its condition. A closed normal action offers the temporary
// unlock, whereas the other refusals just show a toast. The level selection opens when all of them
// pass.
void UISpecialActionWindow::OnActionClick(const ActionInfoItemModel& model) {
    if (IsLimitTime() && !model.IsLimitTimeRunning()) return Toast().Set(ReasonOfClosed(*model.ActionInfoRaw)).Show();
    if (!IsLimitTime() && !model.IsOpen) return UISpecialActionUnlockTipsWindow::ShowFor(*model.ActionInfoRaw);
    if (!model.IsConditionUnlock) return Toast().Set(model.PreConditionDesc).Show();
    UISpecialActionLevelSelectWindow::Show(*model.ActionInfoRaw);
}

WINDOW(UISpecialActionWindow)
