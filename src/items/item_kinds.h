// The types of items other than ships and crews.
#pragma once

#include "items/common_item_data.h"

struct avatar_info_raw;
struct crew_enchant_generation_raw;
struct crew_enchant_info_raw;
struct crew_generation_raw;
struct ship_flag_raw;
struct ship_skin_raw;
class ShipItemData;

// A stack of an item described by its config row alone; also the base of avatars, enchants and
// fragments.
class UniversalItemData : public CommonItemData {
public:
    UniversalItemData(int itemId, int64_t amount) : CommonItemData(0, itemId, amount) {}
    UniversalItemData(item_raw* row, int64_t amount) : CommonItemData(0, row, amount) {}
    explicit UniversalItemData(const protocol::Items& item);

    std::string LocalizationDesc() const override;  // also describes how the item refills
    std::string GetLocalizationDesc() const { return LocalizationDesc(); }
};

// Adds the amounts of two stacks. If one is null, returns the other. Returns null for two different items.
std::shared_ptr<UniversalItemData> operator+(const std::shared_ptr<UniversalItemData>& a,
                                             const std::shared_ptr<UniversalItemData>& b);

// An avatar. Its name and icon come from the avatar table, not from the item row.
class AvatarItemData : public UniversalItemData {
public:
    AvatarItemData(item_raw* row, int64_t amount);
    std::string LocalizationName() const override;
    std::string IconPath() const override;

    // Found through the item's relate_id at construction and fixed from then on. If it is null,
    // the name and icon path are empty.
    avatar_info_raw* const AvatarInfoRaw;
};

// A frame for an avatar. It uses the same table as avatars, but shows the unlock tip as its name.
class AvatarFrameItemData : public UniversalItemData {
public:
    AvatarFrameItemData(item_raw* row, int64_t amount);
    std::string LocalizationName() const override;
    std::string IconPath() const override;

    avatar_info_raw* const AvatarFrameInfoRaw;
};

class CrewEnchantItemData : public UniversalItemData {
public:
    CrewEnchantItemData(item_raw* row, int64_t amount);
    int Star() const override;
    std::string IconPath() const override;

    // Found by the item id. If it is null, the star is 0 and the icon path is empty.
    crew_enchant_info_raw* const CrewEnchantInfoRaw;
};

// Fragments of one ship, displayed as that ship. There are fragments for building and for blessings.
class FragmentItemData : public UniversalItemData {
public:
    FragmentItemData(item_raw* row, int64_t amount);
    std::string IconPath() const override;
    std::string CommonItemViewUrl() const override;
    std::string CommonItemStateViewUrl() const override;
    std::string CommonTransitionItemViewUrl() const override;

    // Created with the fragment and never null; the icon path and view URLs are forwarded to it.
    const std::shared_ptr<ShipItemData> Ship;
};

// Behaves exactly like its base; the separate type lets code tell blessing fragments apart.
class FragmentBlessingItemData : public FragmentItemData {
public:
    using FragmentItemData::FragmentItemData;
};

// A skin for a ship. Name, description and icon come from the skin table and are empty without a
// row.
class ShipSkinItemData : public CommonItemData {
public:
    ShipSkinItemData(item_raw* row, int64_t amount);
    std::string LocalizationName() const override;
    std::string LocalizationDesc() const override;
    std::string IconPath() const override;

    ship_skin_raw* const ShipSkinRaw;
};

// A flag for a ship, built like the skin but on the flag table.
class ShipFlagItemData : public CommonItemData {
public:
    ShipFlagItemData(item_raw* row, int64_t amount);
    std::string LocalizationName() const override;
    std::string LocalizationDesc() const override;
    std::string IconPath() const override;

    ship_flag_raw* const ShipFlagRaw;
};

// A crew that is generated when the player receives it.
class GenerationCrewItemData : public CommonItemData {
public:
    GenerationCrewItemData(int itemId, int64_t amount) : CommonItemData(0, itemId, amount) {}
    GenerationCrewItemData(item_raw* row, int64_t amount) : CommonItemData(0, row, amount) {}
    crew_generation_raw* CrewGenerationRaw() const;
    bool IsAccessory() const;
    std::string CommonItemViewUrl() const override;
    std::string CommonItemStateViewUrl() const override;
    std::string CommonTransitionItemViewUrl() const override;

private:
    // Mutable, so that the const getter can cache the row.
    mutable crew_generation_raw* mCrewGenerationRaw = nullptr;
};

// Stands for a crew enchant whose type may still be open; the icon is then a common one.
class GenerationCrewEnchantItemData : public CommonItemData {
public:
    GenerationCrewEnchantItemData(int itemId, int64_t amount) : CommonItemData(0, itemId, amount) {}
    GenerationCrewEnchantItemData(item_raw* row, int64_t amount) : CommonItemData(0, row, amount) {}
    crew_enchant_generation_raw* CrewEnchantGenerationRaw() const;
    std::string IconPath() const override;

private:
    mutable crew_enchant_generation_raw* mCrewEnchantGenerationRaw = nullptr;
};
