// The strip that shows what the player has just received, or spent, and goes by itself. Several come one after the
// other.
//
//     UIClaimItemsWindow::Show(answer.items(), answer.ships());
#pragma once

#include <google/protobuf/repeated_field.h>
#include <deque>

#include "items/item_list.h"
#include "ui/framework/ui_window.h"

namespace common {
class UI_ClaimItems;
}

namespace protocol {
class Items;
}

class UIClaimItemsWindow : public WindowOf<common::UI_ClaimItems> {
public:
    // False, and nothing is shown, when there are no items.
    static bool Show(CommonItemList items, bool isCost = false);
    static bool Show(const google::protobuf::RepeatedPtrField<protocol::Items>& items,
                     const google::protobuf::RepeatedField<int>& ships, bool isCost = false);

    // Always true. An unknown package shows nothing.
    static bool Show(const std::shared_ptr<CommonItemData>& item, bool isCost = false);
    static bool Show(int packageCfgId, bool isCost = false);  // with the contents of boxes in it

    UIClaimItemsWindow();

    // Each queues one strip.
    void SetClaimItem(const std::shared_ptr<CommonItemData>& item) { SetClaimItems({item}); }
    void SetClaimItems(CommonItemList items);
    void SetItemPackage(int packageCfgId);

private:
    struct ClaimInfo {
        CommonItemList items;
        bool isCost;
    };

    static UIClaimItemsWindow& Open(bool isCost);
    void SetItems(const CommonItemList& items);
    void OnShow() override;
    void OnUpdate();
    void PlayNext();

    std::deque<ClaimInfo> mClaimInfoQueue;  // goes with the window, at a change of scene too
    bool mIsCost = false, mIsPlaying = false;
    float mTapsThrough = 0;  // seconds
};
