// Shows received items one after the other. A tap speeds this up, the next one closes the window. No screen uses it
// yet.
#pragma once

#include <optional>

#include "items/item_list.h"
#include "ui/common/list_transition_controller.h"
#include "ui/framework/ui_window.h"

namespace lobby {
class UI_Component_Receive;
}

class UIReceiveItemsWindow : public WindowOf<lobby::UI_Component_Receive> {
public:
    // Replaces the window's current items and callback.
    static void Show(CommonItemList items, Callback<void()> onClose = {});
    static void Show(const std::shared_ptr<CommonItemData>& item, Callback<void()> onClose = {});
    static void Show(int itemPackageId, Callback<void()> onClose = {});

    void SetItems(const CommonItemList& items);
    void Hide() override;

private:
    void Init() override;
    void OnShow() override;
    void OnClickUI();

    std::optional<ListTransitionController> mTransitionController;
    Callback<void()> mOnCloseCallback;
};
