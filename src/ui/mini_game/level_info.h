// Details and start button of the chosen mini-game level.
#pragma once

#include "ui/lobby/UI_MiniGameLevel_Info_Layout.h"

namespace lobby {

class UI_Button_MiniGameLevel;

class UI_MiniGameLevel_Info : public UI_MiniGameLevel_Info_Layout {
public:
    void SetLevelInfo(const UI_Button_MiniGameLevel* levelButton);
};

}  // namespace lobby
