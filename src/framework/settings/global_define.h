// Constants shared by several features. Values that designers change are in the tables, see config/system_config.h.
#pragma once

#include "engine/math.h"

namespace GlobalDefine {

inline constexpr const char* SERVER_CODE_NAME = "varnel";
inline constexpr const char* PAY_CHANNEL = "google";

// --- Battles
inline constexpr float DEF_COFF = 500;  // armour coefficient
inline constexpr int PVP_CONTINUE_BATTLE_NUM = 2;

// --- The grid on hit point bars
inline constexpr float HP_PER_GRID_ON_HP_BAR = 400;
inline constexpr int MIN_GRID_COUNT_ON_HP_BAR = 4;
inline constexpr int MAX_GRID_COUNT_ON_HP_BAR = 15;
inline constexpr int SPLITTER_COUNT_PER_BIG_GRID_ON_HP_BAR = 5;

// Times in seconds for buttons that repeat while pressed
inline constexpr float TRIGGER_LONG_PRESS_TIME = 1;
inline constexpr float LONG_PRESS_INTERVAL_TIME = 0.1f;

// --- The port and its windows
inline constexpr Vector2 OUT_SCREEN_VIEW_POS{10000, 0};  // for objects that must be out of sight
inline constexpr Vector2 MAP_START_POS{0, 0};
inline constexpr int PUT_BUILDING_SEARCH_RANGE = 16;
inline constexpr float BUILDING_FUNCTION_BUTTONS_BAR_UI_OFFSET = 10;
inline constexpr float BUILDING_TITLE_UI_OFFSET = 10;
inline constexpr float BUILDING_HIT_POP_UI_OFFSET = 12;
inline constexpr float SHIP_CAMERA_RESET_TWEEN_TIME = 0.5f;  // seconds
inline constexpr int MIN_K_FOR_TOP_BAR_RES = 1'000'000;      // the top bar abbreviates amounts from this value on

inline constexpr int MAZE_GRID_ID_STEP = 100'000;

}  // namespace GlobalDefine
