// Improvements of a skill for one level.
#pragma once

#include <string>

#include "config/skill_uprade_columns.h"

struct skill_uprade_raw : Record<skill_uprade_raw, skill_uprade_columns> {
    std::string GetDescription() const;  // describes the first improvement
};
