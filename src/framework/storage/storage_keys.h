// Keys of stored settings and records.
#pragma once

namespace GlobalDefine {

// --- Stored on the device
inline constexpr const char* KeyIsAutoPlay = "IS_AUTO_PLAY";
// The text is the stored key, so changing it would leave values that are already saved under the
// old key unread.
inline constexpr const char* KeyIsSpeedMultiply = "IS_SPEED_MULTIPLY";
inline constexpr const char* KeyIsPause = "IS_PAUSE";
inline constexpr const char* KeyPlayerId = "PLAYER_ID";
inline constexpr const char* KeyLoginToken = "LOGIN_TOKEN";
// Name and text agree here, but code must not rely on this, as several keys below differ from
// their names.
inline constexpr const char* SAVE_GAME_DEFAULT_USER_NAME = "SAVE_GAME_DEFAULT_USER_NAME";
inline constexpr const char* SAVE_GAME_PLAYER_LOCAL_DATA = "SAVE_GAME_PLAYER_LOCAL_DATA";
// Has no separator at its end, unlike the prefixes for the server, which end in an underscore.
inline constexpr const char* BACKSTAGE_PRE = "Backstage";
inline constexpr const char* LOGIN_EVERYDAY_POP = "LOGIN_EVERYDAY_POP";
inline constexpr const char* LOGIN_ONLY_ONCE_POP = "LOGIN_ONLY_ONCE_POP";
inline constexpr const char* ACTIVITY_EVENTS_RED_DOT = "ACTIVITY_EVENTS_RED_DOT";
inline constexpr const char* CREW_ENCHANT_RED_DOT = "CREW_ENCHANT_RED_DOT";
inline constexpr const char* OTHER_TIMESTAMP = "OTHER_TIMESTAMP";
inline constexpr const char* NOTI_UPDATE_FUNCTION_BUTTON_COUNT = "NOTI_UPDATE_FUNCTION_BUTTON_COUNT";
// The text lacks the SHIP_ of the name. Search for both when looking for uses of the stored value.
inline constexpr const char* SHIP_SERVICE_TIME_STAMP = "SERVICE_TIME_STAMP";
// The text says POWERS where the name says POWER_LIST.
inline constexpr const char* SHIP_POWER_LIST_STAMP = "SHIP_POWERS_STAMP";
inline constexpr const char* FLEET_CHECK_IN_STAMP = "FLEET_CHECK_IN_STAMP";
inline constexpr const char* BULLETIN_READ_TAG = "BULLETIN_READ_TAG";
// The text omits the SETTING of the name.
inline constexpr const char* MULTI_BATTLE_SETTING_STAMP = "MULTI_BATTLE_STAMP";
inline constexpr const char* PVP_ATTACK_RECORD = "PVP_ATTACK_RECORD";
// Keys are case-sensitive text, so this mixed spelling must be kept.
inline constexpr const char* EXPEDITION_LATEST_INDEX = "ExpeditionLatestIndex";

// --- Stored on the server, shared by all devices of the player
inline constexpr const char* SHIPS_ORDER_TYPE = "ShipsOrderType";
// Belongs to the server's group, although its SAVE_ resembles the SAVE_GAME keys of the device.
inline constexpr const char* SAVE_PLAYER_LOGIN_DAYS_DATA = "SAVE_PLAYER_LOGIN_DAYS_DATA";
// Needs two arguments: 3 and 7 give "Campaign_formation_3_7".
inline constexpr const char* CAMPAIGN_FORMATION_KEY_FORMAT = "Campaign_formation_{0}_{1}";
inline constexpr const char* EXPEDITION_FORMATION_KEY_FORMAT = "Expedition_formation_{0}_{1}";  // for the doom tower
// The longer beginning keeps these apart from the key above for equal arguments: 1 and 2 give
// "Novice_expedition_formation_1_2" here and "Expedition_formation_1_2" there.
inline constexpr const char* NOVICE_EXPEDITION_FORMATION_KEY_FORMAT = "Novice_expedition_formation_{0}_{1}";
inline constexpr const char* LAST_FORMATION_CONFIG = "last_formation_config";  // last formation in any mode
inline constexpr const char* PVE_BATTLE_CONFIG = "pve_battle_config";
inline constexpr const char* PVP_BATTLE_CONFIG = "pvp_battle_config";
// A complete key without a trailing underscore, so nothing needs to be appended.
inline constexpr const char* PVP_FORMATION_CONFIG = "pvp_formation_config";
// The final underscore separates the suffix that completes the key: "12" gives
// "nation_war_formation_config_12".
inline constexpr const char* NATION_WAR_FORMATION_CONFIG_PREFIX = "nation_war_formation_config_";
inline constexpr const char* SPECIAL_ACTION_FORMATION_CONFIG_PREFIX = "special_action_formation_config_";
// Differs from the formation prefix before the suffix starts, so one suffix can serve both without
// a clash.
inline constexpr const char* SPECIAL_ACTION_COMBAT_ITEM_CONFIG_PREFIX = "special_action_combat_item_config_";
inline constexpr const char* FLEET_BOSS_FORMATION_CONFIG_PREFIX = "fleet_boss_formation_config_";
// As above, the same suffix gives separate keys for formation and combat items.
inline constexpr const char* FLEET_BOSS_COMBAT_ITEM_CONFIG_PREFIX = "fleet_boss_combat_item_config_";
// The text has no "config", unlike the other prefixes: "5" gives "combat_item_5".
inline constexpr const char* COMBAT_ITEM_CONFIG_PREFIX = "combat_item_";
inline constexpr const char* FLEET_APPLY_START_TIME_CONFIG = "fleet_apply_start_time_config";
inline constexpr const char* READ_NEW_SHIP_CONFIG = "read_new_ship_config";
inline constexpr const char* GOT_NEW_SHIP_CONFIG = "got_new_ship_config";
inline constexpr const char* SHIP_LOCK_CONFIG = "ship_lock_config";
inline constexpr const char* SHIP_TAG_CONFIG = "ship_tag_config";
inline constexpr const char* TASK_CHAPTER_DIALOG_CONFIG = "task_chapter_dialog_config";
inline constexpr const char* CAMPAIGN_DIALOG_CONFIG = "campaign_dialog_config";
inline constexpr const char* SPECIAL_ACTION_DIALOG_CONFIG = "special_action_dialog_config";
inline constexpr const char* MAZE_FORMATION_KEY_CONFIG = "maze_formation_config";
// Separate from CAMPAIGN_DIALOG_CONFIG, and differs from the next key only in "begin" and "end".
inline constexpr const char* CAMPAIGN_BEGIN_STORY_DIALOG_CONFIG = "campaign_begin_story_dialog_config";
inline constexpr const char* CAMPAIGN_END_STORY_DIALOG_CONFIG = "campaign_end_story_dialog_config";
inline constexpr const char* SYSTEM_UNLOCK_TIPS_CONFIG = "system_unlock_tips_config";
inline constexpr const char* CAMPAIGN_RECORD_CONFIG = "campaign_record_config";
inline constexpr const char* TEAM_SETTING_CONFIG = "team_setting_config";
inline constexpr const char* COMMON_SYS_CONFIG = "common_sys_config";

}  // namespace GlobalDefine
