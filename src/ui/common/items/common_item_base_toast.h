// Tips about an item next to its button. The next touch closes them, and also reaches the object behind them, because
// they often cover the next item.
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
    bool SetTargetObject(const ui::Object* target);  // hides the tips and returns false if `target` is not on stage
    void SetTopPosition();
    // A listener for AddShowCommonItemTipsListener: shows the tips above the item, so that they don't cover its
    // neighbours.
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
