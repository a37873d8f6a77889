/*
 * Declares the animated result window of a level-up and the help window for automatic selection;
 * the result window needs both ship states through SetShip before its fade-in ends.
 */
#pragma once

#include <optional>

#include "ui/common/list_transition_controller.h"
#include "ui/common/ui_toast_window_base.h"

class ShipItemData;

namespace lobby {
class UI_OneKeyStrengthen_Transition;
class UI_ShipLvUpComplete_Transition;
}  // namespace lobby

class UIShipLvUpAttributeChangedWindow : public WindowOf<lobby::UI_ShipLvUpComplete_Transition, UIToastWindowBase> {
public:
    void SetShip(std::shared_ptr<ShipItemData> beforeShip, std::shared_ptr<ShipItemData> afterShip);

    Event<> OnLevelUpCompleteListener;  // raised when the window hides

private:
    void Init() override;
    void OnShow() override;
    void OnHide() override;
    void OnFadeInCompleted() override;
    void OnBlankClicked(ui::EventContext& context) override;
    void SetPlayingAnim(bool isPlaying);

    // Empty until Init, because the controller is bound to a list that belongs to the loaded
    // layout.
    std::optional<ListTransitionController> mTransitionController;
    std::shared_ptr<ShipItemData> mBeforeShip, mAfterShip;
    // Set when the window shows and cleared by the timer after the rows; blank clicks do nothing
    // in between.
    bool mIsPlayingAnim = false;
};

// Help window that explains which ships the level-up page selects automatically.
class UIShipOneKeyLvupWindow : public WindowOf<lobby::UI_OneKeyStrengthen_Transition> {
    void Init() override;
};
