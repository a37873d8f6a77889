/*
 * Turns taps and drags on the ship list and the slots into calls to the proxy controller, and
 * redraws rows and slots when its events come back. The handlers do not edit the slots themselves:
 * the model changes first and the picture follows. The list shows the available ships and then the
 * disabled ones under one running index. The type of the data in a drag tells a drop handler where
 * the ship came from: a ship pointer from the list, FromSlot from a slot. Init must run before the
 * other methods, and the battle mode must be set before the sort order is read or saved.
 */
#include "ui/formation/formation_view_controller.h"

#include "base/clock.h"
#include "base/entries.h"
#include "engine/ui/drag_drop.h"
#include "engine/ui/scroll_pane.h"
#include "engine/ui/tap_rest.h"
#include "engine/ui/touches.h"
#include "framework/storage/storage_keys.h"
#include "items/ship_item_data.h"
#include "services/account/custom_data_service.h"
#include "services/hangar/ship_training_service.h"
#include "services/profile/own_player.h"
#include "services/service_manager.h"
#include "ui/common/items/ship_button_wrappers.h"
#include "ui/common/toast.h"
#include "ui/common/ui_loading.h"
#include "ui/formation/slot_card.h"
#include "ui/hangar/upgrade/ship_use_questions.h"
#include "ui/lobby/UI_Formation_Slot.h"

namespace {

using SlotLook = lobby::UI_Formation_Slot::Page_c2;

// The data of a drag that starts from a slot.
struct FromSlot {
    int index;
};

// The type inside data decides how a drop is handled, so pass either the ship pointer or FromSlot.
// The touch id ties the drag to the finger that began it.
void Carry(const std::shared_ptr<ShipItemData>& ship, std::any data, int touchId) {
    ui::DragDrop::Instance().Start(common::UI_Button_Ship_S::kUrl, std::move(data), touchId);
    if (ui::Loader* carried = ui::DragDrop::Instance().Carried())
        ShowSlotCard(*carried, ship)->SetCommonItemTipsType(CommonItemTipsType::None);
}

void AnimateSlot(lobby::UI_Formation_Slot& slot, SlotLook to) {
    // A slot that already looks empty has nothing to take out. This happens when a lifted ship is
    // dropped outside: the lift has already emptied the slot's picture.
    if (to == SlotLook::empty && slot.m_c2->SelectedIndex() == static_cast<int>(SlotLook::empty)) return;
    // Both animations stop first, so that an older one does not run against the new one. The slot
    // stays on the moving page until the animation ends and the callback selects the final page.
    slot.m_PutIn->Stop();
    slot.m_TakeOut->Stop();
    slot.m_c2->SetSelectedPage(SlotLook::moving);
    (to == SlotLook::ship ? slot.m_PutIn : slot.m_TakeOut)->Play(Guard(&slot, [&slot, to] {
        slot.m_c2->SetSelectedPage(to);
    }));
}

}  // namespace

// The player's id is part of the key, so accounts on one device keep separate orders.
std::string ShipsOrderKey() { return fmt::format("{}{}", GlobalDefine::SHIPS_ORDER_TYPE, OwnPlayerId()); }

void FormationViewController::Init(FormationProxyController& proxyController, UIView& view, ui::List& shipList,
                                   ui::Component& formationSlots) {
    mProxyController = &proxyController;
    mView = &view;
    mShipList = &shipList;
    mFormationSlots = &formationSlots;
    shipList.renderer = Guard(this, [this](int index, ui::Object& row) {
        RenderEntry(index, dynamic_cast<common::UI_Button_Ship_S_Multiply_Formation&>(row));
    });
    // The event carries the clicked row, which is converted to the index of its entry, because
    // rows are reused while the list scrolls.
    shipList.onItemClick.Add(this, [this](ui::EventContext& context) {
        OnEntryClick(mShipList->ItemIndexOf(std::any_cast<ui::Object*>(context.data)));
    });
    shipList.onTouchBegin.Add(this, &FormationViewController::OnListTouchBegin);
    shipList.onTouchMove.Add(this, &FormationViewController::OnListTouchMove);
    shipList.onTouchEnd.Add(this, [this] { mTouched = {}; });
    view.GetComponent()->onDrop.Add(this, &FormationViewController::OnOutsideDrop);
    proxyController.OnUpdateShip.Add(this, &FormationViewController::OnUpdateShip);
    proxyController.OnUpdateFormationSlot.Add(this, &FormationViewController::OnUpdateFormationSlot);
    shipList.SetItemCount(0);  // stays empty until the sort order is loaded
    Reset();
}

void FormationViewController::Reset() {
    for (const FormationSlotModel& slot : PlayerFormationShipItemModels()) InitSlot(slot);
}

