/*
 * Chooses the materials for a ship's level-up, works out their experience and price, and sends the
 * request. The player picks ships and experience items by hand, or the automatic mode picks
 * low-ranked spare ships. A change of mode or sort order rebuilds the list, so a selection that is
 * to survive is read beforehand and restored by PickAgain. The price and the experience are
 * computed from the selected entries each time, so they follow each pick.
 */
#include "ui/hangar/upgrade/level_up_proxy.h"

#include "config/ship_info_raw.h"
#include "items/item_kinds.h"
#include "items/prices.h"
#include "protocol/item/item_types.pb.h"
#include "protocol/ship/ship_levels.pb.h"
#include "services/hangar/ship_training_service.h"
#include "services/service_manager.h"
#include "ui/common/ask_server.h"
#include "ui/common/toast.h"
#include "ui/hangar/upgrade/ship_use_questions.h"
#include "ui/hangar/upgrade/spare_ships.h"
#include "ui/hangar/upgrade/upgrade_stock.h"

namespace {

constexpr int kHighestRankOfOneKey = 2;

// Rank counts before level, so a ship of rank 1 at level 30 is used before one of rank 2 at level
// 1. The id at the end settles ties between equal ships.
auto CheapestFirst(const ShipUpgradeItem& entry) {
    const auto ship = entry->Ship();
    return std::tuple(ship->Star(), ship->LevelRankAttribute().Level(), ship->CfgId(), ship->Id());
}

}  // namespace

// --- The list

void ShipLvUpViewProxy::SetShip(const std::shared_ptr<ShipItemData>& ship) {
    mIsOneKeyLvUp = false;
    ShipMaterialProxy::SetShip(ship);
}

void ShipLvUpViewProxy::SetIsOneKeyLvUp(bool value) {
    if (std::exchange(mIsOneKeyLvUp, value) == value) return;
    mIsExpWillBeMax = false;
    // Has to be read before ListMaterials replaces the entries. If the automatic selection finds
    // nothing, this is what the player gets back.
    const ShipUpgradeItems pickedByHand = SelectedEntries();
    ListMaterials();
    if (value) OneKeySelectShipLvUpItem(pickedByHand);
}

void ShipLvUpViewProxy::SetShipSortType(ShipsOrderType sortType) {
    // Only an automatic selection is carried over to the new order. In manual mode PickAgain
    // receives an empty list and just reports the selection.
    const ShipUpgradeItems picked = IsOneKeyLvUp() ? SelectedEntries() : ShipUpgradeItems();
    ShipMaterialProxy::SetShipSortType(sortType);
    PickAgain(picked);
}

ShipUpgradeItems ShipLvUpViewProxy::FindMaterials() const {
    ShipUpgradeItems entries;
    for (const auto& ship : Service<ShipBagService>().GetAllShip(ShipSortType()))
        if (ship->Id() != Ship()->Id() && (!IsOneKeyLvUp() || ship->Star() <= kHighestRankOfOneKey))
            entries.push_back(MakeUpgradeItem(ship));
    // Experience items are left out of the automatic mode. CheapestFirst and PickSpareShips depend
    // on this, as they use entry->Ship() without a null check.
    if (!IsOneKeyLvUp())
        for (const auto& stack : Service<UniversalBagService>().Data().GetItems(protocol::ITEM_TYPE_ShipXp))
            if (stack->Amount > 0) entries.push_back(MakeUpgradeItem(stack));
    return entries;
}

// --- The selection

bool ShipLvUpViewProxy::CheckCanSelectMoreItem() const {
    // Ship() is tested first because IsLastLevelWaiting dereferences it. The number of slots
    // limits only the manual mode.
    if (!Ship() || mIsExpWillBeMax || IsLastLevelWaiting()) return false;
    return IsOneKeyLvUp() || SelectedCount() < UpgradeSlotCount();
}

bool ShipLvUpViewProxy::IsCanLvUp() const {
    return Ship() && !Ship()->LevelRankAttribute().IsLevelMax && SelectedCount() > 0;
}

void ShipLvUpViewProxy::Pick(const ShipUpgradeItem& entry, bool picked) {
    // A new pick starts with one unit and a deselection sets zero. Picking an entry that is
    // already selected leaves its amount alone, so five chosen units stay five.
    if (!picked || !entry->IsSelected()) entry->LvUpWillConsumeAmount = picked;
    ShipMaterialProxy::Pick(entry, picked);
}

std::shared_ptr<UniversalItemData> ShipLvUpViewProxy::GetLvUpItemCost() const {
    // This item only supplies the kind of currency; its amount is cleared and summed up again. A
    // ship adds its own cost, and a stack adds the unit price times the chosen units, so five
    // units cost five times as much.
    const auto cost = ship_levelup::GetCostItem(Ship().get());
    cost->Amount = 0;
    for (const ShipUpgradeItem& entry : SelectedEntries())
        cost->Amount += entry->Ship() ? ship_levelup::GetCostItem(entry->Ship().get())->Amount
                                      : ShipLvUpXpItemCost()->Amount * entry->LvUpWillConsumeAmount;
    return cost;
}

void ShipLvUpViewProxy::PickAgain(const ShipUpgradeItems& entriesBefore) {
    for (const ShipUpgradeItem& before : entriesBefore)
        if (const ShipUpgradeItem entry = FindUpgradeItem(Materials(), before->Item)) {
            *entry = *before;
            Pick(entry, true);
        }
    TellSelection();
}

