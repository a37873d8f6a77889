/*
 * Runs the page on which a ship gains experience from other ships and from stacked items. A change
 * of selection arrives in OnSelectedItemsUpdate, which totals the experience, previews the
 * resulting level and rebuilds the consumption slots. The amount slider takes a shorter path: it
 * writes into the shared entry and refreshes the preview while the filled slots stay in place. The
 * upgrade button asks for confirmation, sends the request through the proxy, and compares the ship
 * with its earlier state to decide whether a result window is due. mLastSelectedXpItem and
 * mSliderEntry describe the same slot and must change together.
 */
#include "ui/hangar/upgrade/level_up_view.h"

#include "config/loc.h"
#include "framework/text/number_text.h"
#include "items/item_kinds.h"
#include "scenes/ships/lobby_ship_manager.h"
#include "services/hangar/ship_training_service.h"
#include "services/service_manager.h"
#include "ui/common/UI_Button_ShipWithXp.h"
#include "ui/common/ask_server.h"
#include "ui/common/items/item_button_wrappers.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/hangar/ship_develop_main_window.h"
#include "ui/hangar/upgrade/level_and_exp_view.h"
#include "ui/hangar/upgrade/level_up_proxy.h"
#include "ui/hangar/upgrade/level_up_windows.h"
#include "ui/hangar/upgrade/ship_use_questions.h"
#include "ui/hangar/upgrade/upgrade_effect.h"
#include "ui/hangar/upgrade/upgrade_price.h"
#include "ui/hangar/upgrade/upgrade_stock.h"
#include "ui/lobby/UI_ItemSlot_Skill.h"
#include "ui/lobby/UI_ShipLvUp_Main.h"

void UIShipLvUpView::Init() {
    mShipLevelAndExpView = &UIViewManager::Instance().CreateView<UIShipLevelAndExpView>(mMain->m_ShipExp);
    AddChild(*mShipLevelAndExpView, true);
    mMain->m_Button_ShipUpgrade->onClick.Add(this, [this] { OnShipLvUpButtonClick(); });
    mMain->m_Button_ShipUpgrade->AddItemChangedListener(Guard(this, &UIShipLvUpView::UpdateLvUpButton));
    // The place in the list is kept before the proxy changes mode, so that OnSelectedItemsUpdate
    // can restore it once automatic selection is off again.
    mMain->m_Btn_OneKeyUpgrade->onChanged.Add(this, [this] {
        const bool isOn = mMain->m_Btn_OneKeyUpgrade->Selected();
        if (isOn) KeepListPlace();
        mViewProxy->SetIsOneKeyLvUp(isOn);
    });
    mMain->m_Btn_I->onClick.Add(this, [] { UIWindowManager::Instance().ShowWindow<UIShipOneKeyLvupWindow>(); });

    mViewProxy = CreateProxy<ShipLvUpViewProxy>();
    Use(*mViewProxy);
    mViewProxy->OnResUpdate.Add(this, &UIShipLvUpView::UpdateLvUpButton);
}

void UIShipLvUpView::OnShow() {
    // The flag blocks the upgrade button, so each showing of the page starts with it cleared, even
    // if an earlier result window never reported its end.
    mIsPlayingLvUpAnim = false;
    UIShipMaterialPage::OnShow();
}

void UIShipLvUpView::OnShipUpdate() {
    mShipLevelAndExpView->SetShip(mShipItemData);
    mMain->m_Btn_OneKeyUpgrade->SetEnabled(mShipItemData && !mShipItemData->LevelRankAttribute().IsLevelMax);
}

void UIShipLvUpView::RefreshPageState() {
    using enum Layout::Page_c1;
    // The level limit is tested before the materials, so a ship at its limit shows that it needs a
    // rank, or is at the highest one, even when there is nothing to feed it.
    const ShipLevelRankAttribute* level = mShipItemData ? &mShipItemData->LevelRankAttribute() : nullptr;
    mMain->m_c1->SetSelectedPage(!level                ? no_ship
                                 : level->IsLevelMax   ? (level->IsRankMax ? highest : needs_rank)
                                 : Materials().empty() ? no_materials
                                                       : normal);
}

// --- Selection

void UIShipLvUpView::OnSelectedItemsUpdate() {
    // The button follows the proxy's mode here, not just the player's click, so the two agree
    // after any selection update.
    mMain->m_Btn_OneKeyUpgrade->SetSelected(mViewProxy->IsOneKeyLvUp());
    if (!mViewProxy->IsOneKeyLvUp()) RestoreListPlace();
    RefreshPageState();
    SetSelectedShipLvUpItems(ShowPreview());
}

