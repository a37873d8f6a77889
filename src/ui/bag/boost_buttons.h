// Buttons that show whether a boost is active, and open its tips.
#pragma once

#include "ui/common/UI_Button_DoubleExp_Layout.h"
#include "ui/common/UI_Button_ExpCoin_Layout.h"
#include "ui/common/UI_Button_RaidCardBonus_Layout.h"

// Aligns the button and its tips at their left edges or in the middle.
enum class TipPlace { Left_Left, Middle_Middle };

namespace common {

class UI_Button_DoubleExp : public UI_Button_DoubleExp_Layout {
public:
    void SetShowDoubleExpWindow(TipPlace place);
};

class UI_Button_ExpCoin : public UI_Button_ExpCoin_Layout {
public:
    void SetShowExpGoldWindow(TipPlace place);
};

class UI_Button_RaidCardBonus : public UI_Button_RaidCardBonus_Layout {
public:
    void SetShowRelation(TipPlace place);
};

}  // namespace common
