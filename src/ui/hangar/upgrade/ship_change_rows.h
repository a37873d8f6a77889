// What a ship has gained, in rows of "before → now", for the windows that follow a level, rank, ascension or blessing.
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
std::vector<ShipChange> ChangedAttributes(const ShipItemData& before, const ShipItemData& after);  // of those that grow
std::vector<ShipChange> ChangedBasicAttributes(const ShipItemData& before, const ShipItemData& after);

// In place of the list's rows; it becomes as long as they are. With transitions they come one by one, with sparks.
void ShowShipChanges(ui::List& list, const std::optional<ShipChange>& level, const std::vector<ShipChange>& attributes,
                     ListTransitionController* transitions = nullptr);
