// A ship or an item in the list of what can be used up for another ship's level, rank, skills or blessing.
#pragma once

#include <optional>

#include "items/item_list.h"

class ShipItemData;

enum class ShipUpgradeItemModelState { None, Selected, Locked, Training, Mismatch };

struct ShipUpgradeItemModel {
    std::shared_ptr<CommonItemData> Item;
    ShipUpgradeItemModelState State = ShipUpgradeItemModelState::None;
    bool IsShipLocked = false, IsInPvpFormation = false;
    int LvUpWillConsumeAmount = 0;           // only a level-up takes several of one entry
    std::optional<int64_t> CrewsPrice = {};  // of a ship that is selected: as in GivenUpShip

    int LvUpItemLeftAmount() const;
    std::shared_ptr<ShipItemData> Ship() const;  // null for an item
    bool IsSelected() const { return State == ShipUpgradeItemModelState::Selected; }

    void RefreshState();  // of a ship that is not selected: Training and Locked follow the services
};

using ShipUpgradeItem = std::shared_ptr<ShipUpgradeItemModel>;
using ShipUpgradeItems = std::vector<ShipUpgradeItem>;

ShipUpgradeItem MakeUpgradeItem(std::shared_ptr<CommonItemData> item);     // in the state that it has now
void AddEachUnit(ShipUpgradeItems& entries, const CommonItemData& stack);  // an entry with an item of its own for each
ShipUpgradeItem FindUpgradeItem(const ShipUpgradeItems& entries, const std::shared_ptr<CommonItemData>& item);