Task<bool> ShipLvUpViewProxy::SendLvUpAck() {
    if (SelectedCount() == 0) co_return false;
    KeepBeforeShip();
    const auto ship = Ship();
    std::vector<ShipLvUpFood> food;
    // The food is recorded before the first wait, so a later change to the selection does not
    // alter what is sent.
    for (const ShipUpgradeItem& entry : SelectedEntries()) food.push_back({entry->Item, entry->LvUpWillConsumeAmount});
    const auto locks = co_await MakeReadyForUse(SelectedShips(), GetLvUpItemCost());
    if (!locks) {
        TellSelection();
        co_return false;
    }
    const auto answer = co_await AskServer(Service<ShipBagService>().SendShipLvUpReqMsg(*ship, food));
    LockAgain(*locks);
    // Runs after a failed request too, and also switches the automatic mode off.
    SetShip(ship);
    co_return answer.has_value();
}

// --- Experience

int ShipLvUpViewProxy::GetSingleXpItemProvideXp(const ShipItemData& ship, const ShipUpgradeItemModel& entry) {
    const item_raw& item = Need(entry.Item->ItemBaseData(), "row of an item");
    return item.p2 == ship.ShipInfoRaw()->color_type ? item.p3 : item.p1;
}

int ShipLvUpViewProxy::GetXpItemProvideXp(const ShipItemData* ship, const ShipUpgradeItemModel& entry) {
    return ship ? GetSingleXpItemProvideXp(*ship, entry) * entry.LvUpWillConsumeAmount : 0;
}

int ShipLvUpViewProxy::GetTotalXp(const ShipItemData* ship, const ShipUpgradeItems& items,
                                  const ShipUpgradeItemModel* exceptThis) {
    int total = 0;
    for (const ShipUpgradeItem& entry : items) {
        if (entry.get() == exceptThis) continue;
        const auto food = entry->Ship();
        // Without a ship, experience items count as zero, since their yield depends on the ship's
        // colour type; ships used as food still count in full.
        total += food ? food->LevelRankAttribute().GetProvideExp() : GetXpItemProvideXp(ship, *entry);
    }
    return total;
}

int ShipLvUpViewProxy::CalculateMaxXpItemAmount(const ShipItemData& ship, const ShipUpgradeItemModel& entry) const {
    const int missing = Service<ShipTrainingService>().WithTrainExp(ship)->GetNeedExpFromMaxLevel() + 1;
    // The entry's own units are left out, so the result is its total amount, not an addition to
    // the present one. If 2500 is missing, the other materials give 400 and a unit gives 1000,
    // then 2100 is needed: two units and a remainder, rounded up to three. A stack of two limits
    // this to two.
    const int need = missing - GetTotalXp(&ship, SelectedEntries(), &entry);
    const int each = GetSingleXpItemProvideXp(ship, entry);
    if (each == 0) return 0;
    return static_cast<int>(std::min<int64_t>(need / each + (need % each > 0), entry.Item->Amount));
}

bool ShipLvUpViewProxy::IsLastLevelWaiting() const {
    const auto training = Service<ShipTrainingService>().GetTrainingShipByShipId(Ship()->Id());
    return training && training->IsToMaxLevel();
}

bool ShipLvUpViewProxy::IsLevelMax(const ShipUpgradeItems& items) const {
    const auto fed = Service<ShipTrainingService>().WithTrainExp(*Ship());
    fed->AddExp(GetTotalXp(Ship().get(), items));
    return fed->LevelRankAttribute().IsLevelMax;
}

// --- Automatic selection

Task<> ShipLvUpViewProxy::OneKeySelectShipLvUpItem(ShipUpgradeItems pickedByHand) {
    const auto inTeams = co_await ShipsInTeams();
    if (!Ship() || !IsOneKeyLvUp()) co_return;  // the player may have switched this off during the wait
    const std::string whyNot = inTeams ? PickSpareShips(*inTeams) : "LOC_EAT_SHIP_TEAMS_UNKNOWN";
    // The message matters only if nothing was picked. If the third ship is too expensive, the
    // first two stay selected and no message appears.
    if (SelectedCount() > 0) co_return TellSelection();
    Toast::ShowLocId(whyNot);
    // Returns to the manual list first, because PickAgain can find experience items only there.
    SetIsOneKeyLvUp(false);
    PickAgain(pickedByHand);
}

std::string ShipLvUpViewProxy::PickSpareShips(const ShipIds& inTeams) {
    if (IsLastLevelWaiting()) return "LOC_UPGRADE_LEVEL_WAITS";
    ShipUpgradeItems entries = Materials();
    std::ranges::sort(entries, {}, CheapestFirst);
    const int spare = CountSpareShips();
    for (const ShipUpgradeItem& entry : entries) {
        if (!CheckCanSelectMoreItem() || SelectedCount() >= spare) break;
        if (!ReasonsToKeep(*entry->Ship(), inTeams).empty()) continue;
        Pick(entry, true);
        // The price is computed from the selection, so the ship is picked first and dropped again
        // if the player cannot pay for it.
        if (!Service<UniversalBagService>().Data().IsItemCostEnough(*GetLvUpItemCost())) {
            Pick(entry, false);
            return "LOC_UPGRADE_ONE_KEY_TOO_POOR";
        }
        if (IsLevelMax(SelectedEntries())) {
            DropNeedlessItems();
            break;
        }
    }
    return "LOC_UPGRADE_ONE_KEY_NOBODY";
}

// Deselects ships whose experience is not needed to reach the level limit.
void ShipLvUpViewProxy::DropNeedlessItems() {
    // Loops over a copy because Pick changes the selection. If 500 is needed and the ships give
    // 100, 200 and 400 in this order, the first is dropped, as 600 is still enough; the other two
    // stay, as neither suffices alone.
    for (const ShipUpgradeItem& entry : ShipUpgradeItems(SelectedEntries())) {
        ShipUpgradeItems others = SelectedEntries();
        std::erase(others, entry);
        if (IsLevelMax(others)) Pick(entry, false);
    }
}
