// A ship or item that can be consumed to improve another ship.
#pragma once

#include <optional>

#include "items/item_list.h"

class ShipItemData;

enum class ShipUpgradeItemModelState { None, Selected, Locked, Training, Mismatch };

struct ShipUpgradeItemModel {
    std::shared_ptr<CommonItemData> Item;
    ShipUpgradeItemModelState State = ShipUpgradeItemModelState::None;
    bool IsShipLocked = false, IsInPvpFormation = false;
    int LvUpWillConsumeAmount = 0;           // units to consume; more than one only for level-ups
    std::optional<int64_t> CrewsPrice = {};  // price that the player agreed to pay to keep the ship's crews

    int LvUpItemLeftAmount() const;
    std::shared_ptr<ShipItemData> Ship() const;  // null if the material is not a ship
    bool IsSelected() const { return State == ShipUpgradeItemModelState::Selected; }

    void RefreshState();  // call it when the ship's lock, training or defence team may have changed
};

using ShipUpgradeItem = std::shared_ptr<ShipUpgradeItemModel>;
using ShipUpgradeItems = std::vector<ShipUpgradeItem>;

ShipUpgradeItem MakeUpgradeItem(std::shared_ptr<CommonItemData> item);
// Adds an entry for each unit of the stack.
void AddEachUnit(ShipUpgradeItems& entries, const CommonItemData& stack);
ShipUpgradeItem FindUpgradeItem(const ShipUpgradeItems& entries, const std::shared_ptr<CommonItemData>& item);