bool UIShipLvUpView::ShowPreview() {
    // AddExp yields the ship as it would be after the gain, or nothing, which counts as not
    // reaching the limit. The proxy learns the outcome before UpdateLvUpButton asks it whether the
    // upgrade is possible.
    const int total = ShipLvUpViewProxy::GetTotalXp(mShipItemData.get(), mViewProxy->SelectedEntries());
    const auto fed = mShipLevelAndExpView->AddExp(total);
    const bool isLevelMax = fed && fed->LevelRankAttribute().IsLevelMax;
    mViewProxy->SetExpWillBeMax(isLevelMax);
    mMain->m_TotalXpAmount->SetText(total < 1 ? "" : Loc("LOC_TOTAL_XP", Utils::ToThousand(total)));
    UpdateLvUpButton();
    return isLevelMax;
}

// The slots stay empty for an automatic selection, because it may have more ships than there are slots.
void UIShipLvUpView::SetSelectedShipLvUpItems(bool isLevelMax) {
    // This must precede the return of the slots to the pool, because mLastSelectedXpItem would
    // otherwise keep pointing at a pooled slot that may be reused for another entry.
    SetLatestSelectedXpItem(nullptr, nullptr);
    mMain->m_Consume->m_list->RemoveChildrenToPool();
    if (mViewProxy->IsOneKeyLvUp()) return AddEmptySlots(true);
    // Each item slot takes over the slider as it is added, so with two item entries the later one
    // ends up selected. Ships have no amount and leave the slider alone.
    for (const ShipUpgradeItem& entry : mViewProxy->SelectedEntries()) {
        if (entry->Ship()) AddShipSlot(entry);
        else SetLatestSelectedXpItem(&AddXpSlot(entry), entry);
    }
    AddEmptySlots(isLevelMax);
}

void UIShipLvUpView::AddEmptySlots(bool isLevelMax) {
    ui::List& slots = *mMain->m_Consume->m_list;
    // Strips the blank slots left at the end by an earlier call and stops at the first filled
    // slot, where the cast fails. This lets the slider handler call the method repeatedly without
    // piling up blanks.
    while (auto* empty = dynamic_cast<lobby::UI_ItemSlot_Skill*>(slots.GetChildAt(slots.ChildCount() - 1)))
        slots.RemoveChildToPool(empty);
    const bool isClosed = isLevelMax || (mShipItemData && Materials().empty());
    mMain->m_Consume->AddEmptySlots({UpgradeSlotCount(), isClosed ? 0 : UpgradeSlotCount(), mShipItemData != nullptr});
}

void UIShipLvUpView::AddShipSlot(const ShipUpgradeItem& entry) {
    using Slot = common::UI_Button_ShipWithXp;
    auto& slot = dynamic_cast<Slot&>(*mMain->m_Consume->m_list->AddItemFromPool(Slot::kUrl));
    slot.m_ShipCard_S->SetCommonItemData(entry->Item);
    slot.m_ShipCard_S->SetCommonItemTipsType(CommonItemTipsType::None);
    slot.m_ProvideXp->SetText(
        Loc("LOC_XP_TIP", Utils::ToThousand(entry->Ship()->LevelRankAttribute().GetProvideExp())));
    // The lambda holds its own copy of the entry, because the parameter may refer to an element of
    // the selection that this very click changes.
    slot.onClick.Add(this, [this, entry] { SetItemSelected(entry, false); });
}

UIShipLvUpView::XpSlot& UIShipLvUpView::AddXpSlot(const ShipUpgradeItem& entry) {
    auto& slot = dynamic_cast<XpSlot&>(*mMain->m_Consume->m_list->AddItemFromPool(XpSlot::kUrl));
    slot.SetCommonItemData(entry->Item);
    slot.SetCommonItemTipsType(CommonItemTipsType::None);
    ShowXpAmount(slot, *entry);
    slot.onClick.Add(this, [this, &slot, entry] { OnClickXpItem(slot, entry); });
    return slot;
}

// The amount is read from the entry, so LvUpWillConsumeAmount must be set before the call. The
// experience is computed for the ship being levelled, not for the item alone.
void UIShipLvUpView::ShowXpAmount(XpSlot& slot, const ShipUpgradeItemModel& entry) const {
    const int exp = ShipLvUpViewProxy::GetXpItemProvideXp(mShipItemData.get(), entry);
    slot.SetAmount(entry.LvUpWillConsumeAmount);
    slot.m_ProvideXp->SetText(Loc("LOC_XP_TIP", Utils::ToThousand(exp)));
}

