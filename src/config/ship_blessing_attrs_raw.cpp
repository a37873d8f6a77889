#include "config/ship_blessing_attrs_raw.h"

#include <algorithm>

#include "config/change_attributes_raw.h"

std::vector<int> ship_blessing_attrs_raw::GetAvailableAttributes() {
    std::vector<int> attributes;
    for (const ship_blessing_attrs_raw* row : GetDataList())
        for (const int id : row->change_attrs) {
            const change_attributes_raw* change = id ? change_attributes_raw::GetData(id) : nullptr;
            if (change && std::ranges::find(attributes, change->attributes_id) == attributes.end())
                attributes.push_back(change->attributes_id);
        }
    return attributes;
}
