// Explains how to earn stars in a level.
#pragma once

#include "ui/framework/ui_window.h"

namespace lobby {
class UI_LevelDetail_Main_Transition;
}

class UILevelDetailInfoWindow : public WindowOf<lobby::UI_LevelDetail_Main_Transition> {
    void Init() override;
};
