#include "ui/hangar/upgrade/rank_up_view.h"

#include "items/item_kinds.h"
#include "items/prices.h"
#include "scenes/ships/lobby_ship_manager.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/hangar/ship_develop_main_window.h"
#include "ui/hangar/upgrade/immediate_rank_up_window.h"
#include "ui/hangar/upgrade/rank_up_proxy.h"
#include "ui/hangar/upgrade/rank_up_result_window.h"
#include "ui/hangar/upgrade/ship_use_questions.h"
#include "ui/hangar/upgrade/upgrade_effect.h"
#include "ui/hangar/upgrade/upgrade_price.h"
#include "ui/hangar/upgrade/upgrade_stock.h"
#include "ui/lobby/UI_ShipRankUp_Main.h"

void UIShipRankUpView::Init() {
    mMain->m_Button_ShipUpgrade->onClick.Add(this, [this] { OnRankLvUpButtonClick(); });
    mMain->m_Button_ShipUpgrade->AddItemChangedListener(Guard(this, &UIShipRankUpView::UpdateRankUpButton));
    mMain->m_Button_ImmediateRankUp->onClick.Add(
        this, [] { UIWindowManager::Instance().ShowWindow<UIShipImmediateRankUpWindow>(); });

    mViewProxy = CreateProxy<ShipRankUpViewProxy>();
    Use(*mViewProxy);
    mViewProxy->OnResUpdate.Add(this, &UIShipRankUpView::UpdateRankUpButton);
}

void UIShipRankUpView::OnShow() {
    mIsPlayingRankUpAnim = false;
    UIShipMaterialPage::OnShow();
}

// --- Updates from the proxy

void UIShipRankUpView::OnShipUpdate() {
    using enum Layout::Page_c1;
    const ShipItemData* ship = mShipItemData.get();
    mMain->m_StarTips->SetVisible(ship != nullptr);
    if (!ship) return mMain->m_c1->SetSelectedPage(nothing);
    const ShipLevelRankAttribute& level = ship->LevelRankAttribute();
    mMain->m_c1->SetSelectedPage(level.IsRankMax ? highest : level.IsLevelMax ? ready : needs_level);
    mMain->m_StarTips->SetStars(level.Rank(), ship->AscensionLevel(), ship->BlessingLv());
    mMain->m_StarTips->SetWaitingRankUp(IsReadyToRankUp(*ship));
}

void UIShipRankUpView::OnSelectedItemsUpdate() {
    const ShipItemData* ship = mShipItemData.get();
    if (ship && Materials().empty() && !ship->LevelRankAttribute().IsRankMax)
        mMain->m_c1->SetSelectedPage(Layout::Page_c1::nothing);
    const bool takesSome = ship && IsReadyToRankUp(*ship) && !Materials().empty();
    const ConsumeSlots slots{.count = UpgradeSlotCount(),
                             .open = takesSome ? ship->Star() : 0,
                             .marksNext = true,
                             .rank = takesSome ? ship->Star() : 0};
    mMain->m_Consume->Show(mViewProxy->SelectedItems(), slots, Guard(this, &UIShipRankUpView::PutBack));
    mMain->m_HasShip->SetSelectedIndex(ship != nullptr);
    UpdateRankUpButton();
}

void UIShipRankUpView::UpdateRankUpButton() {
    ShowUpgradePrice(*mMain->m_Button_ShipUpgrade,
                     ship_rank_info::GetCostItem(mShipItemData.get()) + PriceOfSavedCrews(mViewProxy->SelectedShips()),
                     mViewProxy->IsCanRankUp());
}

// --- The request

Task<> UIShipRankUpView::OnRankLvUpButtonClick() {
    if (mIsPlayingRankUpAnim) co_return;
    if (mMain->m_Button_ShipUpgrade->TryShowResNotEnoughTips()) co_return;
    if (!co_await PlayerGivesUpPreciousShips(mViewProxy->SelectedShips())) co_return;
    if (!co_await mViewProxy->SendRankUpAck()) co_return;
    UIShipDevelopMainWindow* window = UIShipDevelopMainWindow::Current();
    if (mViewProxy->BeforeShip()->Star() != mShipItemData->Star()) {
        mIsPlayingRankUpAnim = true;
        mMain->m_HideRedTips->Play();
        if (window) window->PlayWindowAnimation(true, Guard(this, &UIShipRankUpView::ShowResult));
        co_return PlayUpgradeEffect(LobbyShipEffectType::RankUp);
    }
    if (window) window->Refresh();
    PlayUpgradeSound();
}

void UIShipRankUpView::ShowResult() {
    UIWindowManager::Instance().ShowWindow<UIShipRankUpAttributeChangedWindow>(
        Guard(this, [this, ship = mShipItemData](UIShipRankUpAttributeChangedWindow* result) {
            result->SetShip(mViewProxy->BeforeShip(), ship);
            result->OnRankUpCompleteListener.Add(this, &UIShipRankUpView::OnRankUpCompleteFadeOut);
        }));
}

void UIShipRankUpView::OnRankUpCompleteFadeOut() {
    UIShipDevelopMainWindow* window = UIShipDevelopMainWindow::Current();
    if (!window) return;
    window->Refresh();
    Refresh();
    window->PlayWindowAnimation(false, Guard(this, [this] { mIsPlayingRankUpAnim = false; }));
    mMain->m_ShowRedTips->Play();
}

SHIP_PAGE(UIShipRankUpView, Rank)
