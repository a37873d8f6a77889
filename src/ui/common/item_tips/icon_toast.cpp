/*
 * Opens a small tip with a title and text and places it beside the object that was tapped. The
 * Show overloads that take an item work out the two texts and end in the one that takes plain
 * strings, which asks the window manager for the window. Once the window is there, its callback
 * fills in the texts, then positions the panel, and then runs the caller's onShown.
 */
#include "ui/common/item_tips/icon_toast.h"

#include <algorithm>

#include "config/loc.h"
#include "engine/ui/stage.h"
#include "items/item_kinds.h"
#include "protocol/item/item_types.pb.h"
#include "ui/common/UI_Component_ItemTips.h"
#include "ui/framework/ui_window_manager.h"

namespace {

constexpr float OFFSET = 20;  // distance of the tips from the target and from the screen's edges

}  // namespace

// The texts are copied and the target is held through a Ref, as the callback may run after this
// call has returned. If the target is gone by then, the tip hides itself and onShown isn't called.
void UIIconToast::Show(const ui::Object& clicked, const std::string& title, const std::string& desc,
                       Callback<void(UIIconToast*)> onShown) {
    UIWindowManager::Instance().ShowWindow<UIIconToast>(
        Unguarded([target = Ref<const ui::Object>(&clicked), title, desc, onShown](UIIconToast* tip) {
            if (!target) return tip->Hide();
            tip->SetTitleAndMessage(title, desc);
            tip->SetTargetGObject(*target);
            onShown(tip);
        }));
}

// An item counts as refilling only if it is a UniversalItemData with base data and a refill_policy
// above 0; otherwise customDes is shown.
void UIIconToast::Show(const ui::Object& clicked, const CommonItemData& item, const std::string& customDes) {
    const auto* stack = dynamic_cast<const UniversalItemData*>(&item);
    const bool refills = stack && stack->ItemBaseData() && stack->ItemBaseData()->refill_policy > 0;
    Show(clicked, item.LocalizationName(), refills ? stack->GetLocalizationDesc() : customDes);
}

void UIIconToast::Show(const ui::Object& clicked, const CommonItemData& item, const std::string& customDes,
                       Callback<void(UIIconToast*)> onShown) {
    Show(clicked, item.LocalizationName(), customDes, std::move(onShown));
}

// Passing a string as the third argument selects the customDes overload, so this doesn't call
// itself.
void UIIconToast::Show(const ui::Object& clicked, const UniversalItemData& item, int limit) {
    std::string desc = item.LocalizationDesc();
    if (item.ItemType() == protocol::ITEM_TYPE_Res) desc += "\n" + Loc("LOC_STOCK_LIMIT", limit);
    Show(clicked, item, desc);
}

void UIIconToast::Init() {
    UIToastWindowBase::Init();
    mPanel = mMain->m_message_box;
}

void UIIconToast::SetTitleAndMessage(const std::string& title, const std::string& message) {
    mPanel->m_title->SetText(title);
    mPanel->m_Text_Info->SetText(message);
    // Read after both texts are set, since the content's height depends on them.
    mPanel->SetHeight(mPanel->m_Content->Height());
}

// Keeps the panel inside the window's width. With a window 1000 wide and a panel 400 wide, least
// is 220: a target centred at 100 puts the panel's centre at 220, and one at 950 puts it at 780.
void UIIconToast::SetTargetGObject(const ui::Object& target) {
    const Rect rect = target.TransformRect(target.Bounds(), *mComponent);
    const bool isBelow = rect.Center().y < mComponent->Height() / 2;  // shows the tips where there is more room
    const float least = mPanel->Width() / 2 + OFFSET;
    // The pivot serves as the anchor: its top edge when the panel goes below the target, its
    // bottom edge when above. So the position set next needs no panel height.
    mPanel->SetPivot(0.5f, isBelow ? 0 : 1, true);
    mPanel->SetPosition(std::max(least, std::min(rect.Center().x, mComponent->Width() - least)),
                        isBelow ? rect.Bottom() + OFFSET : rect.y - OFFSET);
}

void UIIconToast::OnBlankClicked(ui::EventContext& context) {
    if (!mPanel->Contains(context.position)) Hide();
}

WINDOW(UIIconToast, .layer = UILayerOrder::POP)
