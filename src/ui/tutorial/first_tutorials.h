// Every player's first tutorial. It leads to the choice of the first ship.
#pragma once

#include "ui/tutorial/tutorial_controller.h"

class TutorialNewPlayerBattleController : public TutorialController {
    void OnStepsCompleted() override;
};