// The first click on a slot gives it the slider, and a second click on the same slot deselects the
// entry.
void UIShipLvUpView::OnClickXpItem(XpSlot& slot, const ShipUpgradeItem& entry) {
    if (&slot == mLastSelectedXpItem) SetItemSelected(entry, false);
    else SetLatestSelectedXpItem(&slot, entry);
}

void UIShipLvUpView::SetLatestSelectedXpItem(XpSlot* slot, ShipUpgradeItem entry) {
    if (mLastSelectedXpItem) mLastSelectedXpItem->SetSelected(false);
    mLastSelectedXpItem = slot;
    // The entry is stored before the slider is initialised, because the slider's callback reads
    // mSliderEntry and mLastSelectedXpItem. A null slot clears both and switches the slider's
    // controller to index 0.
    mSliderEntry = entry;
    mMain->m_ShowAmountSlider->SetSelectedIndex(slot != nullptr);
    if (!slot) return;
    slot->SetSelected(true);
    mMain->m_ItemAmountSlider->Init(mViewProxy->CalculateMaxXpItemAmount(*mShipItemData, *entry),
                                    entry->LvUpWillConsumeAmount,
                                    Guard(this, &UIShipLvUpView::OnCurrentSelectedXpItemAmountChanged), true);
}

void UIShipLvUpView::OnCurrentSelectedXpItemAmountChanged(int amount) {
    // The local copy keeps the entry alive if deselecting it rebuilds the slots and clears
    // mSliderEntry.
    const ShipUpgradeItem entry = mSliderEntry;
    if (!entry) return;
    // Zero removes the entry from the selection, so no slot remains with an amount of nothing.
    if (amount == 0) return SetItemSelected(entry, false);
    // The selection shares this entry, so ShowPreview already counts the new amount. The filled
    // slots are not rebuilt, which would replace the slot in use during a drag; just the blanks
    // depend on the new preview.
    entry->LvUpWillConsumeAmount = amount;
    ShowXpAmount(*mLastSelectedXpItem, *entry);
    RefreshMaterials();
    AddEmptySlots(ShowPreview());
}

// --- The request

void UIShipLvUpView::UpdateLvUpButton() {
    // The price covers both the fed materials and the saving of crews aboard the selected ships,
    // so it must be recomputed whenever either changes.
    ShowUpgradePrice(*mMain->m_Button_ShipUpgrade,
                     mViewProxy->GetLvUpItemCost() + PriceOfSavedCrews(mViewProxy->SelectedShips()),
                     mViewProxy->IsCanLvUp());
}

Task<> UIShipLvUpView::OnShipLvUpButtonClick() {
    if (mIsPlayingLvUpAnim) co_return;
    if (mMain->m_Button_ShipUpgrade->TryShowResNotEnoughTips()) co_return;
    if (!co_await PlayerGivesUpPreciousShips(mViewProxy->SelectedShips())) co_return;
    // Training is settled before the request and again after it, since the second call sees the
    // new level and can report that the limit has been reached.
    CheckShipTrain();
    const bool isFed = co_await mViewProxy->SendLvUpAck();
    // The main window is refreshed after a failed request too, so this stands before the check of
    // the result.
    if (auto* window = UIShipDevelopMainWindow::Current()) window->Refresh();
    if (!isFed) co_return;
    // Experience may be added without a new level: a ship that stays at level 12 gets the effect
    // but no result window.
    if (mViewProxy->BeforeShip()->LevelRankAttribute().Level() != mShipItemData->LevelRankAttribute().Level())
        ShowResult();
    CheckShipTrain();
    PlayUpgradeEffect(LobbyShipEffectType::LevelUp);
}

// Adds the experience that the ship has gained in training, and ends the training if the ship has reached its limit.
void UIShipLvUpView::CheckShipTrain() const {
    if (Service<ShipTrainingService>().IsTrainingShip(mShipItemData->Id()))
        AskServer(Service<ShipTrainingService>().SendShipTrainEndReq(mShipItemData->Id(),
                                                                     mShipItemData->LevelRankAttribute().IsLevelMax));
}

void UIShipLvUpView::ShowResult() {
    mIsPlayingLvUpAnim = true;
    mMain->m_HideRedTips->Play();
    // The ship is captured now, so the window still describes the levelled ship if the page moves
    // on to another one.
    UIWindowManager::Instance().ShowWindow<UIShipLvUpAttributeChangedWindow>(
        Guard(this, [this, ship = mShipItemData](UIShipLvUpAttributeChangedWindow* result) {
            result->SetShip(mViewProxy->BeforeShip(), ship);
            result->OnLevelUpCompleteListener.Add(this, [this] {
                mIsPlayingLvUpAnim = false;
                mMain->m_ShowRedTips->Play();
            });
        }));
}

SHIP_PAGE(UIShipLvUpView, Level)
