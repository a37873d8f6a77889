#include "ui/tutorial/first_tutorials.h"

#include "scenes/scene_load_manager.h"
#include "scenes/scene_view_define.h"
#include "ui/tutorial/tutorial_manager.h"

void TutorialNewPlayerBattleController::OnStepsCompleted() {
    TutorialController::OnStepsCompleted();
    TutorialManager::Instance().TryStartTutorial(protocol::TutorialPlayerSelectShip);
}

void TutorialPlayerSelectShipController::OnStepsCompleted() {
    TutorialController::OnStepsCompleted();
    SceneLoadManager::Instance().LoadScene(SceneViewDefine::Lobby);
}
