#include "ui/hangar/upgrade/level_up_proxy.h"

#include "config/ship_info_raw.h"
#include "items/item_kinds.h"
#include "items/prices.h"
#include "protocol/battle/battle_team.pb.h"
#include "protocol/item/item_bag.pb.h"
#include "protocol/ship/ship_levels.pb.h"
#include "services/hangar/ship_training_service.h"
#include "services/service_manager.h"
#include "ui/common/ask_server.h"
#include "ui/hangar/upgrade/ship_use_questions.h"
#include "ui/hangar/upgrade/upgrade_stock.h"

namespace {

constexpr int kHighestRankOfOneKey = 2;

bool IsCanOneKeyLvUpSelect(const ShipUpgradeItemModel& entry) {
    const auto ship = entry.Ship();
    if (!ship) return true;
    return !entry.IsShipLocked && ship->Star() <= kHighestRankOfOneKey && !IsFusionNeedShip(*ship) &&
           !entry.IsSelected() && !Service<ShipTrainingService>().IsTrainingShip(ship->Id()) &&
           ship->LevelRankAttribute().Level() <= 1 &&
           !Service<ShipBagService>().IsShipLiked(static_cast<uint32_t>(ship->Id())) && !entry.IsInPvpFormation;
}

auto CheapestFirst(const ShipUpgradeItem& entry) {
    const auto ship = entry->Ship();
    return std::tuple(ship->Star(), ship->LevelRankAttribute().Level(), ship->CfgId(), ship->Id());
}

}  // namespace

void ShipLvUpViewProxy::Show() {
    Listen(Service<UniversalBagService>().onChangedItemRsp, [this](const protocol::ItemChgNtfMsg& notice) {
        if (notice.source() == protocol::IcsResSupply) OnResUpdate.Raise();
    });
    RefreshAllShipsState();
}

// --- The list

void ShipLvUpViewProxy::SetShip(const std::shared_ptr<ShipItemData>& ship) {
    mViewModel.Ship = ship;
    mViewModel.IsOneKeyLvUp = false;
    if (ship) SetLvUpItems();
    ClearSelectedShips();
    OnSetShip.Raise();
}

void ShipLvUpViewProxy::SetShipSortType(ShipsOrderType sortType) {
    if (std::exchange(mViewModel.ShipSortType, sortType) == sortType) return;
    SetLvUpItems();
    ClearSelectedShips();
}

void ShipLvUpViewProxy::SetIsOneKeyLvUp(bool value) {
    if (std::exchange(mViewModel.IsOneKeyLvUp, value) == value) return;
    ClearSelectedShips();
    SetLvUpItems();
    if (value) OneKeySelectShipLvUpItem();
    OnOneKeyLvUpStateChange.Raise(value);
}

void ShipLvUpViewProxy::SetLvUpItems() {
    ShipUpgradeItems& entries = mViewModel.ShipLvUpItems;
    entries.clear();
    if (Ship()) {
        for (const auto& ship : Service<ShipBagService>().GetAllShip(ShipSortType()))
            if (ship->Id() != Ship()->Id() && (!IsOneKeyLvUp() || ship->Star() <= kHighestRankOfOneKey))
                entries.push_back(MakeUpgradeItem(ship));
        if (!IsOneKeyLvUp())
            for (const auto& stack : Service<UniversalBagService>().Data().GetItems(protocol::ITEM_TYPE_ShipXp))
                if (stack->Amount > 0) entries.push_back(MakeUpgradeItem(stack));
    }
    OnAllAvailableLvUpItemsUpdate.Raise(entries);
}

void ShipLvUpViewProxy::RefreshAllShipsState() {
    if (!Ship()) return;
    for (const ShipUpgradeItem& entry : mViewModel.ShipLvUpItems) entry->RefreshState();
    OnAllAvailableLvUpItemsUpdate.Raise(mViewModel.ShipLvUpItems);
}

// --- The selection

void ShipLvUpViewProxy::ClearSelectedShips() {
    mViewModel.IsCanLvUp = mViewModel.IsExpWillBeMax = false;
    mViewModel.SelectedLvUpItems.clear();
    for (const ShipUpgradeItem& entry : mViewModel.ShipLvUpItems) entry->LvUpWillConsumeAmount = 0;
    OnSelectedLvUpItemsUpdate.Raise(nullptr);
}

bool ShipLvUpViewProxy::CheckCanSelectMoreItem() const {
    if (!Ship() || mViewModel.IsExpWillBeMax) return false;
    return IsOneKeyLvUp() || std::ssize(SelectedLvUpItems()) < UpgradeSlotCount();
}

