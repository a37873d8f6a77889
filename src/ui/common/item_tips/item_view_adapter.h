// Fills the cells of an item list.
#pragma once

#include <memory>

#include "base/tracked.h"

class CommonItemData;

namespace ui {
class Object;
}

struct IItemViewAdapter {
    virtual ~IItemViewAdapter() = default;
    virtual void SetData(ui::Object& itemView, const std::shared_ptr<CommonItemData>& itemData) = 0;
};

struct DefaultItemViewAdapter : IItemViewAdapter {
    void SetData(ui::Object& itemView, const std::shared_ptr<CommonItemData>& itemData) override;
};

// SetData accepts only cells of the class UI_Button_Item_S_add.
class ConsumeItemCostViewAdapter : public IItemViewAdapter, public Tracked {
public:
    // A tap opens the recipes of this MergeInfoType instead of the item's tips. Call this before SetData.
    void SetShowMergeWindow(int mergeInfoType) { mMergeInfoType = mergeInfoType; }
    void SetData(ui::Object& itemView, const std::shared_ptr<CommonItemData>& itemData) override;
    void OnItemClick(const std::shared_ptr<CommonItemData>& item) const;

private:
    int mMergeInfoType = -1;
};