void FormationViewController::Hide() {
    mIsVisible = false;
    // Ends a drag in progress, so that no carried ship stays on the screen after the slots are
    // hidden.
    ui::DragDrop::Instance().Cancel();
    ui::Touches::Instance().Reset();
}

// --- List

FormationShipItemModel& FormationViewController::EntryAt(int index) const {
    auto& available = mProxyController->AvailableShips();
    // With 10 available and 3 disabled ships, index 11 is the disabled ship 1. An index past both
    // lists throws from at().
    return index < std::ssize(available) ? available.at(index)
                                         : mProxyController->DisabledShips().at(index - available.size());
}

bool FormationViewController::IsBarred(int index) const {
    return index >= std::ssize(mProxyController->AvailableShips());
}

void FormationViewController::RenderEntry(int index, common::UI_Button_Ship_S_Multiply_Formation& row) {
    using enum FormationShipItemModel::StateType;
    const FormationShipItemModel& entry = EntryAt(index);
    const bool isBarred = IsBarred(index);
    common::UI_Button_Ship_S_Multiply& card = *row.m_ShipButton;
    card.SetCommonItemData(entry.Ship);
    card.ShowFusionState(true);
    card.SetCommonItemTipsType(CommonItemTipsType::None);
    // A barred ship cannot be touched, and its locked look takes precedence over the training
    // look.
    card.SetTouchable(!isBarred);
    card.SetSelected(entry.State == InSideFormation);
    const bool trains = Service<ShipTrainingService>().IsTrainingShip(entry.Ship->Id());
    // Barred and training ships are marked by their state type instead, so graying is left to the
    // ships that cannot be selected or are dead.
    card.SetGrayed(!isBarred && !trains && (entry.State == DisableSelect || entry.State == Dead));
    card.SetStateType(isBarred ? ItemStateType::Locked : trains ? ItemStateType::Training : ItemStateType::Normal);
    row.SetSelected(card.Selected());
}

void FormationViewController::OnUpdateShip(int index) {
    // Rows outside the visible part may not exist, and the cast then gives null; they are drawn
    // from their entry when scrolled into view. The index among the available ships is also the
    // list index, because those ships come first.
    if (auto* row = dynamic_cast<common::UI_Button_Ship_S_Multiply_Formation*>(mShipList->ItemAt(index)))
        RenderEntry(index, *row);
}

bool FormationViewController::IsWreck(const ShipItemData& ship) const {
    // Lost hit points bar a ship only in the maze; elsewhere a ship at 0 percent is not treated as
    // a wreck.
    return mBattleModeType == protocol::BattleModeMaze && ship.LeftHpPercent <= 0;
}

Task<> FormationViewController::OnEntryClick(int index) {
    using enum FormationShipItemModel::StateType;
    if (index < 0 || !mView->VisibleInHierarchy()) co_return;
    // Both exchanges record this tap while returning the previous one. A second tap counts as a
    // double tap only if it hits the same index within kDoubleTap; a quick tap on another ship is
    // handled normally.
    const double last = std::exchange(mTappedAt, Clock::Instance().real.Now());
    const bool isDoubleTap = std::exchange(mTappedIndex, index) == index && mTappedAt - last < ui::kDoubleTap;
    if (isDoubleTap) co_return OnUpdateShip(index);  // the second tap would undo the first
    // A copy, because the wait below gives other code time to sort or change the list, which would
    // leave a reference pointing at another ship.
    const FormationShipItemModel entry = EntryAt(index);
    // A ship that cannot be selected because the slots are full is not worth the question about
    // training.
    if (entry.State != DisableSelect && Service<ShipTrainingService>().IsTrainingShip(entry.Ship->Id())) {
        // The tap has already toggled the tick, so the row is redrawn before the question appears,
        // and stays right if the player declines.
        OnUpdateShip(index);
        if (!co_await PlayerTakesOutOfTraining(entry.Ship->Id())) co_return;
        mShipList->Refresh();
    }
    if (IsBarred(index) && mBattleModeType == protocol::BattleModeNationWar)
        Toast::ShowLocId("LOC_NATIONWAR_NATION_INCONFORMITY");
    else if (entry.State != DisableSelect && entry.State != Dead && !IsWreck(*entry.Ship))
        mProxyController->SetShipSelect(entry.Ship, entry.State != InSideFormation);
    OnUpdateShip(index);  // the tap has toggled the card's tick, so show the actual state again
}

