/*
 * Shows a chapter's levels as a path of buttons, the details of the selected one, and the
 * chapter's milestone rewards. OnShow listens to MiniGameService, then ShowChapter builds rewards
 * and buttons and SelectLatestUnlockedLevel scrolls to the current level. Later server updates
 * come back through the listeners, which redraw the current button and the panel. Buttons and
 * lines are pooled: the first mButtonCount and mLineCount entries are in use, the rest hidden.
 * Starting a game hides the map, and closing the game shows it again.
 */
#include "ui/mini_game/mini_game_map_window.h"

#include "base/entries.h"
#include "config/item_raw.h"
#include "config/mini_game_chapter_reward_raw.h"
#include "config/mini_game_info_raw.h"
#include "engine/tween.h"
#include "engine/ui/scroll_pane.h"
#include "scenes/additive_scene_manager.h"
#include "services/analytics/lobby_events.h"
#include "services/mini_game/mini_game_service.h"
#include "services/service_manager.h"
#include "services/tasks/task_service.h"
#include "ui/common/ask_server.h"
#include "ui/common/rewards/claim_items_window.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/lobby/UI_MiniGameLevelLine.h"
#include "ui/lobby/UI_MiniGameMap_Main.h"
#include "ui/lobby/lobby_window.h"
#include "ui/mini_game/level_button.h"
#include "ui/mini_game/level_info.h"
#include "ui/mini_game/mini_game_reward_window.h"
#include "ui/mini_game/mini_game_shooter_window.h"
#include "ui/modes/star_reward_step.h"
#include "ui/tasks/task_guide_controller.h"

namespace {

using LevelState = lobby::UI_Button_MiniGameLevel::BUTTON_STATE;

constexpr int kShooterLevel = 1;
constexpr float kSecondsOfMove = 0.5f, kLengthOfLastStep = 200;
constexpr int kLastNearLevel = 17;

// Returns -1 if the config has no row for the current campaign.
int PartOf(const protocol::MiniGameInfo& games) {
    const auto* level = mini_game_info_raw::GetData(static_cast<int>(games.campaign().campaign_id()));
    return level ? level->part : -1;
}

const protocol::MiniGameInfo::ChapterInfo* FindChapter(const protocol::MiniGameInfo& games, int part) {
    return FindEntry(games.chapters(), static_cast<uint32_t>(part), &protocol::MiniGameInfo::ChapterInfo::chapter);
}

int FinishedLevels(const protocol::MiniGameInfo& games, int part) {
    const auto* chapter = FindChapter(games, part);
    return chapter ? static_cast<int>(chapter->finished_level_num()) : 0;
}

}  // namespace

LobbyCommonTopBar UIMiniGameMapWindow::TopBar() {
    return LobbyCommonTopBar().SetLocId("LOC_MINIGAME_TITLE", Guard(this, &UIMiniGameMapWindow::Back));
}

std::string UIMiniGameMapWindow::BackPageUrl() const { return UIWindowManager::Instance().GetUrl<UILobbyWindow>(); }

void UIMiniGameMapWindow::Init() {
    UINavigationWindow::Init();
    mService = &Service<MiniGameService>();
    mMain->m_MiniGameLevel_Info->m_Button_GO->onClick.Add(this, &UIMiniGameMapWindow::OnClickPanelGo);
    mMain->m_MiniGameLevel_Info->m_Button_Claim->onClick.Add(this, &UIMiniGameMapWindow::OnClickClaimReward);
    // ReadPath appends to mPositionOffsetList, so it belongs in Init and must not run for each
    // showing.
    ReadPath();
}

void UIMiniGameMapWindow::OnShow() {
    AdditiveSceneManager::Instance().UnloadCurrentScene(true, true);
    UINavigationWindow::OnShow();
    Listen(mService->OnUpdateCurrentLevelInfoListener, &UIMiniGameMapWindow::UpdateCurrentUnlockedLevelState);
    Listen(mService->OnUpdateToNextLevelListener, [this] { SelectLatestUnlockedLevel(true); });
    Listen(mService->OnTakenLevelRewardListener, &UIMiniGameMapWindow::OnTakenLevelReward);
    // Part -1 gets past the same-chapter test in InitLevels, so ShowChapter lays the buttons out
    // again around the current level.
    if (std::exchange(mForceRefreshNextTime, false)) {
        mCurrentUnlockedLevel = nullptr;
        mCurrentPart = -1;
    }
    UpdateCurrentUnlockedLevelState();
    ShowChapter();
    SelectLatestUnlockedLevel(false);
}

