// Buffs and debuffs that skills place on ships.
#pragma once

#include <algorithm>

#include "config/buff_info_columns.h"
#include "config/state_tags.h"

struct buff_info_raw : Record<buff_info_raw, buff_info_columns> {
    uint64_t StateTagMask() const { return ToMask(tag); }
    uint64_t AntiStateTagMask() const { return ToMask(anti_tag); }
    bool ContainsStateTag(StateTagType stateTag) const {
        return std::ranges::count(tag, static_cast<int>(stateTag)) > 0;
    }

private:
    static uint64_t ToMask(const std::vector<int32_t>& tags) {
        uint64_t mask = 0;
        for (const int32_t value : tags) mask |= ToStateTagMask(StateTagType(value));
        return mask;
    }
};
