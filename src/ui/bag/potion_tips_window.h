/*
 * Declares a popup that shows an item's details beside the player's stock of that subtype.
 */
#pragma once

#include "ui/framework/ui_window.h"

namespace common {
class UI_PotionTips_Main_Transition;
}

class UniversalItemData;

class UIPotionTipsWindow : public WindowOf<common::UI_PotionTips_Main_Transition> {
public:
    void SetItemData(const std::shared_ptr<UniversalItemData>& item);

private:
    void Init() override;
};