void UIMiniGameMapWindow::OnHide() {
    if (mLastSelectLevelButton) mLastSelectLevelButton->m_selected->SetSelectedIndex(0);
    mLastSelectLevelButton = nullptr;
    UINavigationWindow::OnHide();
}

void UIMiniGameMapWindow::ShowChapter() {
    if (!mService->MiniGameInfo()) return;
    // The rewards may belong to an earlier chapter than the levels, if one there is still
    // unclaimed.
    InitLevelRewards(PartOfRewards());
    InitLevels(PartOf(*mService->MiniGameInfo()));
}

// --- Levels

// Reads the positions of the first levels from markers in the layout. Further levels repeat this path.
void UIMiniGameMapWindow::ReadPath() {
    const ui::Component& marks = *mMain->m_Levels->m_Positions;
    if (marks.ChildCount() == 0) return;
    // Stores the steps between markers instead of their places. Markers at (100, 300), (250, 200)
    // and (400, 260) give (150, -100) and (150, 60).
    Vector2 last = mStartPosition = marks.GetChildAt(0)->Position();
    for (int i = 1; i < marks.ChildCount(); ++i) {
        const Vector2 place = marks.GetChildAt(i)->Position();
        mPositionOffsetList.push_back(place - last);
        last = place;
    }
    // The closing step returns to the height of the first marker, so the pattern can repeat: (200,
    // 300 - 260) = (200, 40) puts the fourth level at (600, 300).
    mPositionOffsetList.push_back({kLengthOfLastStep, mStartPosition.y - last.y});
}

Vector2 UIMiniGameMapWindow::PlaceOf(int level) const {
    Vector2 place = mStartPosition;
    // Level 0 is the start itself. The emptiness test also keeps the modulo from dividing by zero.
    for (int i = 0; i < level && !mPositionOffsetList.empty(); ++i)
        place += mPositionOffsetList[i % mPositionOffsetList.size()];
    return place;
}

void UIMiniGameMapWindow::InitLevels(int part) {
    const auto& levels = mini_game_info_raw::GetMiniGameInfoRawByPart(part);
    if (part == mCurrentPart || levels.empty()) return;
    for (size_t i = 0; i < mButtonCount; ++i) mButtons[i]->Recycle();
    mButtonCount = mLineCount = 0;
    mCurrentPart = part;
    mCurrentUnlockedLevel = mLastSelectLevelButton = nullptr;

    const auto count = static_cast<int>(levels.size());
    const auto found = std::ranges::find(levels, static_cast<int>(mService->MiniGameInfo()->campaign().campaign_id()),
                                         &mini_game_info_raw::id);
    // A campaign missing from the list falls back to the first level.
    const int current = found == levels.end() ? 0 : static_cast<int>(found - levels.begin());
    constexpr int kHalf = MAX_LEVELS_ON_MAP / 2;
    // Draws a window of levels around the current one. If kHalf were 10, level index 25 would
    // start it at 15, and index 4 would start it at 0.
    const int first = std::max(current, kHalf) - kHalf;
    for (int i = first; i < std::min(first + MAX_LEVELS_ON_MAP, count); ++i) AddLevel(*levels[i], i, current);
    for (size_t i = mButtonCount; i < mButtons.size(); ++i) mButtons[i]->SetVisible(false);
    for (size_t i = mLineCount; i < mLines.size(); ++i) mLines[i]->SetVisible(false);

    const ui::Component& map = *mMain->m_Levels;
    // Buttons keep their places on the whole path, and the pools move left instead. With the start
    // at x 100 and the first drawn button at 1600, begin is 1500, so that button appears at 100.
    const float begin = PlaceOf(first).x - mStartPosition.x;
    const float end = mButtons[mButtonCount - 1]->Position().x + mStartPosition.x;
    for (ui::Component* pool : {mMain->m_Levels->m_LinePool, mMain->m_Levels->m_ButtonPool}) {
        pool->SetX(-begin);
        pool->SetSize(end, map.Height());
    }
    // SelectLatestUnlockedLevel scrolls forward from the present position, so a new chapter has to
    // begin at 0.
    MoveMap(0);
}

