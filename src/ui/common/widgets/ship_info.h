/*
 * Widgets for a ship's rarity, name, type, level, stars and experience.
 */
#pragma once

#include <memory>

#include "ui/common/UI_Rarity_Layout.h"
#include "ui/common/UI_ShipCardWithExp_Layout.h"
#include "ui/common/UI_ShipInfoItem_Layout.h"
#include "ui/common/UI_ShipInformation_Layout.h"

class ShipItemData;
struct ship_info_raw;

namespace common {

class UI_Rarity : public UI_Rarity_Layout {
public:
    void SetRarity(int rarity);
};

class UI_ShipInfoItem : public UI_ShipInfoItem_Layout {
public:
    void SetData(const ShipItemData& ship);
};

class UI_ShipInformation : public UI_ShipInformation_Layout {
public:
    // Changes nothing if ship is null, and keeps the old level text if level is 0 or less.
    void SetShipInfo(const ship_info_raw* ship, int level, int rank, int ascensionLevel, int blessingLevelId);
    void SetShipInfo(const ShipItemData& ship);
};

class UI_ShipCardWithExp : public UI_ShipCardWithExp_Layout {
public:
    // The ship must not be null. A negative specifiedExpValue stands for the ship's own
    // experience.
    void SetShipData(const std::shared_ptr<ShipItemData>& ship, int specifiedExpValue = -1);
};

}  // namespace common
