// The map of the mini-games: a chapter's levels along a path, and the rewards for finishing them.
#pragma once

#include <set>

#include "base/task.h"
#include "ui/framework/ui_navigation_window.h"
#include "ui/lobby/common_top_bar.h"

// Declarations are enough for this and the two config rows, since the header uses them only
// through pointers and references. A source file that reads their members has to include the full
// definitions.
class MiniGameService;
struct mini_game_chapter_reward_raw;
struct mini_game_info_raw;

namespace lobby {
class UI_Button_MiniGameLevel;
class UI_MiniGameMap_Main;
class UI_RewardProgress_Item;
}  // namespace lobby

// The pointers start at null and both part numbers at -1, so a method that relies on them must run
// after the code that sets them.
class UIMiniGameMapWindow : public NavigationWindowOf<lobby::UI_MiniGameMap_Main>, public ICommonTopBar {
public:
    static constexpr int MAX_LEVELS_ON_MAP = 30;
    static constexpr int CHAPTER_REWARDS_COUNT_EACH_ROW = 2;

    LobbyCommonTopBar TopBar() override;
    std::string BackPageUrl() const override;

private:
    using LevelButton = lobby::UI_Button_MiniGameLevel;

    void Init() override;
    void OnShow() override;
    void OnHide() override;

    // --- Levels
    void ReadPath();
    Vector2 PlaceOf(int level) const;
    void ShowChapter();
    void InitLevels(int part);
    void AddLevel(const mini_game_info_raw& level, int index, int current);
    void AddLine(const Vector2& from, const Vector2& to);
    void UpdateCurrentUnlockedLevelState();
    void OnClickLevelButton(LevelButton* button);
    void SelectLatestUnlockedLevel(bool animated);
    void MoveMap(float scrolled);

    // --- Starting and claiming
    void OnClickPanelGo();
    void PlayLevel(const mini_game_info_raw& level, bool isPractice);
    // Returns a Task, so the claim can still be in progress when the call comes back.
    Task<> OnClickClaimReward();
    void OnTakenLevelReward();

    // --- Milestones
    int PartOfRewards() const;
    void InitLevelRewards(int part);
    void RefreshLevelRewards();
    void UpdateChapterProgress();
    void ShowMilestone(lobby::UI_RewardProgress_Item& item, mini_game_chapter_reward_raw* row);
    Task<> OnClickMilestone(const mini_game_chapter_reward_raw* row);

    MiniGameService* mService = nullptr;
    int mCurrentPart = -1;
    Vector2 mStartPosition{0};
    std::vector<Vector2> mPositionOffsetList;
    std::vector<LevelButton*> mButtons;  // only the first mButtonCount are in use
    std::vector<ui::Object*> mLines;
    // Either count can be lower than the size of its vector. With 20 pointers in mButtons and a
    // count of 12, indices 0 to 11 belong to the map and 12 to 19 are spare, so a loop over the
    // levels must stop at the count and not at size().
    size_t mButtonCount = 0, mLineCount = 0;
    // Both can be null, so check them before use.
    LevelButton *mLastSelectLevelButton = nullptr, *mCurrentUnlockedLevel = nullptr;
    // Kept apart from mCurrentPart, so the rewards can belong to another part than the levels on
    // the map.
    int mRewardPart = -1;
    std::vector<mini_game_chapter_reward_raw*> mTempRewardList;  // the visible rewards
    bool mForceRefreshNextTime = false;
};