void UIMiniGameMapWindow::AddLevel(const mini_game_info_raw& level, int index, int current) {
    if (mButtonCount == mButtons.size()) {
        auto* made = ui::CreateAs<LevelButton>(LevelButton::kUrl);
        made->SetPivot(0.5f, 0.5f, true);
        mMain->m_Levels->m_ButtonPool->AddChild(made);
        // The handler holds the button, not the level, so it stays right when the button is
        // reused.
        made->onClick.Add(this, [this, made] { OnClickLevelButton(made); });
        mButtons.push_back(made);
    }
    LevelButton& button = *mButtons[mButtonCount++];
    button.RawData = &level;
    button.SetName(std::to_string(level.id));
    button.SetVisible(true);
    button.m_selected->SetSelectedIndex(0);
    const Vector2 place = PlaceOf(index);
    button.SetPosition(place.x, place.y);
    // Provisional for the current level, which is drawn as locked until
    // UpdateCurrentUnlockedLevelState sets its real state.
    button.UpdateLevelButton(index < current ? LevelState::PASSED : LevelState::LOCKED, level.IsTaskLevel());
    if (mButtonCount > 1) AddLine(PlaceOf(index - 1), place);
    if (index != current) return;
    mCurrentUnlockedLevel = &button;
    // The state comes before the selection, because the details panel reads it from the button.
    UpdateCurrentUnlockedLevelState();
    OnClickLevelButton(&button);
}

void UIMiniGameMapWindow::AddLine(const Vector2& from, const Vector2& to) {
    if (mLineCount == mLines.size()) {
        mLines.push_back(ui::CreateAs<ui::Component>(lobby::UI_MiniGameLevelLine::kUrl));
        mMain->m_Levels->m_LinePool->AddChild(mLines.back());
    }
    ui::Object& line = *mLines[mLineCount++];
    const Vector2 way = to - from;
    line.SetVisible(true);
    line.SetPosition(from.x, from.y);
    // The line starts at one button and is stretched and turned to reach the next: a way of (300,
    // 400) gives width 500 and about 53 degrees.
    line.SetWidth(glm::length(way));
    line.SetRotation(glm::degrees(std::atan2(way.y, way.x)));
}

void UIMiniGameMapWindow::UpdateCurrentUnlockedLevelState() {
    if (!mCurrentUnlockedLevel || !mCurrentUnlockedLevel->RawData || !mService->MiniGameInfo()) return;
    const auto& campaign = mService->MiniGameInfo()->campaign();
    const mini_game_info_raw& level = *mCurrentUnlockedLevel->RawData;
    LevelState state = LevelState::UNLOCKED;
    // Once the campaign has moved on to another level, this button's level is done. The ids differ
    // in signedness, hence cmp_equal.
    if (!std::cmp_equal(level.id, campaign.campaign_id())) state = LevelState::PASSED;
    else if (campaign.is_finished()) state = campaign.is_awarded() ? LevelState::PASSED : LevelState::WAITING_REWARD;
    mCurrentUnlockedLevel->UpdateLevelButton(state, level.IsTaskLevel());
    if (const auto* task = Service<TaskService>().GetMiniGameTaskData(static_cast<uint32_t>(level.id));
        task && level.IsTaskLevel() && state != LevelState::PASSED)
        mCurrentUnlockedLevel->UpdateTaskProgress(task->TaskProgressCount(), task->TaskTotalProgressCount(), state);
    // Another selected level keeps its details on the panel.
    if (mLastSelectLevelButton == mCurrentUnlockedLevel)
        mMain->m_MiniGameLevel_Info->SetLevelInfo(mCurrentUnlockedLevel);
}

void UIMiniGameMapWindow::OnClickLevelButton(LevelButton* button) {
    if (mLastSelectLevelButton) mLastSelectLevelButton->m_selected->SetSelectedIndex(0);
    mLastSelectLevelButton = button;
    if (!button) return;
    button->m_selected->SetSelectedIndex(1);
    mMain->m_MiniGameLevel_Info->SetLevelInfo(button);
}

