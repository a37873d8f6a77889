// Selects the scripted events of a battle.
#include "battle/stage/battle_scene_stage.h"
#include "config/campaign_level_raw.h"
#include "services/campaign/campaign_service.h"
#include "services/service_manager.h"
#include "ui/tutorial/tutorial_config.h"
#include "ui/tutorial/tutorial_manager.h"

std::string BattleSceneStage::RunningTutorialConfigPath() const {
    const TutorialStepConfig* step = TutorialManager::Instance().CurrentStepConfig();
    // The path is empty both when no tutorial step is running and when the current step is not a
    // PvE battle, so callers can't tell these cases apart.
    return step && step->StepType == EStepType::PveBattle ? step->PveBattleConfig.ConfigPath : "";
}

bool BattleSceneStage::IsCampaignLevelWithoutStar(int levelId) const {
    const auto* campaign = ServiceManager::Instance().GetService<CampaignService>();
    const campaign_level_raw* row = campaign_level_raw::GetData(levelId);
    // A missing service, an unknown level and a locked level all give false, so true means that
    // the level is unlocked and still has no star.
    if (!campaign || !row || !campaign->CampaignData().IsCampaignLevelUnlock(*row)) return false;
    // `level` is null if the player has not played it yet.
    const CampaignLevel* level = campaign->CampaignData().GetCampaignLevel(levelId);
    return !level || level->StatisticsInfo.star() == 0;
}

void BattleSceneStage::InitializeTutorialConfig(const std::string& path, Done done) {
    // Calls done with or without a config, so that a script which arrives as null doesn't hold up
    // whoever waits for it. In that case the controller keeps the tutorial script it had.
    const auto take = [this, done](BattleOperaConfigAsset* config) {
        if (config) mOperaController.InitializeBattleTutorial(*config);
        done();
    };
    mLoader.ObjectLoader().LoadAsync<BattleOperaConfigAsset>(path, Guard(this, take));
}

void BattleSceneStage::InitializeBattleOperaConfig(const std::string& path, Done done) {
    // Works like the loading of the tutorial, but fills the controller's other script, so the two
    // loads can finish in either order without overwriting each other.
    const auto take = [this, done](BattleOperaConfigAsset* config) {
        if (config) mOperaController.InitializeBattleOpera(*config);
        done();
    };
    mLoader.ObjectLoader().LoadAsync<BattleOperaConfigAsset>(path, Guard(this, take));
}

BattleOperaActionConfig* BattleSceneStage::FindBattleOperaActionConfig(BattleOperaActionTriggerType triggerType) {
    return mOperaController.FindBattleOperaActionConfig(triggerType);
}

void BattleSceneStage::ExecuteOperaAction(BattleOperaActionConfig& action, Done done) {
    mOperaController.ExecuteOperaAction(action, std::move(done));
}
