// The steps of a tutorial: content/assets/Prefab/Guide/Tutorial/<config_name>.asset. A step has the fields of all
// types, and sets those of its own type.
#pragma once

#include <optional>

#include "engine/math.h"
#include "ui/jump/jump_target_config_data.h"

ENUM(EStepType, Finger, CameraFocusBuilding, Dialog, TutorialBattle, PlayerSelectShip, SyncFinishTutorial, PveBattle,
     Custom, CameraFocusPosition, LoadPrefabAndPlay, BuildingCameraMask, ClickNextStep, CustomConfigData, SetUIVisible,
     ResetLobbyCamera, GoToStep, CheckTutorialAndAutoFinish, PreLoadData, AdvancedDialog, OpenPage, EnterMiniGame,
     Battling, TriggerTutorial)
ENUM(FingerMaskType, RECTANGLE, CIRCLE)
ENUM(ConfigDataType, None, BuildingPos)
ENUM(ESkipType, None, ChapterTaskCompleted, CampaignFormationShipCount, TutorialFinish, CombatItemSet, CombatItemSetMax,
     CrewSet, CrewSlot, CrewLevel)
ENUM(ECheckType, None, BuildingCreated)
ENUM(EPreLoadType, None, CampaignLevelFormation)

// --- Steps on the UI

struct FingerStep {
    int FingerDirRotation = 135;  // in degrees, clockwise; 0 points down
    ::FingerMaskType FingerMaskType = ::FingerMaskType::RECTANGLE;
    std::string Url;
    std::vector<GuideUIPath> ChildPath;
    bool IsForce = true;  // blocks all other touches
    bool IsShowAperture = true;
    FIELDS(FingerDirRotation, FingerMaskType, Url, ChildPath, IsForce, IsShowAperture)
};

struct UIObjectPathConfig {
    std::string Url;
    std::vector<GuideUIPath> ChildPath;
    FIELDS(Url, ChildPath)
};

struct TutorialAdvancedDialogStep {
    bool ShowFinger = false;
    FingerStep FingerConfig;
    bool ShowTransition = false;
    UIObjectPathConfig TransitionPath;  // path to the highlighted object
    std::string DialogConfigPath;
    FIELDS(ShowFinger, FingerConfig, ShowTransition, TransitionPath, DialogConfigPath)
};

struct TutorialOpenPageStep {
    std::string Url;
    FIELDS(Url)
};

// --- Steps in scenes and battles

struct CameraFocusBuildingStep {
    int CfgId = 0;
    FIELDS(CfgId)
};

struct PveBattleTutorialStepConfig {
    std::string ConfigPath;
    FIELDS(ConfigPath)
};

struct TutorialPrefabConfig {
    std::string PrefabPath;
    bool AutoRelease = true;
    float ReleaseDalay = 1;
    FIELDS(PrefabPath, AutoRelease, ReleaseDalay)
};

struct BuildingCameraMaskStepConfig {
    bool IsShow = true;
    FIELDS(IsShow)
};

struct BuildingPosData {
    Vector3 Pos{0};
    bool CameraMoveToPos = false;
    FIELDS(Pos, CameraMoveToPos)
};

struct TutorialConfigDataStep {
    ConfigDataType DataType = ConfigDataType::None;
    ::BuildingPosData BuildingPosData;
    FIELDS(DataType, BuildingPosData)
};

struct TutorialEnterMiniGame {
    int GameInfoId = 0;
    FIELDS(GameInfoId)
};

// --- Steps that control the tutorial

struct TutorialChapterTaskSkipConfig {
    int TaskCfgId = 0;
    FIELDS(TaskCfgId)
};

struct TutorialCampaignFormationShipCountSkipConfig {
    int CampaignLevelId = 0, ShipCount = 0;
    FIELDS(CampaignLevelId, ShipCount)
};

