// A strip that briefly shows items the player has received or spent. Further strips wait in a queue.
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
    // Returns false if there are no items.
    static bool Show(CommonItemList items, bool isCost = false);
    static bool Show(const google::protobuf::RepeatedPtrField<protocol::Items>& items,
                     const google::protobuf::RepeatedField<int>& ships, bool isCost = false);

    static bool Show(const std::shared_ptr<CommonItemData>& item, bool isCost = false);
    static bool Show(int packageCfgId, bool isCost = false);  // shows the package's contents

    UIClaimItemsWindow();

    // Adds the item to the queue.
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

    std::deque<ClaimInfo> mClaimInfoQueue;
    bool mIsCost = false, mIsPlaying = false;
    float mTapsThrough = 0;  // seconds until the window reacts to taps
};
