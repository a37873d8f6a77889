/*
 * Hands over to the ship-choice tutorial once the base class has finished this one.
 */
#include "ui/tutorial/first_tutorials.h"

#include "ui/tutorial/tutorial_manager.h"

void TutorialNewPlayerBattleController::OnStepsCompleted() {
    TutorialController::OnStepsCompleted();
    TutorialManager::Instance().TryStartTutorial(protocol::TutorialPlayerSelectShip);
}
