// Progress in the mini-games, with rewards for levels and chapters. Some levels are played; others are tasks.
#include "base/entries.h"
#include "config/mini_game_chapter_reward_raw.h"
#include "config/mini_game_info_raw.h"
#include "protocol/mini_game/mini_game.pb.h"
#include "sandbox/books/books.h"
#include "sandbox/books/deeds.h"
#include "sandbox/books/targets.h"
#include "sandbox/features/tasks/deeds.h"
#include "sandbox/features/tasks/lists.h"

namespace sandbox {
namespace {

// Keeps a player's place in a chain of mini-game levels and pays for finished levels and for
// milestones in a chapter. The campaign record describes just the current level: it becomes
// finished, then awarded, and is then overwritten by the next level. A played level is finished by
// a request, while a task level copies its state from a task record that counts the player's
// deeds. Claiming a level's reward raises the chapter's count, against which milestones are
// checked.
protocol::MiniGameInfo& GamesOf(Player& player) { return *player.Assets().mutable_mini_game_info(); }

const mini_game_info_raw* CurrentLevel(Player& player) {
    return mini_game_info_raw::GetData(static_cast<int>(GamesOf(player).campaign().campaign_id()));
}

// For requests that make no sense without a current level; listeners use CurrentLevel instead and
// do nothing when it is null.
const mini_game_info_raw& CurrentLevelOrRefuse(Player& player) {
    return RowOrRefuse<mini_game_info_raw>(GamesOf(player).campaign().campaign_id());
}

protocol::MiniGameInfo::ChapterInfo& ChapterOf(Player& player, int part) {
    using Chapter = protocol::MiniGameInfo::ChapterInfo;
    // A chapter seen for the first time gets an entry with its number set and no finished levels.
    return FindOrAddEntry(*GamesOf(player).mutable_chapters(), static_cast<uint32_t>(part), &Chapter::chapter,
                          &Chapter::set_chapter);
}

// --- Levels that are tasks

protocol::CommonTaskDetail& TaskOf(Player& player, const mini_game_info_raw& level) {
    TaskRecords& tasks = TasksOf<mini_game_info_raw>(player);
    // An existing record keeps its count, so coming back to a level does not start its task again.
    if (auto* known = FindEntry(tasks, static_cast<uint32_t>(level.id), IdOfTask)) return *known;
    auto& task = *tasks.Add();
    task.mutable_task_base()->set_task_id(static_cast<uint32_t>(level.id));
    // The count may start above zero, because some of what the target asks may already be done. A
    // level without a target gets a bare record.
    if (const task_target_raw* target = level.TaskTarget()) SetCount(task, *target, CountAtStart(player, *target));
    return task;
}

// The task record is the source and the campaign a copy of it, so this must run after each change
// of the task. Played levels are left alone, as their finished flag is set by FinishMiniGame.
void CopyTaskProgress(Player& player, const mini_game_info_raw& level) {
    if (!level.IsTaskLevel()) return;
    const protocol::CommonTaskDetail& task = TaskOf(player, level);
    auto& campaign = *GamesOf(player).mutable_campaign();
    *campaign.mutable_task_base() = task.task_base();
    campaign.set_is_finished(task.is_finished());
}

void CountForLevel(Player& player, const Progress& progress) {
    const mini_game_info_raw* level = CurrentLevel(player);
    const task_target_raw* target = level ? level->TaskTarget() : nullptr;
    // Client tasks are not counted here; HearOfClientTask picks up their result. A finished level
    // stops counting.
    if (!target || level->IsClientTask() || GamesOf(player).campaign().is_finished()) return;
    protocol::CommonTaskDetail& task = TaskOf(player, *level);
    const auto before = static_cast<int64_t>(task.task_base().progress_count());
    const int64_t now = progress.CountAfter(*target, before);
    // Without a change there is nothing to copy, and the client gets no notice.
    if (now == before || !SetCount(task, *target, now)) return;
    CopyTaskProgress(player, *level);
    protocol::UpdateMiniGameCampaignNtfMsg notice;
    *notice.add_task_infos() = task;
    player.Send(notice);
}

void HearOfClientTask(Player& player, const FinishedTask& deed) {
    if (const auto* level = CurrentLevel(player); level && deed.list == protocol::TaskDwtMiniGame)
        CopyTaskProgress(player, *level);
}

// --- Progress

void BeginLevel(Player& player, const mini_game_info_raw& level) {
    auto& campaign = *GamesOf(player).mutable_campaign();
    // Also removes the finished and awarded flags of the level before, which would otherwise let
    // FindPlace skip the new level.
    campaign.Clear();
    campaign.set_campaign_id(static_cast<uint32_t>(level.id));
    // If the task was completed earlier, the new level is finished from the start.
    CopyTaskProgress(player, level);
}

// Starts the first level, or the next one if the current level's reward is claimed.
void FindPlace(Player& player, const LoggedIn&) {
    const auto& levels = mini_game_info_raw::GetDataList();
    const mini_game_info_raw* level = CurrentLevel(player);
    if (!level && !levels.empty()) return BeginLevel(player, *levels.front());
    if (!level || !GamesOf(player).campaign().is_awarded()) return;
    // The next level is the next row in the table's order, whatever its id. After the last row the
    // campaign stays as it is, finished and awarded.
    if (const auto next = std::next(std::ranges::find(levels, level)); next != levels.end()) BeginLevel(player, **next);
}

void FinishMiniGame(Player& player, const protocol::FinishMiniGameCampaignReqMsg&,
                    protocol::FinishMiniGameCampaignAckMsg&) {
    const mini_game_info_raw& level = CurrentLevelOrRefuse(player);
    if (level.IsTaskLevel()) Refuse(protocol::RcTaskUnfinished, "level {} is a task", level.id);
    GamesOf(player).mutable_campaign()->set_is_finished(true);
}

void TakeMiniGameReward(Player& player, const protocol::TakeMiniGameCampaignAwardReqMsg&,
                        protocol::TakeMiniGameCampaignAwardAckMsg& answer) {
    const mini_game_info_raw& level = CurrentLevelOrRefuse(player);
    auto& campaign = *GamesOf(player).mutable_campaign();
    if (!campaign.is_finished()) Refuse(protocol::RcPrecondition, "level {} is not finished", level.id);
    if (campaign.is_awarded()) Refuse(protocol::RcAlready, "the player has had the reward of level {}", level.id);
    Grant(player, ItemsOfPackage(level.reward), protocol::IcsTakeMiniGameCampaignAward);
    campaign.set_is_awarded(true);
    // The chapter counts claimed levels, not finished ones: with 2 claimed before, it now holds 3.
    auto& chapter = ChapterOf(player, level.part);
    chapter.set_finished_level_num(chapter.finished_level_num() + 1);
    // Moves on at once, so the answer below shows the next level, or the awarded one if it was the
    // last.
    FindPlace(player, {});
    *answer.mutable_campaign() = campaign;
    *answer.mutable_chapter() = chapter;
}

void TakeMilestone(Player& player, const protocol::TakeMiniGameChapterAwardReqMsg& request,
                   protocol::TakeMiniGameChapterAwardAckMsg& answer) {
    answer.set_chapter(request.chapter());
    answer.set_level_num(request.level_num());
    const auto* reward = mini_game_chapter_reward_raw::GetFirstDataIf([&](const auto& row) {
        // The comparison handles signed and unsigned numbers by value, so a negative number in the
        // table never equals a large one in the request.
        return std::cmp_equal(row.part, request.chapter()) && std::cmp_equal(row.level_num, request.level_num());
    });
    if (!reward) Refuse(protocol::RcConfig, "chapter {} has no such reward", request.chapter());
    auto& chapter = ChapterOf(player, reward->part);
    if (chapter.finished_level_num() < request.level_num())
        Refuse(protocol::RcPrecondition, "the player has finished {} levels", chapter.finished_level_num());
    // Milestones are remembered by their number of levels within the chapter, so each can be
    // claimed once.
    if (std::ranges::count(chapter.taked_level_award(), request.level_num()) > 0)
        Refuse(protocol::RcAlready, "the player has had the reward for {} levels", request.level_num());
    chapter.add_taked_level_award(request.level_num());
    Grant(player, {{reward->reward, reward->reward_num}}, protocol::IcsTakeMiniGameChapterAward);
}

GATHERED(Handlers& handlers) {
    handlers.AddListener(FindPlace);
    handlers.AddListener(CountForLevel);
    handlers.AddListener(HearOfClientTask);
    handlers.Add(FinishMiniGame);
    handlers.Add(TakeMiniGameReward);
    handlers.Add(TakeMilestone);
}

}  // namespace
}  // namespace sandbox
