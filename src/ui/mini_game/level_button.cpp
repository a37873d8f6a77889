/*
 * Draws a level button from its config row and state, and remembers the state for the map and the
 * details panel to read.
 */
#include "ui/mini_game/level_button.h"

#include "config/mini_game_info_raw.h"
#include "framework/assets/asset_paths.h"

std::string IconOfMiniGameLevel(const mini_game_info_raw& level) {
    return GlobalDefine::UI_MINIGAME_LEVEL_ICON_PATH + std::to_string(level.icon);
}

namespace lobby {

// RawData has to be set first, because the icon comes from it.
void UI_Button_MiniGameLevel::UpdateLevelButton(BUTTON_STATE buttonState, bool isTask) {
    mState = buttonState;
    m_Icon->SetUrl(RawData ? IconOfMiniGameLevel(*RawData) : "");
    m_c1->SetSelectedIndex(static_cast<int>(mState));
    const bool isOpen = mState == BUTTON_STATE::UNLOCKED || mState == BUTTON_STATE::WAITING_REWARD;
    m_c2->SetSelectedIndex(isTask && isOpen);
}

void UI_Button_MiniGameLevel::UpdateTaskProgress(int64_t cur, int64_t total, BUTTON_STATE state) {
    // Surplus progress is capped: 7 of 5 is shown as 5/5.
    const bool isDone = state == BUTTON_STATE::WAITING_REWARD || cur > total;
    m_ProgressNum->SetText(fmt::format("{}/{}", isDone ? total : cur, total));
}

void UI_Button_MiniGameLevel::Recycle() {
    RawData = nullptr;
    mState = BUTTON_STATE::LOCKED;
}

}  // namespace lobby
