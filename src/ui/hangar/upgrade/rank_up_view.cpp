#include "ui/hangar/upgrade/rank_up_view.h"

#include "items/prices.h"
#include "protocol/ship/ship_levels.pb.h"
#include "scenes/ships/lobby_ship_manager.h"
#include "ui/common/common_message_box.h"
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
    mViewProxy->OnShipUpdate.Add(this, &UIShipRankUpView::OnShipUpdate);
    mViewProxy->OnAllAvailableRankUpItemsUpdate.Add(this, &UIShipRankUpView::OnAllAvailableRankUpItemsUpdate);
    mViewProxy->OnSelectedRankUpItemsUpdate.Add(this, &UIShipRankUpView::OnSelectedRankUpItemsUpdate);
    mViewProxy->OnShipRankUpRsp.Add(this, &UIShipRankUpView::OnShipRankUpRsp);
    mViewProxy->OnResUpdate.Add(this, &UIShipRankUpView::UpdateRankUpButton);
}

void UIShipRankUpView::OnShow() {
    mViewProxy->Show();
    mIsPlayingRankUpAnim = false;
    if (mViewProxy->IsShipNull() && IsStillOwned(mShipItemData)) Refresh();  // another screen has been over it
}

void UIShipRankUpView::OnHide() { mViewProxy->Hide(); }

void UIShipRankUpView::SetShip(const std::shared_ptr<ShipItemData>& ship) {
    if (const auto sortType = ChosenSortType()) mViewProxy->SetSortType(*sortType);
    mViewProxy->SetShip(ship);
}

bool UIShipRankUpView::CheckCanSelectMoreItem() { return mViewProxy->CheckCanSelectMoreItem(); }

void UIShipRankUpView::SetItemSelected(const ShipUpgradeItem& entry, bool selected) {
    mViewProxy->SetShipRankUpItemSelected(entry, selected);
}

void UIShipRankUpView::OnShipSortOrder(ShipsOrderType sortType) { mViewProxy->SetShipSortType(sortType); }

// --- What the proxy tells

void UIShipRankUpView::OnShipUpdate(const std::shared_ptr<ShipItemData>& ship) {
    using enum Layout::Page_c1;
    mShipItemData = ship;
    mMain->m_StarTips->SetVisible(ship != nullptr);
    if (auto* window = UIShipDevelopMainWindow::Current()) window->UpdateShipPowerRank(ship);
    if (!ship) return mMain->m_c1->SetSelectedPage(nothing);
    const ShipLevelRankAttribute& level = ship->LevelRankAttribute();
    mMain->m_c1->SetSelectedPage(level.IsRankMax ? highest : level.IsLevelMax ? ready : needs_level);
    mMain->m_StarTips->SetStars(level.Rank(), ship->AscensionLevel(), ship->BlessingLv());
    mMain->m_StarTips->SetWaitingRankUp(IsReadyToRankUp(*ship));
}

void UIShipRankUpView::OnAllAvailableRankUpItemsUpdate(const ShipUpgradeItems& entries) {
    ShowMaterials(entries);
    if (entries.empty() && !mViewProxy->IsShipNull()) mMain->m_c1->SetSelectedPage(Layout::Page_c1::nothing);
}

void UIShipRankUpView::OnSelectedRankUpItemsUpdate() {
    const ShipItemData* ship = mShipItemData.get();
    const bool takesSome = ship && IsReadyToRankUp(*ship) && !Materials().empty();
    const ConsumeSlots slots{.count = UpgradeSlotCount(),
                             .open = takesSome ? ship->Star() : 0,
                             .marksNext = true,
                             .rank = takesSome ? ship->Star() : 0};
    mMain->m_Consume->Show(mViewProxy->SelectedRankUpItems(), slots,
                           Guard(this, [this](const std::shared_ptr<CommonItemData>& item) {
                               if (const auto entry = FindUpgradeItem(Materials(), item)) SetItemSelected(entry, false);
                           }));
    mMain->m_HasShip->SetSelectedIndex(ship != nullptr);
    UpdateRankUpButton();
}

void UIShipRankUpView::UpdateRankUpButton() {
    ShowUpgradePrice(*mMain->m_Button_ShipUpgrade, ship_rank_info::GetCostItem(mShipItemData.get()),
                     mViewProxy->IsCanRankUp());
}

// --- The request

Task<> UIShipRankUpView::OnRankLvUpButtonClick() {
    if (mIsPlayingRankUpAnim) co_return;
    if (!co_await PlayerGivesUpPreciousShips(mViewProxy->SelectedRankUpItems())) co_return;
    if (!mMain->m_Button_ShipUpgrade->TryShowResNotEnoughTips()) mViewProxy->SendRankUpAck();
}

void UIShipRankUpView::OnShipRankUpRsp(protocol::RetCode ret) {
    if (CommonMessageBoxData::TryShowServerErrorMessageBox<protocol::ShipRankLvUpAckMsg>(ret, "LOC_ERROR")) return;
    UIShipDevelopMainWindow* window = UIShipDevelopMainWindow::Current();
    if (mShipItemData && mViewProxy->BeforeShip()->Star() != mShipItemData->Star()) {
        mIsPlayingRankUpAnim = true;
        mMain->m_HideRedTips->Play();
        if (window) window->PlayWindowAnimation(true, Guard(this, &UIShipRankUpView::ShowResult));
        return PlayUpgradeEffect(LobbyShipEffectType::RankUp);
    }
    if (window) window->Refresh();
    Refresh();
    PlayUpgradeSound();
}

void UIShipRankUpView::ShowResult() {
    UIWindowManager::Instance().ShowWindow<UIShipRankUpAttributeChangedWindow>(
        {}, Guard(this, [this, ship = mShipItemData](UIShipRankUpAttributeChangedWindow* result) {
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
