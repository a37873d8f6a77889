// Shows a name and description above or below a touched object.
#pragma once

#include <memory>

#include "ui/common/ui_toast_window_base.h"

class CommonItemData;
class UniversalItemData;

namespace common {
class UI_Component_ItemTips;
class UI_Component_Tips;
}  // namespace common

class UIIconToast : public WindowOf<common::UI_Component_ItemTips, UIToastWindowBase> {
public:
    static void Show(const ui::Object& clicked, const std::string& title, const std::string& desc,
                     Callback<void(UIIconToast*)> onShown = {});
    // Shows `customDes`. Items that refill over time show their own description instead.
    static void Show(const ui::Object& clicked, const CommonItemData& item, const std::string& customDes);
    // Always shows `customDes` instead of the item's own description.
    static void Show(const ui::Object& clicked, const CommonItemData& item, const std::string& customDes,
                     Callback<void(UIIconToast*)> onShown);
    // Shows the item's own description, and the storage limit of a resource.
    static void Show(const ui::Object& clicked, const UniversalItemData& item, int limit);

    void SetTitleAndMessage(const std::string& title, const std::string& message);
    void SetTargetGObject(const ui::Object& target);

private:
    void Init() override;
    void OnBlankClicked(ui::EventContext& context) override;

    common::UI_Component_Tips* mPanel = nullptr;
};
