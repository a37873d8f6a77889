/*
 * Shows a dropped item by loading that item's own button into its icon.
 */
#pragma once

#include <memory>

#include "ui/common/UI_SpecialDrop_Layout.h"

class CommonItemData;

namespace common {

class UI_SpecialDrop : public UI_SpecialDrop_Layout {
public:
    // The item must not be null.
    void SetItemData(const std::shared_ptr<CommonItemData>& item);
};

}  // namespace common
