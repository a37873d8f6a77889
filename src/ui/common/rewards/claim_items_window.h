// The strip that shows what the player has just received, or spent, and goes by itself. Several come one after the
// other.
//
//     UIClaimItemsWindow::Show(answer.items(), answer.ships());
#pragma once

#include <google/protobuf/repeated_field.h>

#include "items/item_list.h"
#include "ui/framework/ui_window.h"

namespace common {
class UI_ClaimItems;
}

namespace protocol {
class Items;
}

class UIClaimItemsWindow : public UIWindow {
public:
    // False, and nothing is shown, when there are no items.
    static bool Show(CommonItemList items, bool isCost = false);
    static bool Show(int packageCfgId, bool isCost = false);  // with the contents of boxes in it
    static bool Show(const google::protobuf::RepeatedPtrField<protocol::Items>& items,
                     const google::protobuf::RepeatedField<int>& ships, bool isCost = false);

    explicit UIClaimItemsWindow(std::string url);

private:
    void Init() override;
    void OnShow() override;
    void PlayNext();

    common::UI_ClaimItems* mMain = nullptr;
    bool mIsPlaying = false;
};
