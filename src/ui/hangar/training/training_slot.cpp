/*
 * Draws one training slot and sends the requests to unlock or upgrade the slot or to level up its
 * ship. The selected page of m_c1 doubles as the slot's state: UpdateShipData chooses it from the
 * service's data, and the panel, the glow and RefreshExp read it back, so it has to be set before
 * they run. RefreshExp can be called repeatedly and turns a training slot into a ready one by
 * itself. The requests don't redraw the slot; that takes another call of UpdateShipData.
 */
#include "ui/hangar/training/training_slot.h"

#include "config/loc.h"
#include "config/localized_units.h"
#include "config/ship_levelup_raw.h"
#include "config/ship_train_raw.h"
#include "engine/render/effect_renderer.h"
#include "items/item_kinds.h"
#include "items/ship_item_data.h"
#include "services/hangar/ship_training_service.h"
#include "services/service_manager.h"
#include "ui/common/ask_server.h"
#include "ui/common/player_agrees.h"
#include "ui/lobby/UI_ShipTrain_Item.h"

namespace {

using TrainingState = lobby::UI_ShipTrain_Item::Page_c1;

bool IsIn(const lobby::UI_ShipTrain_Item& item, TrainingState state) {
    return item.m_c1->SelectedIndex() == static_cast<int>(state);
}

std::shared_ptr<UniversalItemData> PriceOfSlotLevel(const ship_train_raw& level) {
    return std::make_shared<UniversalItemData>(level.consume_item, level.consume_num);
}

}  // namespace

UIShipTrainingSlot::UIShipTrainingSlot(int slotIndex, lobby::UI_ShipTrain_Item& uiItem)
    : UIShipBasinSlot(slotIndex, *uiItem.m_ShipHolder), mTrainItem(uiItem) {
    uiItem.m_Button_Upgrade->onClick.Add(this, [this] { OnUpgradeShipButtonClick(); });
    uiItem.m_SlotItem->onClick.Add(this, [this] { OnUpgradeSlotButtonClick(); });
}

UIShipSlotBase::Ship UIShipTrainingSlot::Trainee() const {
    return mTrainingShipData ? mTrainingShipData->ShipItemData() : nullptr;
}

// --- Drawing

void UIShipTrainingSlot::UpdateShipData() {
    // Slots are unlocked in order of index. With 3 unlocked, slots 0 to 2 are empty or hold a
    // ship, slot 3 can be unlocked, and slot 4 onwards is locked.
    const int unlocked = static_cast<int>(Service<ShipTrainingService>().TrainSlotInfoList().size());
    mTrainingShipData =
        SlotIndex() < unlocked ? Service<ShipTrainingService>().GetTrainingShipBySlot(SlotIndex()) : nullptr;
    if (Trainee()) ShowTrainee();
    else
        mTrainItem.m_c1->SetSelectedPage(SlotIndex() < unlocked    ? TrainingState::empty
                                         : SlotIndex() == unlocked ? TrainingState::unlockable
                                                                   : TrainingState::locked);
    mTrainItem.m_title->SetText(Loc("LOC_TRAINING_NUM", mTrainingShipData ? mTrainingShipData->AddExpPerHour() : 0));
    // Comes after the page is set, because the panel checks for the locked page.
    ShowSlotPanel();
    ShowInBasin(Trainee());
    SetEffect();
}

void UIShipTrainingSlot::ShowTrainee() {
    const Ship ship = Trainee();
    const ShipLevelRankAttribute& level = ship->LevelRankAttribute();
    const auto need = static_cast<float>(Need(level.ShipNextLevelUpRaw, "row of the next level").exp);
    mTrainItem.m_ShipName->SetText(ship->LocalizationName());
    mTrainItem.m_ShipLv->SetText(Loc("LOC_SHIP_LV", fmt::format("{}/{}", level.Level(), level.LevelLimit)));
    mTrainItem.m_ShipExp->SetMax(need);
    // Starts with a full bar, which is how it stays at the level limit; for a ship in training
    // RefreshExp puts in the real value.
    mTrainItem.m_ShipExp->SetValue(need);
    // Must come before RefreshExp, which returns at once unless the training page is selected.
    mTrainItem.m_c1->SetSelectedPage(level.IsLevelMax ? TrainingState::at_limit : TrainingState::training);
    RefreshExp();
}

void UIShipTrainingSlot::RefreshExp() {
    const Ship ship = Trainee();
    // Once the page has changed to ready, later calls stop here, so ShowReady isn't repeated until
    // UpdateShipData selects the training page again.
    if (!ship || !IsIn(mTrainItem, TrainingState::training)) return;
    // Experience from training is added to what the ship already has: 120 gained on top of 300
    // shows 420.
    mTrainItem.m_ShipExp->SetValue(static_cast<float>(mTrainingShipData->GetTrainExp() + ship->Exp()));
    if (mTrainingShipData->IsAvailableLvUp()) return ShowReady();
    const std::string left = HotfixUtils::TimeToLocString(mTrainingShipData->GetLeftTime());
    mTrainItem.m_CountDown->SetText(left);
}