void UIMiniGameMapWindow::SelectLatestUnlockedLevel(bool animated) {
    if (!mService->MiniGameInfo()) return;
    // The campaign may have moved to another chapter, whose buttons have to exist before the
    // search below.
    if (PartOf(*mService->MiniGameInfo()) != mCurrentPart) ShowChapter();
    const uint32_t current = mService->MiniGameInfo()->campaign().campaign_id();
    for (size_t i = 0; i < mButtonCount; ++i) {
        if (!std::cmp_equal(mButtons[i]->RawData->id, current) || mButtons[i] == mCurrentUnlockedLevel) continue;
        mCurrentUnlockedLevel = mButtons[i];
        UpdateCurrentUnlockedLevelState();
        // The index counts drawn buttons, not levels. From index 18 on, the next showing lays the
        // map out again, with the current level back near the middle.
        if (i > kLastNearLevel) mForceRefreshNextTime = true;
        break;
    }
    OnClickLevelButton(mCurrentUnlockedLevel);
    UpdateChapterProgress();
    if (!mCurrentUnlockedLevel) return;
    const float place = mMain->m_Levels->m_ButtonPool->X() + mCurrentUnlockedLevel->X();
    const float before = mMain->m_Levels->Scrolled().x;
    // Centres the level but does not scroll back: with place 900 and width 800 the target is 500,
    // reached from 300, while from 600 the map stays.
    const float now = std::max(before, place - mMain->m_Levels->Width() / 2);
    if (animated) TweenValue(before, now, kSecondsOfMove, Guard(this, &UIMiniGameMapWindow::MoveMap));
    else MoveMap(now);
}

void UIMiniGameMapWindow::MoveMap(float scrolled) {
    if (IsLoaded()) mMain->m_Levels->GetScrollPane()->SetPosition({scrolled, 0});
}

// --- Starting and claiming

void UIMiniGameMapWindow::OnClickPanelGo() {
    if (!mLastSelectLevelButton || !mLastSelectLevelButton->RawData) return;
    const mini_game_info_raw& level = *mLastSelectLevelButton->RawData;
    if (level.IsTaskLevel()) TaskGuideController::Start(level.relate_id);
    else if (level.type == kShooterLevel) PlayLevel(level, mLastSelectLevelButton->State() == LevelState::PASSED);
}

void UIMiniGameMapWindow::PlayLevel(const mini_game_info_raw& level, bool isPractice) {
    // The callback may run later; level is a config row, so recycling the button does not affect
    // it.
    UIWindowManager::Instance().ShowWindow<UIMiniGameShooterBattleWindow>(
        Guard(this, [this, &level, isPractice](UIMiniGameShooterBattleWindow* game) {
            game->MiniGameInfoCfgId = level.id;
            game->LevelIndex = level.relate_id;
            game->IsTestMode = isPractice;
            game->OnCloseListener = Guard(this, [this] { UIWindowManager::Instance().ShowWindow(Url()); });
        }));
    Hide();
    HotfixThinkingAnalyticsHelper::TrackClientMiniGameStart(level.id);
}

Task<> UIMiniGameMapWindow::OnClickClaimReward() {
    if (!mService->MiniGameInfo()) co_return;
    const auto& campaign = mService->MiniGameInfo()->campaign();
    if (!campaign.is_finished() || campaign.is_awarded()) co_return;
    HotfixThinkingAnalyticsHelper::TrackClientTakeMiniGameLevelReward(static_cast<int>(campaign.campaign_id()));
    // The reward window is opened by OnTakenLevelReward, not by the answer to this request.
    co_await AskServer(mService->SendTakeCurrentLevelRewardReq());
}

void UIMiniGameMapWindow::OnTakenLevelReward() {
    // Relies on mCurrentUnlockedLevel still being the rewarded level, before a move to the next
    // one.
    if (mCurrentUnlockedLevel && mCurrentUnlockedLevel->RawData && mCurrentUnlockedLevel->RawData->reward > 0)
        UIClaimItemsWindow::Show(mCurrentUnlockedLevel->RawData->reward);
    UpdateCurrentUnlockedLevelState();
}

// --- Milestones

// Returns the earliest chapter with a reward to claim, or else the current chapter.
int UIMiniGameMapWindow::PartOfRewards() const {
    const auto& games = *mService->MiniGameInfo();
    const int current = PartOf(games);
    std::set<int> open;
    for (const auto* row : mini_game_chapter_reward_raw::GetDataList()) {
        const auto* chapter = FindChapter(games, row->part);
        // Open means reached but not in the taken list: with 10 levels finished and 5 taken, a
        // reward for 10 levels is open. The current chapter is left out, as it is the fallback.
        if (chapter && row->part < current && std::cmp_less_equal(row->level_num, chapter->finished_level_num()) &&
            std::ranges::count(chapter->taked_level_award(), static_cast<uint32_t>(row->level_num)) == 0)
            open.insert(row->part);
    }
    return open.empty() ? current : *open.begin();
}