// Scrolling may reuse the touched row for another ship, so remember the ship's index.
void FormationViewController::OnListTouchBegin(ui::EventContext& context) {
    // Keeps the move events coming after the finger has left the list, which a drag towards the
    // slots needs.
    context.CaptureTouch();
    // The touch starts at the innermost object, such as an icon, so climb to the row that is a
    // direct child of the list.
    const ui::Object* row = context.initiator;
    while (row && row->Parent() != mShipList) row = row->Parent();
    mTouched = {context.touchId, mShipList->ItemIndexOf(row), mShipList->GetScrollPane()->Position()};
}

// Starts to drag the ship when the finger moves up towards the slots.
void FormationViewController::OnListTouchMove(const ui::EventContext& context) {
    // Moves of a second finger, touches that began beside a row and moves during a running drag
    // are ignored.
    if (context.touchId != mTouched.id || mTouched.index < 0 || ui::DragDrop::Instance().IsDragging()) return;
    const FormationShipItemModel entry = EntryAt(mTouched.index);
    if (entry.State != FormationShipItemModel::StateType::EnableSelect || IsWreck(*entry.Ship)) return;
    const Vector2 way = context.start - context.position;
    // Since y grows downwards, way.y is positive when the finger moves up. The sideways part may
    // be up to four times the upward part: 30 across and 10 up passes, as 30 is not above 40, but
    // 50 across does not. Downward moves make the right side negative and fail.
    if (glm::length(way) < ui::kDragDistance || std::abs(way.x) > way.y * 4) return;
    ui::ScrollPane& pane = *mShipList->GetScrollPane();
    // While the finger is over the list or close to its top edge, scrolling takes priority; once
    // it is farther above, the drag starts even if the list was scrolling.
    const bool hasLeft = mShipList->StageToLocal(context.position).y < -ui::kHoldDistance;
    if (!hasLeft && (pane.IsDragged() || pane.Takes(context))) return;
    Carry(entry.Ship, entry.Ship, context.touchId);
    // Undoes the scrolling that this same touch caused before it became a drag.
    pane.SetPosition(mTouched.scrolled, true);
}

// --- Slots

lobby::UI_Formation_Slot& FormationViewController::SlotView(const FormationSlotModel& slot) const {
    // Slot indexes start at 0 but the children are named from "1", so index 0 is child "1".
    return dynamic_cast<lobby::UI_Formation_Slot&>(
        Need(mFormationSlots->GetChild(std::to_string(slot.Index + 1)), "slot"));
}

void FormationViewController::InitSlot(const FormationSlotModel& slot) {
    lobby::UI_Formation_Slot& view = SlotView(slot);
    // The handlers keep the index and read the slot through SlotAt when they run, so they see the
    // ship that is there by then.
    const int index = slot.Index;
    view.onTouchBegin.Add(this, [](ui::EventContext& context) { context.CaptureTouch(); });
    view.onTouchMove.Add(this, [this, index](ui::EventContext& context) { OnSlotTouchMove(index, context); });
    view.onTouchEnd.Add(this, &FormationViewController::PutLiftedShipBack);
    view.onDrop.Add(this, [this, index](ui::EventContext& context) { OnSlotDrop(index, context); });
    view.onClick.Add(this, [this, index] {
        if (mIsVisible && SlotAt(index).Ship) mProxyController->SetShipSelect(SlotAt(index).Ship, false);
    });
    view.m_c1->SetSelectedIndex(slot.IsLeader());
    view.m_PutIn->Stop();
    view.m_TakeOut->Stop();
    // Sets the final page directly instead of through AnimateSlot, so a new level appears without
    // the moving page.
    view.m_c2->SetSelectedPage(slot.Ship ? SlotLook::ship : SlotLook::empty);
    (slot.Ship ? view.m_PutIn : view.m_TakeOut)->Play();
    ShowSlotCard(*view.m_Ship, slot.Ship);
    // A ship in training may not stay in the team, so it is taken out once its slot is drawn. The
    // removal raises OnUpdateFormationSlot, which then animates this slot to empty.
    if (const auto ship = slot.Ship; ship && Service<ShipTrainingService>().IsTrainingShip(ship->Id()))
        mProxyController->SetShipSelect(ship, false);
}

void FormationViewController::OnUpdateFormationSlot(const FormationSlotModel& slot) {
    // When the slot is emptied, the card keeps the old ship, so that the take-out animation still
    // has something to show.
    if (slot.Ship) ShowSlotCard(*SlotView(slot).m_Ship, slot.Ship);
    AnimateSlot(SlotView(slot), slot.Ship ? SlotLook::ship : SlotLook::empty);
}

