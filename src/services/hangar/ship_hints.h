// Total attributes of a ship, and hints that it can be improved.
#pragma once

#include "config/attributes.h"

class ShipItemData;

// Includes the bonuses from crews, the Great Hall, the raid rank and masteries.
float GetPlayerShipTotalAttributeValue(const ShipItemData& ship, EnumShipInfoAttr attrType);
// The amount that the Great Hall, the raid rank and masteries add to a value, each part rounded as displayed.
float GetAdditionalAttrForUI(const ShipItemData& ship, EnumShipInfoAttr attrType, float refAttrValue,
                             bool isPercentValue);

int GetAvaSkillUpCount(const ShipItemData& ship);  // upgrades left until all unlocked skills have their highest level
bool IsShowSkillRedDot(const ShipItemData& ship);  // a skill can be upgraded, and the player has a manual for it
bool IsShowAscendRedDot(const ShipItemData& ship);

bool IsExpShip(const ShipItemData& ship);  // whether the ship is only useful for levelling up others
