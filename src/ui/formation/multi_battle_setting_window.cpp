/*
 * Collects the options for a series of battles, saves them and asks the service to start the
 * series. SetInfo stores the team and level and fills the controls from the saved setting;
 * SetProxy adds what depends on the formation's model. A tap on start writes the controls back and
 * sends the request, and OnStartAnswer closes the window only if the request succeeded. Until
 * then, hiding the window ends the series.
 */
#include "ui/formation/multi_battle_setting_window.h"

#include "config/item_raw.h"
#include "config/loc.h"
#include "config/shop_raw.h"
#include "items/item_kinds.h"
#include "services/battle/battle_info_manager.h"
#include "services/battle/super_raid_service.h"
#include "services/service_manager.h"
#include "ui/common/common_message_box.h"
#include "ui/common/ui_loading.h"
#include "ui/formation/formation_proxy.h"
#include "ui/formation/multi_battle_queue_window.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/lobby/UI_MultiBattleMain_Transition.h"

void UIMultiBattleSettingWindow::Init() {
    UIWindow::Init();
    mMultiBattleService = ServiceManager::Instance().GetService<MultiBattleService>();
    auto& body = *mMain->m_Multi_Battle_Main;
    HideOnClick({body.m_bg->m_Button_Close});
    body.m_ButtonStartBattle->onClick.Add(this, &UIMultiBattleSettingWindow::OnStartClick);
    body.m_ButtonEditQueue->onClick.Add(this, &UIMultiBattleSettingWindow::OnEditQueueClick);
    body.m_EnableSuperRaid->onChanged.Add(this, [this, &body] {
        // The service is updated before the callback runs, so a listener that asks the service
        // sees the new choice.
        Service<SuperRaidService>().SetSelected(body.m_EnableSuperRaid->Selected());
        OnSuperRaidSelectionChanged(body.m_EnableSuperRaid->Selected());
    });
}

// Cancels the series if the player has not started it. Otherwise, the next single battle would belong to it.
void UIMultiBattleSettingWindow::OnHide() {
    UIWindow::OnHide();
    if (!mHasBegun) mMultiBattleService->OnMultiBattleEnd();
}

void UIMultiBattleSettingWindow::SetInfo(protocol::BattleModeType modeType, int maxBattleNumber, int maxSlots,
                                         FormationSlots playerShipFormation, MultiBattleService::Level levelRawData) {
    using Mode = lobby::UI_MultiBattleMain::Page_BattleMode;
    auto& body = *mMain->m_Multi_Battle_Main;
    mCurrentMaxFormationSlot = maxSlots;
    mCurrentPlayerFormationInfo = std::move(playerShipFormation);
    mCurrentLevelRawData = levelRawData;
    // In other modes the saved values of three options are ignored: playing on at maximum level is
    // on, refilling is off and no rank is sold. Only the choice to go on after a defeat is still
    // read from the setting.
    const bool hasOptions = BattleModeTypeExtension::IsCampaignOrSpecialAction(modeType);
    body.m_BattleMode->SetSelectedPage(!hasOptions                                ? Mode::other
                                       : modeType == protocol::BattleModeCampaign ? Mode::campaign
                                                                                  : Mode::special_action);
    SetMultiBattleMaxLimit(maxBattleNumber);

    // Must come before the setting is read, because the controls below are filled from it.
    mMultiBattleService->InitSetting(modeType);
    const MultiBattleSetting& setting = mMultiBattleService->Setting();
    body.m_KeepPlayWhenLvMax->SetSelected(!hasOptions || setting.KeepPlayingWhenAllMax);
    body.m_KeepPlayWhenLose->SetSelected(setting.KeepPlayingWhenLose);
    body.m_AutoRefillEnegy->SetSelected(hasOptions && setting.AutoRefillEnergy);
    body.m_EnableSuperRaid->SetSelected(Service<SuperRaidService>().Selection());
    body.m_AutoSellByRank->Init(hasOptions ? setting.AutoSellRankList : std::vector<uint32_t>());
}

