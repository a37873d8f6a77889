#pragma once

#include <array>
#include <cstdint>
#include <optional>

struct forge_charm_info_raw;
struct forge_info_raw;
struct item_raw;

// A recipe (if itemInfoRaw is null), or one of its materials.
struct ForgeMaterialModel {
    const forge_info_raw* forgeInfoRaw = nullptr;
    const item_raw* itemInfoRaw = nullptr;
    int64_t totalCount = 0;  // number of these materials that the player owns
    int needCount = 0;       // number of materials needed for one crew
};

struct ForgeCharmModel {
    const forge_charm_info_raw* charmInfoRaw = nullptr;
    int64_t count = 0;  // the player's amount when the list was created
};

using ForgeCharmSlots = std::array<std::optional<ForgeCharmModel>, 4>;  // the index is the charm's type - 1
