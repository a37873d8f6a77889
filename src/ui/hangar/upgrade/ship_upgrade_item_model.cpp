#include "ui/hangar/upgrade/ship_upgrade_item_model.h"

#include "items/item_kinds.h"
#include "services/hangar/ship_bag_service.h"
#include "services/hangar/ship_training_service.h"
#include "services/service_manager.h"
#include "ui/hangar/upgrade/ship_use_questions.h"

int ShipUpgradeItemModel::LvUpItemLeftAmount() const {
    return Item ? static_cast<int>(Item->Amount) - LvUpWillConsumeAmount : 0;
}

std::shared_ptr<ShipItemData> ShipUpgradeItemModel::Ship() const {
    return std::dynamic_pointer_cast<ShipItemData>(Item);
}

void ShipUpgradeItemModel::RefreshState() {
    using enum ShipUpgradeItemModelState;
    const auto ship = Ship();
    if (!ship) return;
    IsShipLocked = ::IsShipLocked(ship->Id());
    IsInPvpFormation = ::IsInPvpFormation(ship->Id());
    if (IsSelected()) return;
    if (Service<ShipTrainingService>().IsTrainingShip(ship->Id())) State = Training;
    else if (IsShipLocked || IsInPvpFormation) State = Locked;
    else if (State == Locked || State == Training) State = None;
}

ShipUpgradeItem MakeUpgradeItem(std::shared_ptr<CommonItemData> item) {
    const auto entry = std::make_shared<ShipUpgradeItemModel>();
    entry->Item = std::move(item);
    entry->RefreshState();
    return entry;
}

void AddEachUnit(ShipUpgradeItems& entries, const CommonItemData& stack) {
    for (int64_t i = 0; i < stack.Amount; ++i)
        entries.push_back(MakeUpgradeItem(std::make_shared<UniversalItemData>(stack.ItemBaseData(), 1)));
}

ShipUpgradeItem FindUpgradeItem(const ShipUpgradeItems& entries, const std::shared_ptr<CommonItemData>& item) {
    const auto found = std::ranges::find(entries, item, &ShipUpgradeItemModel::Item);
    return found == entries.end() ? nullptr : *found;
}
