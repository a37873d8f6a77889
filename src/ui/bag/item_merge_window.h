/*
 * Declares the window for merging items. SetData supplies the recipe type and an optional item to
 * preselect, while the current recipe and count are private state that Choose and SetMergeProgress
 * update together with the display.
 */
#pragma once

#include "base/task.h"
#include "engine/ui/long_press.h"
#include "ui/framework/ui_window.h"

namespace lobby {
class UI_ItemMerge_Main_Transition;
class UI_MergeInfo;
}  // namespace lobby

namespace protocol {
class MergeItemAckMsg;
}

class CommonItemData;
struct item_merge_consume_raw;

enum class MergeInfoType { Rank, Item };  // matches the column "type" of item_merge_info

class UIItemMergeWindow : public WindowOf<lobby::UI_ItemMerge_Main_Transition> {
public:
    void SetData(MergeInfoType mergeInfoType, const CommonItemData* defaultItem);  // null selects the first recipe
    using UIWindow::SetData;
    void Hide() override;

private:
    void Init() override;
    void OnShow() override;
    void SetDefaultData();
    void UpdateItemList();
    void Choose(const item_merge_consume_raw& recipe);
    void SetMergeProgress(int64_t count);
    int64_t PossibleMerges() const;
    Task<> Merge();

    lobby::UI_MergeInfo* mInfo = nullptr;
    MergeInfoType mMergeInfoType = MergeInfoType::Rank;
    int mCurrentSelected = 0;  // id of the item that the selected recipe creates
    // Null until Choose has run; points to config data that the window does not own.
    const item_merge_consume_raw* mCurrentMergeConsumeRaw = nullptr;
    int mCurrentMergeCount = 1;
    // Kept as members so that holding the buttons works as long as the window exists.
    std::unique_ptr<ui::LongPress> mAddLongPress, mMinusPress;
};