void UIShipTrainingSlot::ShowReady() {
    mTrainItem.m_c1->SetSelectedPage(TrainingState::ready);
    const auto& next = Need(Trainee()->LevelRankAttribute().ShipNextLevelUpRaw, "row of the next level");
    mTrainItem.m_Button_Upgrade->SetText(Loc("LOC_BUTTON_SHIP_TRAINING_UPGRADE", next.ship_level));
    // The change to ready can come from a call of RefreshExp alone, without UpdateShipData, so the
    // glow is updated here too.
    SetEffect();
}

void UIShipTrainingSlot::ShowSlotPanel() {
    using enum lobby::UI_SlotItem::Page_c1;
    lobby::UI_SlotItem& panel = *mTrainItem.m_SlotItem;
    const TrainSlotInfo* info = Service<ShipTrainingService>().GetTrainSlotInfoByIndex(SlotIndex());
    const int level = info ? info->SlotLevel : 0, levels = static_cast<int>(ship_train_raw::GetDataList().size());
    const bool isLocked = IsIn(mTrainItem, TrainingState::locked);
    // With 10 levels, level 3 leads to row 4 and level 10 to none. A slot without info counts as
    // level 0, so its next row is 1, the one that unlocks it.
    mNextTrainSlotRaw = isLocked || level >= levels ? nullptr : ship_train_raw::GetData(level + 1);
    panel.m_c1->SetSelectedPage(isLocked ? locked : !info ? unlock : mNextTrainSlotRaw ? upgrade : highest);
    panel.m_SlotLevel->SetText(Loc("LOC_TRAIN_SLOT_LV", fmt::format("{}/{}", level, levels)));
    panel.m_title->SetText(Loc("LOC_TRAIN_SLOT_UNLOCK_TIPS", SlotIndex() + 1));
    if (mNextTrainSlotRaw) SetUpgradeSlotButton();
}

void UIShipTrainingSlot::SetUpgradeSlotButton() {
    const lobby::UI_SlotItem& panel = *mTrainItem.m_SlotItem;
    // Row 1 unlocks the slot, so its price goes on the unlock button; later rows are upgrades.
    auto& button = mNextTrainSlotRaw->id == 1 ? *panel.m_Button_Unlock : *panel.m_Button_Upgrade;
    button.SetUniversalItem(PriceOfSlotLevel(*mNextTrainSlotRaw));
    button.CheckUniversalItemEnough();
    button.SetUseCustomButtonClick(true);
}

void UIShipTrainingSlot::SetEffect() {
    // Both states wait for the player to act, so they share the yellow glow.
    const bool isDue = IsIn(mTrainItem, TrainingState::ready) || IsIn(mTrainItem, TrainingState::at_limit);
    ShowGlow(isDue ? Glow::Yellow : IsIn(mTrainItem, TrainingState::training) ? Glow::Blue : Glow::AsItIs);
}

// --- Taps

Task<> UIShipTrainingSlot::OnUpgradeSlotButtonClick() {
    // Kept in a local because a redraw can change mNextTrainSlotRaw while the player decides; the
    // level sent is then still the one whose price was shown.
    const ship_train_raw* next = mNextTrainSlotRaw;
    if (!next || CommonWithValueButtonController::TryShowResNotEnoughTips(PriceOfSlotLevel(*next))) co_return;
    const bool unlocks = next->id == 1;
    const std::string words =
        Loc(unlocks ? "LOC_TRAIN_SLOT_UNLOCK_DESC" : "LOC_TRAIN_SLOT_UPGRADE_DESC", next->rank1_exp, next->rank6_exp);
    CommonMessageBoxData box;
    box.SetCostMessageBox(unlocks ? "LOC_TRAIN_SLOT_UNLOCK_TITLE" : "LOC_TRAIN_SLOT_UPGRADE_TITLE", words,
                          PriceOfSlotLevel(*next), {}, {}, true, false)
        .SetConfirmButtonLocText(unlocks ? "LOC_UNLOCK" : "LOC_SHIP_UPGRADE");
    if (co_await PlayerAgrees(box))
        co_await AskServer(Service<ShipTrainingService>().SendTrainSlotLvupReq(SlotIndex(), next->id));
}

Task<> UIShipTrainingSlot::OnUpgradeShipButtonClick() {
    if (const Ship ship = Trainee())
        co_await AskServer(Service<ShipTrainingService>().SendShipTrainingLvupReq(ship->Id()));
}
