// A ship's improvements as rows of "before → now".
#pragma once

#include <optional>
#include <string>
#include <vector>

class ListTransitionController;
class ShipItemData;

namespace ui {
class List;
}

struct ShipChange {
    std::string name, before, now;
    bool isDecrease = false;
};

ShipChange LevelChange(int before, int now);
// Returns only attributes that have increased.
std::vector<ShipChange> ChangedAttributes(const ShipItemData& before, const ShipItemData& after);
std::vector<ShipChange> ChangedBasicAttributes(const ShipItemData& before, const ShipItemData& after);

void ShowShipChanges(ui::List& list, const std::optional<ShipChange>& level, const std::vector<ShipChange>& attributes,
                     ListTransitionController* transitions = nullptr);
