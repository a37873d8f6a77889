// The tutorial with which every player begins. It leads on to the choice of his first ship.
#pragma once

#include "ui/tutorial/tutorial_controller.h"

class TutorialNewPlayerBattleController : public TutorialController {
    void OnStepsCompleted() override;
};
