/*
 * Runs the team editor shared by the siege's team windows. A tap on a bag ship goes through
 * BagShipClickFunc, which removes a selected ship or checks a new one and may ask about its
 * training; a tap on a slot can only remove. Both end in SelectShip or DisSelectShip, which change
 * mTeam and usedList together and then call RefreshTeam to tell the window and redraw the bag. The
 * owner must set onTeamChanged after construction and before the first tap.
 */
#include "ui/siege/team_builder.h"

#include "engine/ui/list.h"
#include "services/hangar/ship_bag_service.h"
#include "services/hangar/ship_power_calculator.h"
#include "services/service_manager.h"
#include "services/siege/fleet_siege_helper.h"
#include "services/siege/fleet_siege_service.h"
#include "ui/common/common_message_box.h"
#include "ui/common/items/ship_button_wrappers.h"
#include "ui/common/toast.h"
#include "ui/formation/slot_card.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/hangar/upgrade/ship_use_questions.h"
#include "ui/lobby/UI_Formation_Slot.h"
#include "ui/siege/choose_sort_window.h"
#include "ui/siege/siege_state.h"

namespace {

bool Holds(const std::vector<int>& ids, const ShipItemData& ship) {
    return std::ranges::count(ids, static_cast<int>(ship.Id())) > 0;
}

}  // namespace

// Joins the ships deployed at towers with those in the reserve. A source that is not loaded adds
// nothing, and an id found in both appears twice.
std::vector<int> ShipsThatDefendInSiege() {
    const auto& data = Service<FleetSiegeService>().Data();
    std::vector<int> ids;
    if (data && data->AllyTowerDefInfoList)
        ids = data->AllyTowerDefInfoList->GetPlayerDeployedShipIdList(OwnPlayerId());
    if (data && data->ExtraTeam)
        for (const protocol::FleetBattleTeam& entry : data->ExtraTeam->Team())
            if (entry.has_ship()) ids.push_back(static_cast<int>(entry.ship().id()));
    return ids;
}

SiegeTeamBuilder::SiegeTeamBuilder(ui::List& bag, ui::Object& sortButton, ShipItemList team, SiegeTeamRules rules)
    : mBagView(&bag),
      mSortButton(&sortButton),
      mTeam(std::move(team)),
      mBag(Service<ShipBagService>().GetAllShip(ShipsOrderType::POWER)),
      mRules(std::move(rules)) {
    // The position itself is kept as null, so the other ships do not move.
    for (Ship& ship : mTeam)
        if (ship && !Service<ShipBagService>().IsExist(ship->Id())) ship = nullptr;  // the ship no longer exists
    sortButton.onClick.Add(this, &SiegeTeamBuilder::ShowOrderWindow);
    // Fills only the bag. onTeamChanged is not set yet, so the owner draws the team itself.
    ResortBagShipList();
}

// --- Conditions

bool SiegeTeamBuilder::IsShipSelected(const ShipItemData& ship) const {
    // Compares ids rather than pointers, because the team and the bag may hold different objects
    // for the same ship.
    return std::ranges::any_of(mTeam, [&](const Ship& other) { return other && other->Id() == ship.Id(); });
}

bool SiegeTeamBuilder::IsShipUsed(const ShipItemData& ship) const { return Holds(mRules.usedList, ship); }
bool SiegeTeamBuilder::IsShipLimited(const ShipItemData& ship) const { return Holds(mRules.limitList, ship); }
// Counts free positions, not ships: a team of A, null, B is not full, but a list of size 0 is.
bool SiegeTeamBuilder::IsFormationFull() const { return std::ranges::count(mTeam, nullptr) == 0; }

bool SiegeTeamBuilder::TryEdit() const {
    if (!mRules.lockedTip.empty()) Toast::ShowLocId(mRules.lockedTip);
    return mRules.lockedTip.empty();
}

// --- Taps

Task<> SiegeTeamBuilder::BagShipClickFunc(Ship ship) {
    if (TryEdit()) {
        // This test must come before MayFight, because a selected ship is in usedList as well and
        // could otherwise not be removed.
        if (IsShipSelected(*ship)) DisSelectShip(*ship);
        else if (!IsFormationFull() && MayFight(*ship)) {
            // Set only while the question is open, so CloseQuestion does not hide a message box
            // that belongs to something else.
            mIsAsking = true;
            const bool isFree = co_await PlayerTakesOutOfTraining(ship->Id());
            mIsAsking = false;
            // The team may have changed during the wait, so SelectShip checks again for a free
            // position and a duplicate.
            if (isFree) SelectShip(ship);
        }
    }
    if (mBagView) mBagView->Refresh();  // the tap has toggled the card, so show the actual selection again
}

// Closes the open question, which counts as a refusal.
void SiegeTeamBuilder::CloseQuestion() {
    if (mIsAsking) UIWindowManager::Instance().HideWindow<UICommonMessageBox>();
}

bool SiegeTeamBuilder::MayFight(const ShipItemData& ship) const {
    // Being used takes precedence over being limited when both apply. The result below does not
    // depend on the tip, so an empty usedTip still refuses the ship, only silently.
    const std::string tip = IsShipUsed(ship) ? mRules.usedTip : IsShipLimited(ship) ? "LOC_SHIP_IS_LIMITED" : "";
    if (!tip.empty()) Toast::ShowLocId(tip);
    return !IsShipUsed(ship) && !IsShipLimited(ship);
}

