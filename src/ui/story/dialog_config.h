// Assets for story dialogs, content/assets/Prefab/Dialog/, and their characters, content/assets/Textures/Character/.
#pragma once

#include <string>
#include <unordered_map>
#include <vector>

#include "base/names.h"
#include "engine/assets/asset.h"
#include "framework/assets/asset_paths.h"

ENUM(EActionType, NormalDialog, Narrator, CharacterMove, CharacterAnimation, ShowPlayerOptions, ExitBranch,
     ChangeBackground, ShowIllustration, HideIllustration)
ENUM(EMoveType, CharacterAppear, CharacterDisappear, CharacterMove)
ENUM(ECharacterPositionType, Left, Mid, Right)
ENUM(ECharacterFadeInDirection, InPlace, Left, Right)
ENUM(EBranchOpType, EnterBranch, ExitBranch)
ENUM(BackgroundAppearType, None, LeftIn, RightIn, TopIn, BottomIn, FadeIn, BlackFadeOutFadeIn)

struct DialogCharacterMove {
    int ActionCharacterId = 0;
    EMoveType MoveType = EMoveType::CharacterAppear;
    ECharacterPositionType AppearPosition = ECharacterPositionType::Left;
    ECharacterFadeInDirection FadeInDirection = ECharacterFadeInDirection::InPlace;
    float FadeTime = 0.2f;
    FIELDS(ActionCharacterId, MoveType, AppearPosition, FadeInDirection, FadeTime)
};

struct DialogOption {
    std::string LocId;
    bool SetBranch = false;
    EBranchOpType BranchOpType = EBranchOpType::EnterBranch;
    int EnterBranchId = 0;
    FIELDS(LocId, SetBranch, BranchOpType, EnterBranchId)
};

struct DialogBackgroundSetting {
    std::string BackgroundImage;  // path of a picture; empty keeps the current one
    BackgroundAppearType AppearType = BackgroundAppearType::None;
    FIELDS(BackgroundImage, AppearType)
};

struct DialogActionConfig {
    bool CheckBranch = false;  // if true, the action is only played in the branch BranchId
    int BranchId = 0;
    EActionType ActionType = EActionType::NormalDialog;
    int ActionCharacterId = 0;
    std::string DialogLocId;  // key of a text in the table l_dialog
    std::vector<DialogCharacterMove> DialogCharacterMoves;
    std::vector<DialogOption> DialogOptions;
    ::DialogBackgroundSetting DialogBackgroundSetting;
    std::string IllustrationUrl;
    FIELDS(CheckBranch, BranchId, ActionType, ActionCharacterId, DialogLocId, DialogCharacterMoves, DialogOptions,
           DialogBackgroundSetting, IllustrationUrl)
};

struct BranchInfo {
    int BranchId = 0;
    FIELDS(BranchId)
};

struct DialogConfigAsset : DataAsset {
    static constexpr float kTextSpeed = 20;  // characters per second

    std::string BackgroundImage;  // path of a picture; if empty, the current screen stays visible
    bool CanSkipDialog = true;
    bool ClickToEnd = true, ClickToNext = true;
    bool AutoStartNextAction = false;
    float AutoStartNextActionWaitTime = 2;
    bool FadeInFadeOut = false;
    bool OverrideTextSpeed = false;
    float CustomTextSpeed = kTextSpeed;
    std::vector<BranchInfo> Branches;
    std::vector<int> CharacterList;
    std::vector<DialogActionConfig> DialogActionList;
    FIELDS(BackgroundImage, CanSkipDialog, ClickToEnd, ClickToNext, AutoStartNextAction, AutoStartNextActionWaitTime,
           FadeInFadeOut, OverrideTextSpeed, CustomTextSpeed, Branches, CharacterList, DialogActionList)

    float TextSpeed() const { return OverrideTextSpeed ? CustomTextSpeed : kTextSpeed; }
};

struct CharacterConfig {
    static constexpr const char* CharacterAssetsRootPath = GlobalDefine::UI_CHARACTER_ROOT_PATH;

    int CharacterId = 0;
    std::string CharacterLocName;  // key of a text in the table l_dialog
    std::string CharacterConfigName;
    FIELDS(CharacterId, CharacterLocName, CharacterConfigName)

    std::string CharacterConfigAssetPath() const { return CharacterAssetsRootPath + CharacterConfigName; }
};

struct CharacterConfigListAsset : DataAsset {
    std::vector<CharacterConfig> CharacterConfigList;
    FIELDS(CharacterConfigList)

    void OnLoaded() override {
        for (const CharacterConfig& entry : CharacterConfigList) CharacterDictionary.emplace(entry.CharacterId, entry);
    }

    std::unordered_map<int, CharacterConfig> CharacterDictionary;
};

// A portrait is a jointed figure: a component whose pictures rotate around their pivots.
struct CharacterAssetsConfig : DataAsset {
    static constexpr float kScaleAsDrawn = 10;

    std::string SkeletonData;  // address of the character's UI component, such as "ui://Characters/Mara"
    float SkeletonScale = kScaleAsDrawn;
    std::string DefaultAnim = "Idle";  // name of the portrait's animation that plays in a loop
    FIELDS(SkeletonData, SkeletonScale, DefaultAnim)
};