void FormationViewController::OnSlotTouchMove(int index, const ui::EventContext& context) {
    const FormationSlotModel& slot = SlotAt(index);
    // The drag starts only when the finger leaves the slot, so a small movement inside it still
    // counts as a tap.
    if (!mIsVisible || ui::DragDrop::Instance().IsDragging() || !slot.Ship || SlotView(slot).Contains(context.position))
        return;
    Carry(slot.Ship, FromSlot{index}, context.touchId);
    // Only the picture is emptied; the model keeps the ship until a drop, so a cancelled drag has
    // nothing to restore but the look.
    AnimateSlot(SlotView(slot), SlotLook::empty);
    mLiftedSlot = index;
}

// Shows the dragged ship in its slot again if the player did not drop it into another one.
void FormationViewController::PutLiftedShipBack() {
    const auto index = std::exchange(mLiftedSlot, std::nullopt);
    // The ship is read again from the model: if the drop took it out of the slot, the slot stays
    // empty.
    if (index && SlotAt(*index).Ship) AnimateSlot(SlotView(SlotAt(*index)), SlotLook::ship);
}

void FormationViewController::OnSlotDrop(int index, const ui::EventContext& context) {
    // The pointer form of any_cast gives null for another type, so data from an unrelated drag
    // matches neither branch and is ignored.
    if (const auto* ship = std::any_cast<std::shared_ptr<ShipItemData>>(&context.data)) PlaceDropped(*ship, index);
    else if (const auto* from = std::any_cast<FromSlot>(&context.data))
        mProxyController->SwapPlayerFormationSlotShip(SlotAt(from->index), SlotAt(index));
}

// The ship is taken by value because the question may outlast the drop event and its data; the
// coroutine's copy keeps the ship alive until the answer.
Task<> FormationViewController::PlaceDropped(std::shared_ptr<ShipItemData> ship, int index) {
    if (co_await PlayerTakesOutOfTraining(ship->Id())) mProxyController->AddShipToFormationSlot(ship, SlotAt(index));
}

void FormationViewController::OnOutsideDrop(ui::EventContext& context) {
    // Only a ship dragged from a slot leaves the team this way. A ship from the list was not in
    // the team yet, so dropping it outside changes nothing.
    if (const auto* from = std::any_cast<FromSlot>(&context.data))
        mProxyController->SetShipSelect(SlotAt(from->index).Ship, false);
}

// --- Order

void FormationViewController::OnOrderShips(ShipsOrderType order) {
    // Sort before setting the count, which makes the list show its rows in the new order.
    SortShipList(order);
    mShipList->SetItemCount(
        static_cast<int>(mProxyController->AvailableShips().size() + mProxyController->DisabledShips().size()));
}

void FormationViewController::SortShipList(ShipsOrderType order) {
    // The value may come from saved data, so a number outside the range keeps the present order,
    // as does POWER.
    if (order < ShipsOrderType::RANK || order > ShipsOrderType::INDEX || order == ShipsOrderType::POWER) return;
    // The two lists are sorted separately, so the available ships stay in front, as EntryAt and
    // IsBarred expect. Sorting moves the entries, so indexes and pointers from before no longer
    // fit.
    for (auto* entries : {&mProxyController->AvailableShips(), &mProxyController->DisabledShips()})
        std::ranges::sort(*entries,
                          [=](const auto& a, const auto& b) { return SortShipsOrder(*a.Ship, *b.Ship, order) < 0; });
}

Task<ShipsOrderType> FormationViewController::GetSortType() {
    const BusyIndicator busy;
    // Kept as a member because SaveSortTypeData edits the same record, which holds the orders of
    // the other modes too.
    mSortTypeData = co_await Service<CustomDataService>().TryGet<protocol::SortTypeDataSerialization>(ShipsOrderKey());
    for (const auto& saved : mSortTypeData->sort_types())
        if (saved.mode() == static_cast<uint32_t>(mBattleModeType))
            co_return static_cast<ShipsOrderType>(saved.sort_type());
    // Used when this mode has no saved order.
    co_return ShipsOrderType::RANK;
}

void FormationViewController::SaveSortTypeData(ShipsOrderType order) {
    // The player may choose an order before the saved data has arrived; a new record is then
    // started.
    if (!mSortTypeData) mSortTypeData = std::make_shared<protocol::SortTypeDataSerialization>();
    auto& all = *mSortTypeData->mutable_sort_types();
    // Replaces the order of this mode or adds one, and leaves the entries of other modes as they
    // are.
    FindOrAddEntry(all, static_cast<uint32_t>(mBattleModeType), &protocol::SortTypeSerialization::mode,
                   &protocol::SortTypeSerialization::set_mode)
        .set_sort_type(static_cast<uint32_t>(order));
    auto& records = Service<CustomDataService>();
    records.Set(ShipsOrderKey(), mSortTypeData);
    records.Save();
}
