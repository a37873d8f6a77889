#pragma once

#include "config/crews_attr_type_columns.h"

struct crews_attr_type_raw : Record<crews_attr_type_raw, crews_attr_type_columns> {
    static void ForceInit() {
        MainAttrTypes = GetDataListIf([](const auto& row) { return row.type == 0; });
        MinorAttrTypes = GetDataListIf([](const auto& row) { return row.type == 1; });
    }

    static inline std::vector<crews_attr_type_raw*> MainAttrTypes;
    static inline std::vector<crews_attr_type_raw*> MinorAttrTypes;
};
