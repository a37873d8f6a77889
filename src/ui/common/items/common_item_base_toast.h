// The notice beside an item's button that tells what the item is. It goes after a while, or with the next
// touch, which is meant for what lies there: it often covers the next item.
#pragma once

#include "ui/common/items/common_item_view.h"
#include "ui/common/ui_toast_window_base.h"

class CommonItemData;
class GenerationCrewItemData;
enum class CommonItemTipsType;

namespace common {
class UI_Component_Tips_N_Window;
class UI_Component_Tips_N;
}  // namespace common

class UICommonItemBaseToast : public WindowOf<common::UI_Component_Tips_N_Window, UIToastWindowBase> {
public:
    // Calls back when it stands beside the target, to have it placed otherwise; never when the target is gone.
    static void ShowFor(std::shared_ptr<CommonItemData> item, const ui::Object& target,
                        Callback<void(UICommonItemBaseToast*)> onPlaced = {});

    UICommonItemBaseToast();

    void SetCommonItemData(const CommonItemData& item);
    bool SetTargetObject(const ui::Object* target);              // false, and hidden, when it is not on the stage
    void SetTopPosition();                                       // above the target
    static void StandAbove(CommonItemTipsType, UIWindow* tips);  // for AddShowCommonItemTipsListener
    void SetCenterPosition();
    void HideAmountText();
    void StartTimer();
    void KillTimer();

private:
    void Init() override;
    void OnShow() override;

    void ShowItem(const CommonItemData& item);
    void ShowRandomCrew(const GenerationCrewItemData& crew);
    void ShowPackage(const CommonItemData& item);
    void ShowText(const std::string& text);
    void SetRarity(int rarity);
    Rect TargetRect() const;
    void Place(const Vector2& center);

    common::UI_Component_Tips_N* mPanel = nullptr;
    Ref<const ui::Object> mTargetObject;
};

// For ICommonItemView::AddShowCommonItemTipsListener, where the notice would lie over its neighbours.