void UIMultiBattleSettingWindow::SetMultiBattleMaxLimit(int maxLimit) {
    mMain->m_Multi_Battle_Main->m_AmountSetting->Init(maxLimit, 1, -1);
}

void UIMultiBattleSettingWindow::SetProxy(BattleFormationViewProxy& proxy) {
    mProxy = &proxy;
    // The condition becomes index 1 if the level allows super raids and their activity is open,
    // otherwise 0.
    mMain->m_Multi_Battle_Main->m_ShowSuperRaid->SetSelectedIndex(
        proxy.Model.CanUseSuperRaid && Service<SuperRaidService>().IsSuperRaidActivityOpen());
    // Each lookup depends on the one before, and a null at any step leaves the option's text as it
    // was. The text gets the total amount and the price: if p2 is 60 and the shop entry gives 2
    // packs, the total is 120.
    const shop_raw* refill = proxy.Model.NeedRes ? shop_raw::GetData(proxy.Model.NeedRes->CfgId()) : nullptr;
    const item_raw* pack = refill ? item_raw::GetData(refill->goods_item_id) : nullptr;
    if (pack)
        mMain->m_Multi_Battle_Main->m_AutoRefillEnegy->SetText(
            Loc("LOC_MULTI_BATTLE_REFILL", pack->p2 * refill->goods_item_amount, refill->price_item_amount));
}

void UIMultiBattleSettingWindow::OnStartClick() {
    const auto& body = *mMain->m_Multi_Battle_Main;
    // Replaces the whole setting, so a field that is not named here returns to its default.
    mMultiBattleService->Setting() = {.KeepPlayingWhenLose = body.m_KeepPlayWhenLose->Selected(),
                                      .KeepPlayingWhenAllMax = body.m_KeepPlayWhenLvMax->Selected(),
                                      .AutoRefillEnergy = body.m_AutoRefillEnegy->Selected(),
                                      .MultiBattleNumber = body.m_AmountSetting->CurrentAmount(),
                                      .AutoSellRankList = body.m_AutoSellByRank->GetSelectedList(),
                                      .IsDirty = true};
    // Saved before the checks below, so the choices are kept even if the supply tips stop the
    // start.
    mMultiBattleService->SaveSetting();
    // A non-null mStarting means that a request is still waiting for its answer, so a second tap
    // sends nothing.
    if (mStarting || mProxy->TryShowSupplyTips()) return;
    // Set before the request is sent, because OnStartAnswer is what clears it.
    mStarting = std::make_shared<BusyIndicator>();
    mMultiBattleService->StartMultiBattle(mCurrentMaxFormationSlot, mCurrentPlayerFormationInfo, mCurrentLevelRawData,
                                          Guard(this, &UIMultiBattleSettingWindow::OnStartAnswer));
}

// The formation window also receives this answer: it starts the battle or shows the error.
void UIMultiBattleSettingWindow::OnStartAnswer(protocol::RetCode code) {
    // Cleared on failure as well, so the player can try again from the open window.
    mStarting = nullptr;
    if (code != protocol::RcOk) return;
    // Must be set before Hide, since OnHide would otherwise end the series that has just started.
    mHasBegun = true;
    if (mProxy) mProxy->SaveFormation();
    Hide();
}

void UIMultiBattleSettingWindow::OnEditQueueClick() {
    using Queue = UIMultiBattleSelectShipQueueWindow;
    // The queue window opens only if the service accepts this slot limit and team; otherwise a
    // message explains the refusal.
    if (!MultiBattleService::CanSetShipQueue(mCurrentMaxFormationSlot, mCurrentPlayerFormationInfo))
        return CommonMessageBoxData().SetLocId("", "LOC_MULTI_BATTLE_SHIP_QUEUE_CANNOT_USE_TIPS").Show();
    // The new window receives the slots that were given to SetInfo, which it uses to leave out
    // ships already in the team.
    UIWindowManager::Instance().ShowWindow<Queue>(
        Guard(this, [this](Queue* queue) { queue->SetCurrentFormation(mCurrentPlayerFormationInfo); }));
}

WINDOW(UIMultiBattleSettingWindow, .layer = UILayerOrder::POP)
