/*
 * Map button of one mini-game level, which holds the level's config row and its last drawn state.
 */
#pragma once

#include "ui/lobby/UI_Button_MiniGameLevel_Layout.h"

struct mini_game_info_raw;

namespace lobby {

class UI_Button_MiniGameLevel : public UI_Button_MiniGameLevel_Layout {
public:
    // UpdateLevelButton uses the values as page indices of m_c1, so their order must match the
    // layout.
    enum class BUTTON_STATE { UNLOCKED, LOCKED, PASSED, WAITING_REWARD };

    const mini_game_info_raw* RawData = nullptr;
    BUTTON_STATE State() const { return mState; }

    void UpdateLevelButton(BUTTON_STATE buttonState, bool isTask);
    void UpdateTaskProgress(int64_t cur, int64_t total, BUTTON_STATE state);
    void Recycle();

private:
    BUTTON_STATE mState = BUTTON_STATE::LOCKED;
};

}  // namespace lobby

std::string IconOfMiniGameLevel(const mini_game_info_raw& level);
