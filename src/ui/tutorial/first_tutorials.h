// The two tutorials with which every player begins: each leads on to what comes next.
#pragma once

#include "ui/tutorial/tutorial_controller.h"

class TutorialNewPlayerBattleController : public TutorialController {
    void OnStepsCompleted() override;
};

class TutorialPlayerSelectShipController : public TutorialController {
    void OnStepsCompleted() override;
};
