// The team for a level of a special action. SetData takes a const special_action_level_raw*.
#pragma once

#include "ui/formation/formation_window.h"

struct special_action_info_raw;
struct special_action_level_raw;

namespace lobby {
class UI_SpecialAction_Formation_Main;
}

class UISpecialActionFormationWindow : public WindowOf<lobby::UI_SpecialAction_Formation_Main, UIFormationWindow> {
public:
    // The window keeps a pointer to the level, so pass a config row that outlives it, not a
    // temporary or a local copy.
    static void Show(const special_action_level_raw& level);

    void SetData(std::any level) override;
    void Refresh();

    std::string BackPageUrl() const override;
    void OnShowBackNavigationWindow(UINavigationWindow* window) override;

private:
    void Init() override;
    void OnShow() override;
    void WatchEnd();
    void ShowSuperRaid();
    void OnStartBattleClick(const BattleFormationViewModel& model);
    const special_action_info_raw* Action() const;

    // Starts out null, so a method that can run before SetData has to allow for a window without a
    // level.
    const special_action_level_raw* mLevel = nullptr;
};