void UIMiniGameMapWindow::InitLevelRewards(int part) {
    const auto& rows = mini_game_chapter_reward_raw::GetMiniGameRewardsByPart(part);
    if (part == mRewardPart || rows.empty()) return;
    mRewardPart = part;
    // The flags live in the shared config rows, so they are reset before UpdateRewardStates works
    // them out.
    for (auto* row : rows) row->IsRewardTaken = row->CanTakeReward = false;
    RefreshLevelRewards();
}

// Shows two of the chapter's rewards: the next ones to claim, or the last two.
void UIMiniGameMapWindow::RefreshLevelRewards() {
    const auto& rows = mini_game_chapter_reward_raw::GetMiniGameRewardsByPart(mRewardPart);
    mini_game_chapter_reward_raw::UpdateRewardStates(*mService->MiniGameInfo());
    const auto rank = [](const mini_game_chapter_reward_raw* row) {
        // The minimum is the lowest untaken reward, as false sorts before true. If all are taken,
        // the negated number makes it the last one.
        return std::pair(row->IsRewardTaken, row->IsRewardTaken ? -row->level_num : row->level_num);
    };
    const auto picked = std::ranges::min_element(rows, {}, rank) - rows.begin();
    // Rounds down to the start of a pair. With rewards at 5, 10, 15 and 20, index 1 shows 5 and
    // 10, and index 3 shows 15 and 20.
    const auto first =
        FindChapter(*mService->MiniGameInfo(), mRewardPart) ? picked - picked % CHAPTER_REWARDS_COUNT_EACH_ROW : 0;
    const auto end = std::min<ptrdiff_t>(first + CHAPTER_REWARDS_COUNT_EACH_ROW, std::ssize(rows));
    mTempRewardList.assign(rows.begin() + first, rows.begin() + end);
    UpdateChapterProgress();
}

void UIMiniGameMapWindow::UpdateChapterProgress() {
    mMain->m_RewardList->Fill<lobby::UI_RewardProgress_Item>(mTempRewardList,
                                                             Guard(this, &UIMiniGameMapWindow::ShowMilestone));
}

void UIMiniGameMapWindow::ShowMilestone(lobby::UI_RewardProgress_Item& item, mini_game_chapter_reward_raw* row) {
    const int score = FinishedLevels(*mService->MiniGameInfo(), row->part);
    int previous = 0;
    for (const auto* other : mini_game_chapter_reward_raw::GetMiniGameRewardsByPart(row->part)) {
        // The rows must be in ascending order for this to stop at the milestone just before.
        if (other->level_num >= row->level_num) break;
        previous = other->level_num;
    }
    row->CanTakeReward = !row->IsRewardTaken && score >= row->level_num;
    // The bar covers the stretch since the previous milestone: 7 finished levels between 5 and 10
    // give 2 / 5 = 0.4. Below 5 the value is negative and is clamped to 0.
    const float way = static_cast<float>(score - previous) / static_cast<float>(row->level_num - previous);
    const float progress = row->IsRewardTaken ? 1 : std::clamp(way, 0.0f, 1.0f);
    item.SetProgressAndRewardForMiniGame(progress, row->reward, row->IsRewardTaken, row->CanTakeReward, row->level_num,
                                         Guard(this, [this, row] { OnClickMilestone(row); }));
}

Task<> UIMiniGameMapWindow::OnClickMilestone(const mini_game_chapter_reward_raw* row) {
    if (row->IsRewardTaken || !row->CanTakeReward) {
        UIWindowManager::Instance().ShowWindow<UIMiniGameRewardWindow>(Unguarded([row](UIMiniGameRewardWindow* window) {
            window->SetRewards(row->level_num, row->reward, row->IsRewardTaken);
        }));
        co_return;
    }
    if (!co_await AskServer(mService->SendTakeChapterRewardReq(row->part, row->level_num))) co_return;
    // The reward is an item here, and its relate_id is what the claim window gets, whereas a
    // level's reward is passed on directly.
    if (const item_raw* item = item_raw::GetData(row->reward)) UIClaimItemsWindow::Show(item->relate_id);
    const bool isAllTaken = std::ranges::all_of(mTempRewardList, &mini_game_chapter_reward_raw::IsRewardTaken);
    if (!isAllTaken) co_return UpdateChapterProgress();
    mRewardPart = -1;  // forces InitLevelRewards to refresh the rewards
    InitLevelRewards(PartOfRewards());
}

WINDOW(UIMiniGameMapWindow, .fullScreen = true)
