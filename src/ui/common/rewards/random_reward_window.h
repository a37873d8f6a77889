// Lists the possible contents of a reward, without amounts.
#pragma once

#include "items/item_list.h"
#include "ui/common/items/common_item_view.h"
#include "ui/framework/ui_window.h"

namespace lobby {
class UI_RandomReward_Panel_Transition;
}

class UIRandomRewardWindow : public WindowOf<lobby::UI_RandomReward_Panel_Transition> {
public:
    // The setters write straight into mMain, so call them only after the window has loaded.
    void SetTitle(const std::string& title);
    void SetTips(const std::string& tips);
    void SetItemList(const CommonItemList& items);
    // Does not keep a list of its own: the later of the two calls decides what is shown.
    void SetPlatinumItems(const CommonItemList& items) { SetItemList(items); }
    void SetItemPoolId(int poolId);

private:
    void Init() override;
    static void OnShowCommonItemTips(CommonItemTipsType type, UIWindow* tips);
};
