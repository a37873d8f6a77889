// A ship's improvements as rows of "before → now", for the windows after a new level, rank, ascension or blessing.
//
//     ShowShipChanges(*m_list, LevelChange(3, 5), ChangedAttributes(before, after));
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

// Replaces the list's rows and adapts its height. With transitions, the rows appear one by one with sparks.
void ShowShipChanges(ui::List& list, const std::optional<ShipChange>& level, const std::vector<ShipChange>& attributes,
                     ListTransitionController* transitions = nullptr);