struct TutorialStepSkipConfig {
    ESkipType SkipType = ESkipType::None;
    TutorialChapterTaskSkipConfig ChapterTaskSkipConfig;
    TutorialCampaignFormationShipCountSkipConfig CampaignFormationShipCountSkipConfig;
    int TutorialId = 0, CombatItemId = 0, CrewCfgId = 0, CrewSlotType = 0, CrewLevel = 0;
    FIELDS(SkipType, ChapterTaskSkipConfig, CampaignFormationShipCountSkipConfig, TutorialId, CombatItemId, CrewCfgId,
           CrewSlotType, CrewLevel)
};

struct TutorialStepSkipConfigs {
    // std::nullopt if the file has no list. Then the conditions are never met.
    struct Conditions : std::optional<std::vector<TutorialStepSkipConfig>> {
        void ReadText(const auto& value, const auto& reader) { reader.Read(value, emplace()); }
    };

    bool IsAnd = false;
    Conditions Configs;
    FIELDS(IsAnd, Configs)
};

struct TutorialGoToStepConfig {
    TutorialStepSkipConfigs SkipConfigs;
    int GotoStepIndex = 0;
    FIELDS(SkipConfigs, GotoStepIndex)
};

struct BuildingCreatedCheckConfig {
    int CfgId = 0;
    FIELDS(CfgId)
};

struct TutorialCheckAndAutoFinishConfig {
    ECheckType CheckType = ECheckType::None;
    BuildingCreatedCheckConfig BuildingCreatedConfig;
    FIELDS(CheckType, BuildingCreatedConfig)
};

struct TutorialPreLoadDataConfig {
    EPreLoadType PreLoadType = EPreLoadType::None;
    int CampaignLevelId = 0;
    FIELDS(PreLoadType, CampaignLevelId)
};

// --- The whole tutorial

struct TutorialStepConfig {
    EStepType StepType = EStepType::Finger;
    std::string Name;
    ::FingerStep FingerStep;
    std::string DialogConfigPath;  // relative to Prefab/Dialog/
    CameraFocusBuildingStep FocusBuildingStep;
    Vector3 CameraFocusPosition{0};
    std::string TutorialBattleConfigPath;
    PveBattleTutorialStepConfig PveBattleConfig;
    TutorialPrefabConfig PrefabConfig;
    BuildingCameraMaskStepConfig BuildingCameraMaskConfig;
    bool ShowUI = false;
    TutorialConfigDataStep ConfigDataStep;
    int SyncTutorialId = 0;  // tutorial to report as finished instead of the current one
    TutorialGoToStepConfig GoToStepConfig;
    TutorialCheckAndAutoFinishConfig CheckAndAutoFinishConfig;
    TutorialPreLoadDataConfig PreLoadDataConfig;
    TutorialAdvancedDialogStep AdvancedDialogStep;
    TutorialOpenPageStep OpenPageStep;
    TutorialEnterMiniGame EnterMiniGame;
    int TutorialId = 0;                 // the tutorial that a TriggerTutorial step starts
    float WaitBeforeStepCompleted = 0;  // in seconds
    bool IsPauseNextStep = false;       // whether to pause after this step until ContinuePlayStep is called
    bool PauseTouchable = true;         // despite its name, true *locks* input during the pause
    FIELDS(StepType, Name, FingerStep, DialogConfigPath, FocusBuildingStep, CameraFocusPosition,
           TutorialBattleConfigPath, PveBattleConfig, PrefabConfig, BuildingCameraMaskConfig, ShowUI, ConfigDataStep,
           SyncTutorialId, GoToStepConfig, CheckAndAutoFinishConfig, PreLoadDataConfig, AdvancedDialogStep,
           OpenPageStep, EnterMiniGame, TutorialId, WaitBeforeStepCompleted, IsPauseNextStep, PauseTouchable)
};

struct TutorialGuideConfigAsset : DataAsset {
    bool IsForce = true;
    bool IsSyncMsg = true;  // whether the tutorial only starts with the server's permission
    std::vector<TutorialStepConfig> StepConfigs;
    FIELDS(IsForce, IsSyncMsg, StepConfigs)
};
