/*
 * Rebuilds a list of ship cards from the brief ship data in a player's message. Each known ship
 * becomes a temporary ShipItemData, which its card then receives through ICommonItemView.
 */
#include "ui/common/items/defence_team.h"

#include "config/item_raw.h"
#include "config/ship_info_raw.h"
#include "engine/ui/list.h"
#include "items/ship_item_data.h"
#include "ui/common/items/common_item_view.h"

void ShowDefenceTeamInGList(const protocol::PlayerBriefInfo& player, ui::List& ships) {
    ShowTeamOfOther(player.defence_brief_info(), ships);
}

void ShowTeamOfOther(const google::protobuf::RepeatedPtrField<protocol::ShipBriefInfo>& team, ui::List& ships) {
    // Old cards go back first, so that a second call replaces the team and does not append to it.
    ships.RemoveChildrenToPool();
    for (const auto& ship : team) {
        ship_info_raw* row = ship_info_raw::GetData(static_cast<int>(ship.cfg_id()));
        if (!row) continue;  // an empty slot in the team
        const ShipDevelopment development{.level = static_cast<int>(ship.lv()),
                                          .rank = static_cast<int>(ship.rank()),
                                          .ascensionLevel = static_cast<int>(ship.ascension_lv()),
                                          .blessingLvId = static_cast<int>(ship.ship_blessing_lv_id())};
        // The list's default item must implement ICommonItemView, otherwise this cast throws.
        auto& card = dynamic_cast<ICommonItemView&>(*ships.AddItemFromPool());
        card.SetCommonItemData(
            std::make_shared<ShipItemData>(0, development, row, item_raw::GetShipItem(row->id), false, false));
        // Cards come from a pool and may have been used elsewhere, so the tips are turned off
        // explicitly on each one.
        card.SetCommonItemTipsType(CommonItemTipsType::None);
    }
}
