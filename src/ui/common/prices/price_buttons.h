/*
 * Joins button layouts with the shared price controller by double inheritance, so a button is a UI
 * object and its own price controller at once. OnConstructed hands the layout's parts to the
 * controller, which needs them before it can show a price. The summon panel does not inherit the
 * controller and forwards its price to a button inside it.
 */
#pragma once

#include "ui/common/UI_Button_BattleWithValue_Layout.h"
#include "ui/common/UI_Button_Combat_Layout.h"
#include "ui/common/UI_Button_CommonWithValue_Layout.h"
#include "ui/common/UI_Button_ValueAndIcon_Layout.h"
#include "ui/common/UI_SummonButtonPanel_Layout.h"
#include "ui/common/prices/common_with_value_button_controller.h"

namespace common {

class UI_Button_CommonWithValue : public UI_Button_CommonWithValue_Layout, public CommonWithValueButtonController {
    void OnConstructed() override;
};

class UI_Button_Combat : public UI_Button_Combat_Layout, public CommonWithValueButtonController {
public:
    void SetNationWarEnergyAmount(int amount, bool isEnough);

private:
    void OnConstructed() override;
};

// The two price setters hide the base versions, so useFreeLoc can be passed only by naming the
// base class in the call.
class UI_Button_BattleWithValue : public UI_Button_BattleWithValue_Layout, public CommonWithValueButtonController {
public:
    void SetUniversalItem(const Cost& cost);
    void SetMultiUniversalItem(const Cost& first, const Cost& second);
    void SetNationWarEnergyAmount(int amount, bool isEnough);
    void SetDoomTowerEnergyAmount(int amount, int itemId);

private:
    void OnConstructed() override;
};

class UI_Button_ValueAndIcon : public UI_Button_ValueAndIcon_Layout, public CommonWithValueButtonController {
    void OnConstructed() override;
};

class UI_SummonButtonPanel : public UI_SummonButtonPanel_Layout {
public:
    void SetPanelInfo(const CommonWithValueButtonController::Cost& price);
};

}  // namespace common
