// Tips about an item next to its button. They disappear after a while or with the next touch. That touch also reaches
// the object behind them, because they often cover the next item.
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
    // Calls back when the tips are in place beside the target, for example to move them. Never calls back if the target
    // was removed.
    static void ShowFor(std::shared_ptr<CommonItemData> item, const ui::Object& target,
                        Callback<void(UICommonItemBaseToast*)> onPlaced = {});

    UICommonItemBaseToast();

    void SetCommonItemData(const CommonItemData& item);
    bool SetTargetObject(const ui::Object* target);  // returns false, and hides the tips, if it is not on the stage
    void SetTopPosition();                           // moves the tips above the target
    // For AddShowCommonItemTipsListener: moves the tips above the item, to keep its neighbours visible.
    static void StandAbove(CommonItemTipsType, UIWindow* tips);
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