void ShipLvUpViewProxy::SetShipLvUpItemSelected(const ShipUpgradeItem& entry, bool selected, bool dispatchEvent) {
    ShipUpgradeItems& selection = mViewModel.SelectedLvUpItems;
    if (!entry->IsSelected() || !selected) entry->LvUpWillConsumeAmount = selected;
    entry->State = selected ? ShipUpgradeItemModelState::Selected : ShipUpgradeItemModelState::None;
    if (!selected) std::erase(selection, ShipUpgradeItem(entry));
    else if (std::ranges::count(selection, entry) == 0) selection.push_back(entry);
    else return;

    mViewModel.IsCanLvUp = !Ship()->LevelRankAttribute().IsLevelMax && !selection.empty();
    if (!dispatchEvent) return;  // of many picks in a row only the last is drawn
    if (std::ssize(selection) < UpgradeSlotCount() && !IsLevelMax(selection)) RefreshAllShipsState();
    TellSelection();
}

void ShipLvUpViewProxy::TellSelection() {
    OnAllAvailableLvUpItemsUpdate.Raise(mViewModel.ShipLvUpItems);
    OnSelectedLvUpItemsUpdate.Raise(&SelectedLvUpItems());
}

CommonItemList ShipLvUpViewProxy::SelectedMaterials() const {
    CommonItemList materials;
    for (const ShipUpgradeItem& entry : SelectedLvUpItems()) materials.push_back(entry->Item);
    return materials;
}

std::shared_ptr<UniversalItemData> ShipLvUpViewProxy::GetLvUpItemCost() const {
    const auto cost = ship_levelup::GetCostItem(Ship().get());
    cost->Amount = 0;
    for (const ShipUpgradeItem& entry : SelectedLvUpItems())
        cost->Amount += entry->Ship() ? ship_levelup::GetCostItem(entry->Ship().get())->Amount
                                      : ShipLvUpXpItemCost()->Amount * entry->LvUpWillConsumeAmount;
    return cost;
}

Task<> ShipLvUpViewProxy::SendLvUpAck() {
    if (SelectedLvUpItems().empty()) co_return;
    mViewModel.BeforeShip = Ship()->Clone();
    std::vector<ShipLvUpFood> food;
    for (const ShipUpgradeItem& entry : SelectedLvUpItems())
        food.push_back({entry->Item, entry->LvUpWillConsumeAmount});
    const auto answer =
        co_await AskServer(Service<ShipBagService>().SendShipLvUpReqMsg(*Ship(), food), OnRefusal::PassOn);
    if (!answer) co_return;
    SetIsOneKeyLvUp(false);
    OnLvUpRsp.Raise(answer->ret());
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
        total += food ? food->LevelRankAttribute().GetProvideExp() : GetXpItemProvideXp(ship, *entry);
    }
    return total;
}

int ShipLvUpViewProxy::CalculateMaxXpItemAmount(const ShipItemData& ship, const ShipUpgradeItemModel& entry) const {
    const int need = ship.GetNeedExpFromMaxLevel() - GetTotalXp(&ship, SelectedLvUpItems(), &entry);
    const int each = GetSingleXpItemProvideXp(ship, entry);
    if (each == 0) return 0;
    return static_cast<int>(std::min<int64_t>(need / each + (need % each > 0), entry.Item->Amount));
}

bool ShipLvUpViewProxy::IsLevelMax(const ShipUpgradeItems& items) const {
    const auto fed = Ship()->Clone();
    fed->AddExp(GetTotalXp(Ship().get(), items));
    return fed->LevelRankAttribute().IsLevelMax;
}

// --- Picking by itself

void ShipLvUpViewProxy::OneKeySelectShipLvUpItem() {
    ShipUpgradeItems entries = mViewModel.ShipLvUpItems;
    std::ranges::sort(entries, {}, CheapestFirst);
    for (const ShipUpgradeItem& entry : entries) {
        if (!CheckCanSelectMoreItem()) break;
        if (!IsCanOneKeyLvUpSelect(*entry)) continue;
        SetShipLvUpItemSelected(entry, true, false);
        if (!Service<UniversalBagService>().Data().IsItemCostEnough(*GetLvUpItemCost())) {
            SetShipLvUpItemSelected(entry, false, false);
            break;
        }
        if (IsLevelMax(SelectedLvUpItems())) {
            DropNeedlessItems();
            break;
        }
    }
    TellSelection();
}

// The last ship may have brought so much that earlier ones can stay.
void ShipLvUpViewProxy::DropNeedlessItems() {
    for (const ShipUpgradeItem& entry : ShipUpgradeItems(SelectedLvUpItems())) {
        ShipUpgradeItems others = SelectedLvUpItems();
        std::erase(others, entry);
        if (IsLevelMax(others)) SetShipLvUpItemSelected(entry, false, false);
    }
}
