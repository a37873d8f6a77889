// Changes the player's name for a rename card, or for money if the player has none.
#pragma once

#include "base/task.h"
#include "ui/framework/ui_window.h"

namespace lobby {
class UI_Change_Name_Main;
}

class UIChangeNameWindow : public WindowOf<lobby::UI_Change_Name_Main> {
public:
    static bool CheckNameValid(const std::string& name);
    void Hide() override;

private:
    void Init() override;
    void OnShow() override;
    Task<> OnChangeNameButtonClick();
};
