// Scripted events of a battle ("opera"), such as dialogs and tutorial steps, which start at a given wave and turn.
#pragma once

#include <string>
#include <vector>

#include "base/names.h"
#include "engine/assets/asset.h"

ENUM(BattleOperaActionTriggerType, TurnBegin, TurnEnd, PlayerSelectSkillAndTarget, RoundEnd, BeforePlayerAction,
     BeforeEnemyAction, BeforeShipAppear, BeforeBattleVictory, BeforeBattleLost, RoundBegin, BeforeRoundBegin)

ENUM(StepType, Dialog, ForceClick, ChangeWeather, ForceBattleEnd, ShowIllustration, HideIllustration, ChangeShipAttr,
     WaitTime, SyncFinishTutorial, ResetAutoPlayAndBattleSpeed, ChangeBgm, DisableCombatItemUnselect, ShowStoryBoard,
     DisablePlayerInput, EnablePlayerInput, EnableAutoPlay, DisableAutoPlay, EnablePlayerClickShip,
     DisablePlayerClickShip)
ENUM(ClickType, Skill, EnemyShip, PlayerShip, CombatItem)
ENUM(IllustrationType, ColorIllustration)

// Each type of step only uses some of these fields.
struct BattleOperaStepConfig {
    StepType StepActionType = StepType::Dialog;
    std::string DialogConfigPath, StoryConfigPath;
    ClickType ClickActionType = ClickType::PlayerShip;
    int ClickTipsRotateAngle = 0, SkillIndex = 0, PositionIndex = 0, CombatItemId = 0;
    int AttributeId = 0, AttrChangeValue = 0, WeatherType = 0;
    IllustrationType ShowIllustrationType = IllustrationType::ColorIllustration;
    std::string BGM;
    float KeepWaitTime = 1;
    bool DisableUnselectCombatItem = false;
    FIELDS(StepActionType, DialogConfigPath, StoryConfigPath, ClickActionType, ClickTipsRotateAngle, SkillIndex,
           PositionIndex, CombatItemId, AttributeId, AttrChangeValue, WeatherType, ShowIllustrationType, BGM,
           KeepWaitTime, DisableUnselectCombatItem)
};

struct BattleOperaActionConfig {
    BattleOperaActionTriggerType TriggerTiming = BattleOperaActionTriggerType::TurnBegin;
    int RoundIndex = 0, TurnIndex = 0;
    std::vector<BattleOperaStepConfig> StepConfigs;  // run one after another
    FIELDS(TriggerTiming, RoundIndex, TurnIndex, StepConfigs)

    bool IsTriggered = false;  // true once the action has begun, because it runs only once
    int ActionIndex = 0;       // the action's index in OperaActionConfig, set by GetBattleAction
};

struct BattleOperaConfigAsset : DataAsset {
    std::vector<BattleOperaActionConfig> OperaActionConfig;
    FIELDS(OperaActionConfig)

    // Returns the first action for this trigger, wave and turn that has not run yet, or null.
    BattleOperaActionConfig* GetBattleAction(BattleOperaActionTriggerType triggerType, int roundIndex, int turnIndex);
    void ResetTriggeredFlag();  // call for each battle, because battles share the asset
};
