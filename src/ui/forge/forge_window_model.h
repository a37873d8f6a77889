// What lies in the forge's slots.
#pragma once

#include <array>
#include <cstdint>
#include <optional>

struct forge_charm_info_raw;
struct forge_info_raw;
struct item_raw;

// A material of a recipe; with its first member alone, the recipe.
struct ForgeMaterialModel {
    const forge_info_raw* forgeInfoRaw = nullptr;
    const item_raw* itemInfoRaw = nullptr;
    int64_t totalCount = 0;  // that he has
    int needCount = 0;       // for one crew
};

struct ForgeCharmModel {
    const forge_charm_info_raw* charmInfoRaw = nullptr;
    int64_t count = 0;  // that he had when the list was made
};

using ForgeCharmSlots = std::array<std::optional<ForgeCharmModel>, 4>;  // one for each type, from 1
