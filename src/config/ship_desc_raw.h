// Text for the card of a newly received ship.
#pragma once

#include <string>

#include "config/ship_desc_columns.h"

struct ShipWeaponDesc {
    std::string Weapon;  // key of the localised name
    int WeaponAmount;
    int WeaponNum;  // barrels, tubes or planes of each mount; not shown if below 1
};

struct ship_desc_raw : Record<ship_desc_raw, ship_desc_columns> {
    static ship_desc_raw* GetDataByShipCfgId(int cfgId) {
        return GetFirstDataIf([&](const auto& row) { return row.ship_id == cfgId; });
    }

    std::vector<ShipWeaponDesc> GetWeaponDescList() const {
        std::vector<ShipWeaponDesc> weapons{{weapon1, weapon1_mount, weapon1_num},
                                            {weapon2, weapon2_mount, weapon2_num},
                                            {weapon3, weapon3_mount, weapon3_num},
                                            {weapon4, weapon4_mount, weapon4_num},
                                            {weapon5, weapon5_mount, weapon5_num}};
        std::erase_if(weapons, [](const ShipWeaponDesc& weapon) { return weapon.Weapon.empty(); });
        return weapons;
    }
};
