// Folders of the kinds of assets, and paths of assets with a fixed name.
#pragma once

#include <string>
#include <string_view>

// Returns "Ships/Boat" for "Ships/Boat.prefab", because loaders add the extension.
inline std::string GetPathWithoutExt(std::string_view path) {
    // The last dot decides, so just one extension is removed: "Boat.v2.prefab" becomes "Boat.v2".
    const size_t dot = path.rfind('.');
    const size_t slash = path.rfind('/');
    // A dot counts only behind the last slash, because a folder may contain one too. In
    // "v1.2/Boat" the dot is at 2 and the slash at 4, so the path stays whole. Without a slash, a
    // dot anywhere counts.
    const bool hasExtension = dot != path.npos && (slash == path.npos || dot > slash);
    // The result owns its characters, so it may outlive the text behind path. A path that is
    // nothing but an extension, such as ".prefab", becomes empty, because the dot is at 0.
    return std::string(hasExtension ? path.substr(0, dot) : path);
}

namespace GlobalDefine {

// A value that ends with a slash is a folder, and a file name can be appended as it stands. These
// are plain pointers, so two of them can't be joined with +: make a std::string of the first one.
inline constexpr const char* INNER_RESOURCES_PATH = "Assets/InnerResources/";
inline constexpr const char* DEMO_PATH = "Assets/Demo/";
// The dot is part of the value, so append it to a name without one: "Boat" gives "Boat.asset".
inline constexpr const char* SCRIPTABLE_OBJ_EXT = ".asset";
// GetPathWithoutExt takes this off again. Append it only to a path that has no extension yet, or
// the result ends with ".prefab.prefab".
inline constexpr const char* PREFAB_PATH_EXTENSION = ".prefab";
// BundledScene::OnStart writes the same extension as a literal of its own, so a change here has to
// be made there too.
inline constexpr const char* SCENE_EXT = ".scene";
// A complete path with its extension: nothing is to be appended, unlike the folders around it.
inline constexpr const char* MAP_GRID_DATA = "Assets/InnerResources/MapGridData/MapData.asset";
inline constexpr const char* MINI_GAME_BASE_PATH = "Assets/InnerResources/MiniGame/";
// Lies in MINI_GAME_BASE_PATH but repeats it in full, as the other nested folders here do. When a
// folder moves, each constant that begins with its path has to change.
inline constexpr const char* MINI_GAME_CONFIG_PATH = "Assets/InnerResources/MiniGame/Config/";

// --- Pictures
inline constexpr const char* UI_PATH = "Assets/InnerResources/Textures/";
// This and the picture folders below lie in UI_PATH, so UI_PATH with "ButtonIcon/" appended gives
// the same folder.
inline constexpr const char* UI_BUTTON_ICON_PATH = "Assets/InnerResources/Textures/ButtonIcon/";
inline constexpr const char* UI_ITEM_ICON_PATH = "Assets/InnerResources/Textures/ItemIcon/";
inline constexpr const char* UI_BATTLEPASS_ICON_PATH = "Assets/InnerResources/Textures/BattlePassEntrance/";
inline constexpr const char* UI_BUILDING_ACC_PATH = "Assets/InnerResources/Textures/BuildingTips/";
inline constexpr const char* UI_SHIP_BLUEPRINT_PATH = "Assets/InnerResources/Textures/ShipBlueprint/";
inline constexpr const char* UI_SHIP_ATTRIBUTE_PATH = "Assets/InnerResources/Textures/ShipAttrIcon/";
inline constexpr const char* UI_SHIP_NATION_PATH = "Assets/InnerResources/Textures/ShipNationIcon/";
// The same folder as UI_SHIP_NATION_PATH. A picture that is replaced there changes for the users
// of both constants, and new names must not clash.
inline constexpr const char* UI_NATION_WAR_PATH = "Assets/InnerResources/Textures/ShipNationIcon/";
inline constexpr const char* UI_SHIP_SKILL_ICON_PATH = "Assets/InnerResources/Textures/ShipSkillIcon/";
inline constexpr const char* UI_SHIP_BLESSING_ICON_PATH = "Assets/InnerResources/Textures/ShipBlessingIcon/";
// A folder inside UI_SHIP_BLESSING_ICON_PATH. Going through that one with its subfolders also
// finds the pictures of the groups.
inline constexpr const char* UI_SHIP_BLESSING_GROUP_ICON_PATH =
    "Assets/InnerResources/Textures/ShipBlessingIcon/Groups/";
inline constexpr const char* UI_SHIP_SPECIAL_ATTRIBUTE_ICON_PATH =
    "Assets/InnerResources/Textures/ShipSpecialAttrIcon/";
inline constexpr const char* UI_MODE_ICON_PATH = "Assets/InnerResources/Textures/ModeIcon/";
inline constexpr const char* UI_CAMPAIGN_ICON_PATH = "Assets/InnerResources/Textures/CampaignIcon/";
inline constexpr const char* UI_SHIP_COLOR_PATH = "Assets/InnerResources/Textures/ShipColorIcon/";
inline constexpr const char* UI_SCENE_LOADING_PATH = "Assets/InnerResources/Textures/SceneLoading/";
inline constexpr const char* UI_PRODUCT_ICON_PATH = "Assets/InnerResources/Textures/ProductIcon/";
// A folder beside ItemIcon, not inside it, so UI_ITEM_ICON_PATH can't be extended to reach it.
inline constexpr const char* UI_ITEM_FRAME_ICON_PATH = "Assets/InnerResources/Textures/ItemIconFrame/";
inline constexpr const char* UI_SHIP_RANK_ICON_PATH = "Assets/InnerResources/Textures/ShipRankIcon/";
inline constexpr const char* UI_PLAYER_ICON_PATH = "Assets/InnerResources/Textures/PlayerIcon/";
inline constexpr const char* UI_RAID_RANK_ICON_PATH = "Assets/InnerResources/Textures/RaidRankIcon/";
// Lies with the other pictures and not in MINI_GAME_BASE_PATH, so moving the mini game's folder
// leaves it alone.
inline constexpr const char* UI_MINIGAME_LEVEL_ICON_PATH = "Assets/InnerResources/Textures/MiniGameIcon/";
inline constexpr const char* UI_RAID_RANK_POOL_ICON_PATH = "Assets/InnerResources/Textures/RaidRankPoolIcon/";
// The pictures of flags. SHIP_FLAG_PREFAB_PATH is a different folder, among the prefabs of ships,
// and the two can't stand in for each other.
inline constexpr const char* SHIP_FLAG_PATH = "Assets/InnerResources/Textures/ShipFlag/";
inline constexpr const char* UI_LARGE_ICON_PATH = "Assets/InnerResources/Textures/UILargeIcon/";
inline constexpr const char* UI_DAILY_TASK_REWARD_PATH = "Assets/InnerResources/Textures/DailyTaskRewardIcon/";
inline constexpr const char* UI_FLEET_ICON_PATH = "Assets/InnerResources/Textures/FleetIcon/";
inline constexpr const char* UI_MAIL_ICON_PATH = "Assets/InnerResources/Textures/MailIcon/";
inline constexpr const char* UI_SPECIAL_ACTION_ICON_PATH = "Assets/InnerResources/Textures/SpecialActionIcon/";
// The start of a file name and not a folder: appending "rain" gives "WeatherIcon/weather_rain" at
// the end of the path. A slash in between would break it.
inline constexpr const char* UI_WEATHER_ICON_PREFXI = "Assets/InnerResources/Textures/WeatherIcon/weather_";
// Shares its folder with the weather icons. Only the start of the name keeps the two kinds apart,
// so a listing of the folder returns both.
inline constexpr const char* UI_DAYTIME_ICON_PREFXI = "Assets/InnerResources/Textures/WeatherIcon/time_";
inline constexpr const char* UI_CREW_SLOT_ICON_PATH = "Assets/InnerResources/Textures/CrewSlotIcon/";
inline constexpr const char* UI_CREW_SET_ICON_PATH = "Assets/InnerResources/Textures/CrewSetIcon/";
inline constexpr const char* UI_CREW_JOB_ICON_PATH = "Assets/InnerResources/Textures/CrewJobIcon/";
// The folder's name is shorter than the constant's, so search for the value when looking for its
// users among the assets.
inline constexpr const char* UI_CHECKIN_REWARD_TAB_ICON_PATH = "Assets/InnerResources/Textures/CheckRewardTabIcon/";
// A folder, although the constant's name sounds like a single picture: the slash at the end tells.
// A file name still has to be appended.
inline constexpr const char* UI_FLEET_BOSS_BIG_ICON = "Assets/InnerResources/Textures/FleetBossIcon/";
inline constexpr const char* UI_FLEET_BOSS_REWARD_ICON_PATH = "Assets/InnerResources/Textures/FleetBossRewardIcon/";
inline constexpr const char* UI_BUILDING_SUB_TAB_ICON = "Assets/InnerResources/Textures/BuildingSubTabIcon/";
inline constexpr const char* UI_CHARACTER_ROOT_PATH = "Assets/InnerResources/Textures/Character/";
// One asset inside UI_CHARACTER_ROOT_PATH, with its extension. It lies beside the pictures, so not
// everything in that folder is a picture.
inline constexpr const char* UI_CHARACTER_CONFIG_PATH =
    "Assets/InnerResources/Textures/Character/CharacterConfigList.asset";
inline constexpr const char* UI_TASK_CHAPTER_AVATAR_PATH = "Assets/InnerResources/Textures/TaskChapterAvatar/";
inline constexpr const char* UI_SHIP_AURA_PATH = "Assets/InnerResources/Textures/ShipAuraIcon/";
inline constexpr const char* UI_MAZE_MODULE_ICON_PATH = "Assets/InnerResources/Textures/MazeModuleIcon/";
// A folder of its own beside MazeModuleIcon. The same file name may therefore exist in both
// without a clash.
inline constexpr const char* UI_MAZE_MODULE_RARITY_ICON_PATH = "Assets/InnerResources/Textures/MazeModuleRarityIcon/";
inline constexpr const char* UI_MAZE_EVENT_ICON_PATH = "Assets/InnerResources/Textures/MazeEventIcon/";
inline constexpr const char* UI_SCENE_ICON_PATH = "Assets/InnerResources/Textures/SceneIcon/";
inline constexpr const char* UI_MAZE_EVENT_POSTER_PATH = "Assets/InnerResources/Textures/MazeEventPoster/";
inline constexpr const char* UI_TIPS_ICON_PATH = "Assets/InnerResources/Textures/TipsIcon/";
// The folder is called ChannelIcon, without the "Chat" of the constant.
inline constexpr const char* UI_CHAT_CHANNEL_ICON_PATH = "Assets/InnerResources/Textures/ChannelIcon/";
inline constexpr const char* UI_TASK_BOUNTY_ICON_PATH = "Assets/InnerResources/Textures/TaskBountyIcon/";
inline constexpr const char* UI_SYSTEM_UNLOCK_TIPS_ICON_PATH = "Assets/InnerResources/Textures/SystemUnlockTipsIcon/";
inline constexpr const char* UI_LEVEL_DROP_ICON_PATH = "Assets/InnerResources/Textures/LevelDropIcon/";
inline constexpr const char* UI_RECHARGE_ICON_PATH = "Assets/InnerResources/Textures/RechargeIcon/";
// Not the same as UI_LARGE_ICON_PATH, which names the folder UILargeIcon.
inline constexpr const char* UI_SHIP_L_ICON_PATH = "Assets/InnerResources/Textures/ShipIconL/";
// From here to UI_CHARM_SLOT_ICON, several folders have constants without _PATH. They are used
// like the others: append the file name.
inline constexpr const char* UI_TASK_PROGRESS_TYPE_ICON = "Assets/InnerResources/Textures/TaskProgressTypeIcon/";
inline constexpr const char* UI_TASK_CHALLENGE_TYPE_ICON = "Assets/InnerResources/Textures/TaskChallengeTypeIcon/";
inline constexpr const char* UI_TASK_CHALLENGE_ICON = "Assets/InnerResources/Textures/TaskChallengeIcon/";
inline constexpr const char* UI_TEMP_BAG_ICON_PATH = "Assets/InnerResources/Textures/TempBagIcon/";
inline constexpr const char* UI_GET_ITEM_WAY_ICON = "Assets/InnerResources/Textures/GetItemWayIcon/";
inline constexpr const char* UI_SHOP_TAB_ICON = "Assets/InnerResources/Textures/ShopTabIcon/";
inline constexpr const char* UI_SHIP_REVIEW_ICON = "Assets/InnerResources/Textures/ShipReview/";
inline constexpr const char* UI_SHIP_MASTERY_ICON = "Assets/InnerResources/Textures/ShipMastery/";
inline constexpr const char* UI_CHARM_SLOT_ICON = "Assets/InnerResources/Textures/CharmSlotIcon/";
// The pictures for customization lie in three folders side by side, for skins, flags and slots,
// with no common parent below UI_PATH.
inline constexpr const char* SHIP_CUSTOMIZATION_SKIN_ICON_PATH =
    "Assets/InnerResources/Textures/CustomizationSkinIcon/";
inline constexpr const char* SHIP_CUSTOMIZATION_FLAG_ICON_PATH =
    "Assets/InnerResources/Textures/CustomizationFlagIcon/";
inline constexpr const char* SHIP_CUSTOMIZATION_SLOT_ICON_PATH =
    "Assets/InnerResources/Textures/CustomizationSLotIcon/";
// The icons for the type of attack and the type of damage have separate folders, and neither lies
// in UI_SHIP_SKILL_ICON_PATH.
inline constexpr const char* SHIP_SKILL_ATTACK_TYPE_ICON_PATH = "Assets/InnerResources/Textures/ShipSkillAttackIcon/";
inline constexpr const char* SHIP_SKILL_DAMAGE_TYPE_ICON_PATH = "Assets/InnerResources/Textures/ShipSkillDamageIcon/";

// --- Prefabs, and other assets in their folders
inline constexpr const char* BATTLE_TUTORIAL_CONFIG =
    "Assets/InnerResources/Prefab/Battle/Tutorial/TutorialBattleConfig.asset";
// The parent of the folders in this section, down to the materials of ship fragments. Because each
// one spells it out, changing this constant alone moves none of them.
inline constexpr const char* PREFAB_BASE_PATH = "Assets/InnerResources/Prefab/";
inline constexpr const char* EFFECT_PREFAB_BASE_PATH = "Assets/InnerResources/Prefab/Effect/";
// Lies inside EFFECT_PREFAB_BASE_PATH, where effects of buildings and ships have their folders
// too. Effects of battles are elsewhere, in BATTLE_EFFECTS_PREFAB_PATH.
inline constexpr const char* UI_EFFECT_PATH = "Assets/InnerResources/Prefab/Effect/UIEffects/";
inline constexpr const char* BUILDING_BASE_PATH = "Assets/InnerResources/Prefab/Buildings/";
// A single asset without its extension, in the form that GetPathWithoutExt returns. There is no
// slash at the end, so a file name can't be appended. The next two constants have the same form.
inline constexpr const char* BUILDING_ROOT_PATH = "Assets/InnerResources/Prefab/Buildings/BuildingRoot";
inline constexpr const char* BUILDING_CHECK_GRID_PATH = "Assets/InnerResources/Prefab/Buildings/BuildingCheckPlane";
inline constexpr const char* BUILDING_ARROW_PATH = "Assets/InnerResources/Prefab/Buildings/BuildingMovementArrow";
// Effects of buildings lie in the folder of effects and not in BUILDING_BASE_PATH.
inline constexpr const char* BUILDING_COMPLETED_EFFECT_PATH = "Assets/InnerResources/Prefab/Effect/BuildingCompleted/";
inline constexpr const char* BUILDING_LANDING_EFFECT_PATH = "Assets/InnerResources/Prefab/Effect/BuildingLanding/";
inline constexpr const char* GACHA_EFFECT_PATH = "Assets/InnerResources/Prefab/Effect/Gacha/";
// The folder and the asset in it have different names: only the asset's name has an underscore.
inline constexpr const char* BUILDING_UPGRADE_ARROW_EFFECT_PATH =
    "Assets/InnerResources/Prefab/Effect/BuildingUpgradeArrow/BuildingUpgrade_Arrow";
inline constexpr const char* SHIP_BUILDING_PATH = "Assets/InnerResources/Prefab/ShipBuilding/";
// The manager is a single asset in the folder Audio. The sounds themselves are in another folder,
// AUDIO_PREFAB_PATH.
inline constexpr const char* AUDIO_MANAGER_PATH = "Assets/InnerResources/Prefab/Audio/AudioManager";
inline constexpr const char* BATTLE_PREFAB_BASE_PATH = "Assets/InnerResources/Prefab/Battle/";
inline constexpr const char* BATTLE_3D_HUD_PREFAB_PATH = "Assets/InnerResources/Prefab/Battle/HUD/";
inline constexpr const char* BATTLE_EFFECTS_PREFAB_PATH = "Assets/InnerResources/Prefab/Battle/Effects/";
// The constant names a folder of configurations, though it lies in the tree of prefabs. Don't take
// PREFAB_PATH_EXTENSION for granted for what is in it.
inline constexpr const char* BATTLE_STRATEGY_CONFIG_PATH = "Assets/InnerResources/Prefab/Battle/Strategy/";
inline constexpr const char* BATTLE_SKILL_EFFECTS_PREFAB_PATH =
    "Assets/InnerResources/Prefab/Battle/Effects/SkillEffect/";
inline constexpr const char* ATTACK_EFFECT_CONFIG_PATH = "Assets/InnerResources/Prefab/Battle/Effects/AttackEffect/";
// Two levels below BATTLE_EFFECTS_PREFAB_PATH, inside ATTACK_EFFECT_CONFIG_PATH. Renaming either
// of those folders breaks this path as well.
inline constexpr const char* PROJECTILE_CONFIG_PATH =
    "Assets/InnerResources/Prefab/Battle/Effects/AttackEffect/ProjectileFlyConfig/";
inline constexpr const char* BULLET_PREFAB_PATH = "Assets/InnerResources/Prefab/Battle/Effects/Bullet/";
inline constexpr const char* HIT_EFFECT_PREFAB_PATH = "Assets/InnerResources/Prefab/Battle/Effects/HitEeffect/";
inline constexpr const char* MUZZLE_EFFECT_PREFAB_PATH = "Assets/InnerResources/Prefab/Battle/Effects/MuzzleEffect/";
inline constexpr const char* BATTLE_CLOSEUP_PREFAB_PATH = "Assets/InnerResources/Prefab/Battle/SkillCloseup/";
// Lies inside BATTLE_CLOSEUP_PREFAB_PATH, so "Env/Sea" appended to that one leads to the same
// place as "Sea" appended to this one.
inline constexpr const char* BATTLE_CLOSEUP_ENV_PREFAB_PATH = "Assets/InnerResources/Prefab/Battle/SkillCloseup/Env/";
// A complete path, as the extension shows, while the constants around it are folders.
inline constexpr const char* BATTLE_COMMON_CONFIG = "Assets/InnerResources/Prefab/Battle/BattleCommonConfig.asset";
// The value ends with a slash, so despite the name it works as a folder: a whole file name
// follows, not the rest of one.
inline constexpr const char* SHIP_GROUP_POSITIONS_PATH_PREFIX = "Assets/InnerResources/Prefab/Battle/Formation/";
inline constexpr const char* ROUND_POINTS_PATH = "Assets/InnerResources/Prefab/Battle/RoundPoints/";
inline constexpr const char* AUDIO_PREFAB_PATH = "Assets/InnerResources/Prefab/AudioGroup/";
inline constexpr const char* AUDIO_SFX_PREFAB_PATH = "Assets/InnerResources/Prefab/AudioGroup/Audio/SFX/";
// Music is divided by where it plays. A track in Battle can't be found through the constants for
// Lobby, Login, Siege or MiniGame, even if its name is the same.
inline constexpr const char* AUDIO_BATTLE_BGM_PREFAB_PATH = "Assets/InnerResources/Prefab/AudioGroup/Audio/BGM/Battle/";
inline constexpr const char* AUDIO_LOBBY_BGM_PREFAB_PATH = "Assets/InnerResources/Prefab/AudioGroup/Audio/BGM/Lobby/";
inline constexpr const char* AUDIO_LOGIN_BGM_PREFAB_PATH = "Assets/InnerResources/Prefab/AudioGroup/Audio/BGM/Login/";
inline constexpr const char* AUDIO_SIEGE_BGM_PREFAB_PATH = "Assets/InnerResources/Prefab/AudioGroup/Audio/BGM/Siege/";
inline constexpr const char* AUDIO_MINIGAME_BGM_PREFAB_PATH =
    "Assets/InnerResources/Prefab/AudioGroup/Audio/BGM/MiniGame/";
inline constexpr const char* AUDIO_LOC_PREFAB_PATH = "Assets/InnerResources/Prefab/AudioGroup/Audio/Localization/";
// Differs from SHIP_TIMELINE_PATH in its place and also in its capital L, which matters where file
// names are case-sensitive.
inline constexpr const char* CUTSCENE_PREFAB_PATH = "Assets/InnerResources/Prefab/TimeLine/";
inline constexpr const char* ENVIRONMENT_PATH = "Assets/InnerResources/Prefab/Environment/";
inline constexpr const char* WEATHER_EFFECT_PATH = "Assets/InnerResources/Prefab/Environment/Weather/";
// One asset in WEATHER_EFFECT_PATH, without its extension. If the asset is renamed, this has to
// follow.
inline constexpr const char* WEATHER_EFFECT_CLOUD_PATH =
    "Assets/InnerResources/Prefab/Environment/Weather/Effect_Weather_Cloud";
inline constexpr const char* GUIDE_PREFAB_PATH = "Assets/InnerResources/Prefab/Guide/";
inline constexpr const char* TASK_GUIDE_PREFAB_PATH = "Assets/InnerResources/Prefab/Guide/Task/";
inline constexpr const char* JUMP_GUIDE_PREFAB_PATH = "Assets/InnerResources/Prefab/Guide/Jump/";
inline constexpr const char* TUTORIAL_ASSET_CONFIG_PATH = "Assets/InnerResources/Prefab/Guide/Tutorial/";
inline constexpr const char* COMMON_UI_BACKGROUND_PREFAB_PATH = "Assets/InnerResources/Prefab/UI/PublicUiBackground";
inline constexpr const char* UI_FLEET_BOSS_PREFAB_PATH = "Assets/InnerResources/Prefab/UI/FleetBoss/";
// One asset inside UI_FLEET_BOSS_PREFAB_PATH, without its extension. It occupies the name "Unknow"
// in that folder.
inline constexpr const char* UI_FLEET_BOSS_UNKNOW_PREFAB_PATH = "Assets/InnerResources/Prefab/UI/FleetBoss/Unknow";
inline constexpr const char* UI_CAMPAIGN_PREFAB_PATH = "Assets/InnerResources/Prefab/UI/Campaign/";
inline constexpr const char* MAZE_GRID_PREFAB_PATH = "Assets/InnerResources/Prefab/MazeGrid/";
// Lies with the effects and not in SHIP_PREFAB_BASE_PATH, so it stays behind if the ships' folder
// moves.
inline constexpr const char* SHIP_EFFECT_BASE_PATH = "Assets/InnerResources/Prefab/Effect/Ship/";
inline constexpr const char* DIALOG_CONFIG_ROOT_PATH = "Assets/InnerResources/Prefab/Dialog/";
// Dialogs in battles have a subfolder of DIALOG_CONFIG_ROOT_PATH, next to the one for the story.
inline constexpr const char* BATTLE_DIALOG_CONFIG_ROOT_PATH = "Assets/InnerResources/Prefab/Dialog/BattleDialogConfig/";
inline constexpr const char* DIALOG_STORY_PATH = "Assets/InnerResources/Prefab/Dialog/Story/";
inline constexpr const char* SHIP_PREFAB_BASE_PATH = "Assets/InnerResources/Prefab/Ships/";
inline constexpr const char* SHIP_BODY_PREFAB_PATH = "Assets/InnerResources/Prefab/Ships/Body/";
inline constexpr const char* SHIP_CUSTOMIZATION_PREFAB_PATH = "Assets/InnerResources/Prefab/Ships/Customization/";
inline constexpr const char* SHIP_FLAG_PREFAB_PATH = "Assets/InnerResources/Prefab/Ships/Flag/";
inline constexpr const char* SHIP_WEAPON_PREFAB_PATH = "Assets/InnerResources/Prefab/Ships/Weapon/";
inline constexpr const char* SHIP_MISC_PREFAB_PATH = "Assets/InnerResources/Prefab/Ships/Misc/";
// The start of a file name: appending "3" gives "CommonPaint_3" in the folder Paint. Neither a
// slash nor a second underscore belongs in between.
inline constexpr const char* SHIP_PAINT_CONFIG_PREFIX_PATH = "Assets/InnerResources/Prefab/Ships/Paint/CommonPaint_";
inline constexpr const char* SHIP_ANIM_PREFAB_PATH = "Assets/InnerResources/Prefab/Ships/Animation/";
inline constexpr const char* SHIP_TIMELINE_PATH = "Assets/InnerResources/Prefab/Ships/Timeline/";
inline constexpr const char* SHIP_LEVELUP_CURVE_ROOT_PATH = "Assets/InnerResources/Prefab/Ships/LevelUpCurve/";
inline constexpr const char* SHIP_FRAGMENT_MAT_PATH = "Assets/InnerResources/Prefab/Ships/FragmentMaterials/";

// --- Scenes
inline constexpr const char* SCENE_BASE_PATH = "Assets/InnerResources/Scenes/";
// This and the next two are folders inside SCENE_BASE_PATH. The constants after them are names
// only.
inline constexpr const char* BATTLE_SCENE_PATH = "Assets/InnerResources/Scenes/Battle/";
inline constexpr const char* SHIP_NATION_SCENE_PATH = "Assets/InnerResources/Scenes/Ship_BG/";
inline constexpr const char* BATTLE_MODE_SCENE_PATH = "Assets/InnerResources/Scenes/Mode_Map/";
// From here on the values are bare names, with neither folder nor extension. Code that needs a
// path has to add both.
inline constexpr const char* CAMPAIGN_SCENE_NAME = "Campaign";
inline constexpr const char* SPEICAL_ACTION_SCENE_NAME = "Special_Action";
// The scene's name has nothing in common with the constant's, so a search for one doesn't find the
// other.
inline constexpr const char* LIMIT_TIME_SPEICAL_ACTION_SCENE_NAME = "Activity";
inline constexpr const char* NEWER_EXPEDITION_SCENE_NAME = "NewerExpedition";
// The maze's scene is called "StormSea", unlike the maze folders above, whose names begin with
// "Maze".
inline constexpr const char* MAZE_SCENE_NAME = "StormSea";
inline constexpr const char* PVP_SCENE_NAME = "PVP";
inline constexpr const char* FLEETBOSS_SCENE_NAME = "FleetBoss";
// A bare name like its neighbours, although the constant lacks _NAME.
inline constexpr const char* MINIGAME_BATTLE_SCENE = "MiniGameBattle";
inline constexpr const char* DOOM_TOWER_SCENE_NAME = "DoomTower";

// --- Names of assets and animations in battles
inline constexpr const char* BATTLE_SHIP_MATERIAL_CONFIG = "ShipStateMaterials";
// A name and not a path. It has to match the animation's name exactly, and so do the three names
// below.
inline constexpr const char* ANIM_SHIPS_APPEAR = "appear";
inline constexpr const char* WEAPON_ATTACK_START_ANIM = "attack_start";
inline constexpr const char* WEAPON_ATTACK_END_ANIM = "attack_end";
inline constexpr const char* WEAPON_SKILL_END_ANIM = "skill_end";

}  // namespace GlobalDefine