void SiegeTeamBuilder::TeamShipClickFunc(const Ship& ship) {
    // A tap on a free slot does nothing, not even show the locked tip.
    if (ship && TryEdit()) DisSelectShip(*ship);
}

void SiegeTeamBuilder::SelectShip(const Ship& ship) {
    // Takes the first free position: adding C to A, null, B, null gives A, C, B, null.
    const auto place = std::ranges::find(mTeam, nullptr);
    if (place == mTeam.end() || IsShipSelected(*ship)) return;
    *place = ship;
    // Marks the ship as used, which DisSelectShip reverses. The two lists must change together, or
    // the bag would show and sort the ship wrongly.
    mRules.usedList.push_back(static_cast<int>(ship->Id()));
    RefreshTeam();
}

void SiegeTeamBuilder::DisSelectShip(const ShipItemData& ship) {
    // Copied first, so that the search in usedList does not need the ship to outlive the reset.
    const uint64_t id = ship.Id();
    const auto place = std::ranges::find_if(mTeam, [=](const Ship& other) { return other && other->Id() == id; });
    if (place != mTeam.end()) place->reset();
    // Erases one occurrence only. With 7, 9, 7 in the list, removing ship 7 leaves 9, 7, and the
    // ship still counts as used.
    const auto used = std::ranges::find(mRules.usedList, static_cast<int>(id));
    if (used != mRules.usedList.end()) mRules.usedList.erase(used);
    RefreshTeam();
}

void SiegeTeamBuilder::RefreshTeam() {
    // The window redraws first, then the bag, whose selected and grayed cards depend on the whole
    // team. The order of the bag is left alone.
    onTeamChanged();
    if (mBagView) mBagView->Refresh();
}

// --- Display

void SiegeTeamBuilder::RenderSlot(lobby::UI_Formation_Slot& item, const FormationSlotModel& slot) {
    using Layout = lobby::UI_Formation_Slot;
    if (slot.Ship) TryUpdateShipPower(*slot.Ship);
    item.m_c1->SetSelectedPage(slot.IsLeader() ? Layout::Page_c1::flagship : Layout::Page_c1::escort);
    item.m_c2->SetSelectedPage(slot.Ship ? Layout::Page_c2::ship : Layout::Page_c2::empty);
    if (auto* card = ShowSlotCard(*item.m_Ship, slot.Ship)) card->SetCommonItemTipsType(CommonItemTipsType::None);
    // The handler keeps the ship that was drawn, so a tap removes that ship by its id rather than
    // by the slot's position.
    item.onClick.Add(this, [this, ship = slot.Ship] { TeamShipClickFunc(ship); });
}

void SiegeTeamBuilder::RenderShip(common::UI_Button_Ship_S_Multiply_Formation& item, const Ship& ship) {
    const bool isSelected = IsShipSelected(*ship);
    // A selected ship is never shown as locked or grayed, since it must remain clear that a tap
    // removes it.
    const bool isBarred = !isSelected && IsShipLimited(*ship);
    item.SetCommonItemData(ship);
    item.SetCommonItemTipsType(CommonItemTipsType::None);
    item.SetStateType(isBarred ? ItemStateType::Locked : ItemStateType::Normal);
    item.m_ShipButton->SetSelected(isSelected);
    // A locked card is not grayed as well. Other unselected ships are grayed if they are used or
    // no position is free.
    item.m_ShipButton->SetGrayed(!isSelected && !isBarred && (IsFormationFull() || IsShipUsed(*ship)));
    // Used and limited ships stay touchable while a position is free, so that a tap can explain
    // the refusal. With a full team only selected ships react.
    item.SetTouchable(isSelected || !IsFormationFull());
    item.onClick.Add(this, [this, ship] { BagShipClickFunc(ship); });
}

// --- Sort order. Ships keep their positions while the team changes.

void SiegeTeamBuilder::ResortBagShipList() {
    std::vector<int> selected;
    for (const Ship& ship : mTeam)
        if (ship) selected.push_back(static_cast<int>(ship->Id()));
    // Sorts mBag in place by the chosen order, taking the selected, used and limited ships into
    // account. It runs only on construction and after a choice of order, so cards do not jump
    // under the player's finger.
    FleetSiegeHelper::SortShipBag(mBag, selected, mRules.usedList, mRules.limitList, mOrder);
    if (mSortButton) mSortButton->SetText(FleetSiegeHelper::GetBagShipSortText(mOrder));
    if (mBagView)
        mBagView->Fill<common::UI_Button_Ship_S_Multiply_Formation>(mBag, Guard(this, &SiegeTeamBuilder::RenderShip));
}

void SiegeTeamBuilder::ShowOrderWindow() {
    const auto& orders = FleetSiegeHelper::BagShipSortTypes;
    // Passes the current order as an index into the list of orders. If it is the third entry,
    // selected is 2, and OnSortChanged turns the returned index back into an order.
    UIWindowManager::Instance().ShowWindow<UIFleetSiegeChooseSortWindow>(UIFleetSiegeChooseSortWindowParam{
        .orderTypes = {orders.begin(), orders.end()},
        .selected = static_cast<int>(std::ranges::find(orders, mOrder) - orders.begin()),
        .target = mSortButton,
        .callback = Guard(this, &SiegeTeamBuilder::OnSortChanged)});
}

void SiegeTeamBuilder::OnSortChanged(const UIFleetSiegeChooseSortWindowParam& choice) {
    mOrder = choice.orderTypes.at(choice.selected);
    ResortBagShipList();
}
