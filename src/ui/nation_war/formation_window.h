// The team for a level of the nation war. SetData takes a const nation_war_level_raw*.
#pragma once

#include "ui/formation/formation_window.h"

struct nation_war_level_raw;

namespace lobby {
class UI_NationWar_Formation_Main;
}

class UINationWarFormationWindow : public WindowOf<lobby::UI_NationWar_Formation_Main, UIFormationWindow> {
public:
    static void Show(const nation_war_level_raw& level);

    void SetData(std::any level) override;
    void Refresh();

    std::string BackPageUrl() const override;
    void OnShowBackNavigationWindow(UINavigationWindow* window) override;

private:
    void Init() override;
    void OnShow() override;
    void OnStartBattleClick(const BattleFormationViewModel& model);

    const nation_war_level_raw* mLevel = nullptr;
};
