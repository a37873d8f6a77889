// Appearance of a ship: its skin, and a flag for each flag slot.
#pragma once

#include <cstdint>
#include <string>
#include <vector>

struct ship_flag_raw;
struct ship_skin_raw;

class ShipCustomizationData {
public:
    explicit ShipCustomizationData(int shipSkinId);

    int ShipSkinId() const;  // 0 for the default skin
    void SetShipSkinId(int shipSkinId);
    std::string CustomSkinConfigPath() const;  // empty for the default skin
    bool IsEquiptSkin(int skinId) const { return skinId == ShipSkinId(); }

    const std::vector<int>& FlagIds() const { return mShipFlagIds; }
    void UpdateFlagId(int index, int id);
    void UpdateFlagIds(std::vector<int> flags) { mShipFlagIds = std::move(flags); }
    int GetFlagId(int index) const;  // 0 if the slot is empty
    ship_flag_raw* GetFlagRawData(int index) const;
    bool IsEquiptFlag(int index, int flagId) const;

    bool IsEmpty() const;

private:
    ship_skin_raw* mShipSkinData = nullptr;
    std::vector<int> mShipFlagIds;
};
