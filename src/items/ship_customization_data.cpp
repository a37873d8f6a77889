/*
 * Stores the skin of a ship as a pointer to its table row and the flags as a list of ids by slot,
 * where 0 means an empty slot.
 */
#include "items/ship_customization_data.h"

#include "config/ship_flag_raw.h"
#include "config/ship_skin_raw.h"
#include "framework/assets/asset_paths.h"

#include <algorithm>

ShipCustomizationData::ShipCustomizationData(int shipSkinId) { SetShipSkinId(shipSkinId); }

int ShipCustomizationData::ShipSkinId() const { return mShipSkinData ? mShipSkinData->id : 0; }

void ShipCustomizationData::SetShipSkinId(int shipSkinId) {
    mShipSkinData = shipSkinId < 1 ? nullptr : ship_skin_raw::GetData(shipSkinId);
}

std::string ShipCustomizationData::CustomSkinConfigPath() const {
    if (!mShipSkinData) return "";
    return GlobalDefine::SHIP_CUSTOMIZATION_PREFAB_PATH + mShipSkinData->skin_config + ".asset";
}

// The list grows as needed: setting slot 3 of an empty list stores 0, 0, 0, id. Negative slots are
// ignored.
void ShipCustomizationData::UpdateFlagId(int index, int id) {
    if (index < 0) return;
    if (index >= static_cast<int>(mShipFlagIds.size())) mShipFlagIds.resize(index + 1);
    mShipFlagIds[index] = id;
}

int ShipCustomizationData::GetFlagId(int index) const {
    return index >= 0 && index < static_cast<int>(mShipFlagIds.size()) ? mShipFlagIds[index] : 0;
}

ship_flag_raw* ShipCustomizationData::GetFlagRawData(int index) const {
    const int id = GetFlagId(index);
    return id > 0 ? ship_flag_raw::GetData(id) : nullptr;
}

bool ShipCustomizationData::IsEquiptFlag(int index, int flagId) const {
    // Doesn't use GetFlagId, which returns 0 for slots beyond the list too; such a slot would then
    // match a flagId of 0.
    return index >= 0 && index < static_cast<int>(mShipFlagIds.size()) && mShipFlagIds[index] == flagId;
}

bool ShipCustomizationData::IsEmpty() const {
    // A list that contains only zeros counts as empty, since removing a flag doesn't shorten it.
    return !mShipSkinData && std::all_of(mShipFlagIds.begin(), mShipFlagIds.end(), [](int id) { return id == 0; });
}
