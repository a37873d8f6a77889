// What a ship of the player's amounts to with all that he owns, and where the development screens show a dot.
#pragma once

#include "config/attributes.h"

class ShipItemData;

// With crews, the Great Hall, the raid rank and masteries.
float GetPlayerShipTotalAttributeValue(const ShipItemData& ship, EnumShipInfoAttr attrType);
// What the Great Hall, the raid rank and masteries add to a value, each part rounded as it is shown.
float GetAdditionalAttrForUI(const ShipItemData& ship, EnumShipInfoAttr attrType, float refAttrValue,
                             bool isPercentValue);

int GetAvaSkillUpCount(const ShipItemData& ship);  // the levels that her skills can still rise
bool IsShowSkillRedDot(const ShipItemData& ship);  // one can rise, and he has a manual for it
bool IsShowAscendRedDot(const ShipItemData& ship);

bool IsExpShip(const ShipItemData& ship);  // she only serves to level others up
