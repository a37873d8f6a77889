#pragma once

#include "ui/framework/ui_window.h"

namespace common {
class UI_LackItem_Main_Transition;
}

class UniversalItemData;

class UILackItemWindow : public WindowOf<common::UI_LackItem_Main_Transition> {
public:
    static void ShowFor(const UniversalItemData& needed);
    void SetItem(const UniversalItemData& needed);  // pass the whole required amount, not the missing part

private:
    void Init() override;
};
