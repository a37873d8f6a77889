// What the chosen level of the mini-games is about, what it pays, and the way to it.
#pragma once

#include "ui/lobby/UI_MiniGameLevel_Info_Layout.h"

namespace lobby {

class UI_Button_MiniGameLevel;

class UI_MiniGameLevel_Info : public UI_MiniGameLevel_Info_Layout {
public:
    void SetLevelInfo(const UI_Button_MiniGameLevel* levelButton);
};

}  // namespace lobby
