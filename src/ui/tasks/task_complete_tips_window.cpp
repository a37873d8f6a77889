/*
 * Shows a banner when a task is finished or a whole list has been awarded, and opens the matching
 * page on a tap. Handlers on the two task services turn their events into tip types and pass them
 * to PopTipsManager. SetData receives such an event, picks the texts and icon by its type, and
 * keeps a copy for OnTipsClick. The payload in Data is type-erased, so it must agree with the tip
 * type: a FinishedTask for most tips, a WelfareTaskData for welfare, and nothing for the tips
 * about whole lists.
 */
#include "ui/tasks/task_complete_tips_window.h"

#include "config/l_tasks_raw.h"
#include "config/loc.h"
#include "framework/assets/asset_paths.h"
#include "services/service_manager.h"
#include "services/tasks/task_service.h"
#include "services/tasks/welfare_service.h"
#include "ui/common/UI_TaskCompleteTips_Main.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/jump/jump_guide_controller.h"
#include "ui/mini_game/mini_game_map_window.h"
#include "ui/pop_tips/pop_tips_manager.h"
#include "ui/tasks/task_challenge_window.h"
#include "ui/tasks/task_progress_window.h"
#include "ui/tasks/task_window.h"

namespace {

// Unwraps the payload in two steps, and either can fail: it must hold a FinishedTask, and the
// object behind that must be a Kind. Both casts work on pointers, so a mismatch gives null instead
// of an exception.
template <class Kind>
const typename Kind::Row* RowOf(const TipsEvent& event) {
    const auto* given = std::any_cast<FinishedTask>(&event.Data);
    const auto* task = given ? dynamic_cast<const Kind*>(given->get()) : nullptr;
    return task ? task->RawData() : nullptr;
}

// Tries one kind of task after another, since the object in the payload decides which config table
// has the text. Welfare data lies in the payload directly and needs its own cast. If nothing
// matches, the key is empty.
std::string DescKeyOf(const TipsEvent& event) {
    if (const auto* row = RowOf<DailyTaskData>(event)) return row->desc;
    if (const auto* row = RowOf<WeeklyTaskData>(event)) return row->desc;
    if (const auto* row = RowOf<MonthlyTaskData>(event)) return row->desc;
    if (const auto* row = RowOf<AdvancedTaskData>(event)) return row->desc;
    if (const auto* row = RowOf<AchievementTaskData>(event)) return row->desc;
    const auto* welfare = std::any_cast<WelfareTaskData>(&event.Data);
    return welfare ? welfare->Config->desc : "";
}

std::string IconOfList(int list) { return fmt::format("{}task_{}", GlobalDefine::UI_TIPS_ICON_PATH, list); }
std::string TitleOfList(int list) { return Loc(fmt::format("LOC_TASK_COMPLETE_TITLE_{}", list)); }

}  // namespace

void UITaskCompleteTipsWindow::Init() {
    UIWindow::Init();
    EnableTouchableOnPlayTransition = true;  // the player can tap elsewhere while the banner appears
    mMain->m_TaskCompleteTips->onClick.Add(this, &UITaskCompleteTipsWindow::OnTipsClick);
}

void UITaskCompleteTipsWindow::Show(const std::string& title, const std::string& desc, const std::string& icon) {
    common::UI_TaskCompleteTips& banner = *mMain->m_TaskCompleteTips;
    banner.m_title->SetText(title);
    banner.m_desc->SetText(desc);
    banner.m_icon->SetUrl(icon);
}

void UITaskCompleteTipsWindow::SetData(const TipsEvent& tipsEvent) {
    // Keeps the whole event, because a tap needs its type and, for a challenge, its row.
    mTipsEvent = tipsEvent;
    // This number becomes part of the title key and the icon name, so renumbering the enum means
    // renaming texts and icons too.
    const int type = static_cast<int>(tipsEvent.EventType);
    switch (tipsEvent.EventType) {
        case TipsEventType::QUEST_DAILY:
        case TipsEventType::QUEST_WEEKLY:
        case TipsEventType::QUEST_MONTHLY:
        case TipsEventType::QUEST_ADVANCE:
        case TipsEventType::QUEST_ACHIEVEMENT:
        case TipsEventType::QUEST_WELFARE:
            return Show(TitleOfList(type), Loc<l_tasks_raw>(DescKeyOf(tipsEvent)), IconOfList(type));
        case TipsEventType::MISSIONS:
            if (const auto* row = RowOf<ProgressTaskData>(tipsEvent))
                Show(Loc("LOC_TASK_COMPLETE_PROGRESS_TITLE",
                         Loc(fmt::format("LOC_PROGRESS_TASK_TYPE_{}", row->progress_task_type))),
                     Loc<l_tasks_raw>(row->desc),
                     GlobalDefine::UI_TASK_PROGRESS_TYPE_ICON + std::to_string(row->progress_task_type));
            return;
        case TipsEventType::CHALLENGES:
            if (const auto* row = RowOf<ChallengeTaskData>(tipsEvent))
                Show(
                    Loc("LOC_TASK_COMPLETE_CHALLENGE_TITLE", Loc(fmt::format("LOC_CHALLENGE_TASK_TYPE_{}", row->type))),
                    Loc<l_tasks_raw>(row->desc), GlobalDefine::UI_TASK_CHALLENGE_ICON + std::to_string(row->icon));
            return;
        case TipsEventType::QUEST_DIALY_ALL_COMPLETED:
        case TipsEventType::QUEST_WEEKLY_ALL_COMPLETED:
        case TipsEventType::QUEST_MONTHLY_ALL_COMPLETED: {
            // Gives the offset from the daily value: 0 for daily and, as long as the three values
            // are consecutive, 1 for weekly and 2 for monthly. Their order therefore has to match
            // the numbered titles and icons.
            const int list = type - static_cast<int>(TipsEventType::QUEST_DIALY_ALL_COMPLETED);
            return Show(TitleOfList(list), Loc("LOC_QUEST_COMPLETE_DESC"), IconOfList(list));
        }
        case TipsEventType::QUEST_MINIGAME:
            if (const auto* row = RowOf<MiniGameTaskData>(tipsEvent))
                Show(Loc<l_tasks_raw>(row->name), Loc<l_tasks_raw>(row->desc), "ui://CommonRGBA/MiniGameBtn");
            return;
        default: return;
    }
}

void UITaskCompleteTipsWindow::OnTipsClick() {
    // Copies the event before hiding, so the rest doesn't depend on the window's own state.
    const TipsEvent event = mTipsEvent;
    Hide();
    // Runs before the switch, so that it acts on the windows open now and not on the page opened
    // below.
    JumpGuideController::CloseWindowsInTheWay();
    switch (event.EventType) {
        case TipsEventType::QUEST_DAILY: return UITaskWindow::Open(protocol::TaskDwtDaily);
        case TipsEventType::QUEST_WEEKLY: return UITaskWindow::Open(protocol::TaskDwtWeek);
        case TipsEventType::QUEST_MONTHLY: return UITaskWindow::Open(protocol::TaskDwtMonth);
        case TipsEventType::QUEST_ADVANCE: return UITaskWindow::Open(protocol::TaskDwtAdvanced);
        case TipsEventType::QUEST_ACHIEVEMENT: return UITaskWindow::Open(protocol::TaskDwtAchievement);
        case TipsEventType::QUEST_WELFARE: return UITaskWindow::Open(protocol::TaskDwtNewPlayer);
        case TipsEventType::MISSIONS: return UIWindowManager::Instance().NavToShowWindow<UITaskProgressWindow>();
        case TipsEventType::CHALLENGES: {
            const auto* row = RowOf<ChallengeTaskData>(event);
            // Without a row, 0 selects the default tab.
            return UITaskChallengeWindow::Open(row ? row->type : 0);
        }
        case TipsEventType::QUEST_MINIGAME: return UIWindowManager::Instance().NavToShowWindow<UIMiniGameMapWindow>();
        // The tips about whole lists end up here: a tap on them opens no page.
        default: return;
    }
}

// --- Triggers

namespace {

constexpr float kSecondsToBanner = 0.25f;

// A type without a case, daily included, gets the daily tip.
TipsEventType TipOfFinished(protocol::TaskDailyOwWeekType taskType) {
    switch (taskType) {
        case protocol::TaskDwtWeek: return TipsEventType::QUEST_WEEKLY;
        case protocol::TaskDwtMonth: return TipsEventType::QUEST_MONTHLY;
        case protocol::TaskDwtProgress: return TipsEventType::MISSIONS;
        case protocol::TaskDwtChallenge: return TipsEventType::CHALLENGES;
        case protocol::TaskDwtAdvanced: return TipsEventType::QUEST_ADVANCE;
        case protocol::TaskDwtAchievement: return TipsEventType::QUEST_ACHIEVEMENT;
        case protocol::TaskDwtMiniGame: return TipsEventType::QUEST_MINIGAME;
        default: return TipsEventType::QUEST_DAILY;
    }
}

// Only weekly and monthly lists have a case; the rest count as daily.
TipsEventType TipOfAllAwarded(protocol::TaskDailyOwWeekType taskType) {
    switch (taskType) {
        case protocol::TaskDwtWeek: return TipsEventType::QUEST_WEEKLY_ALL_COMPLETED;
        case protocol::TaskDwtMonth: return TipsEventType::QUEST_MONTHLY_ALL_COMPLETED;
        default: return TipsEventType::QUEST_DIALY_ALL_COMPLETED;
    }
}

}  // namespace

GATHERED(ServiceManager&) {
    auto& tasks = Service<TaskService>();
    // Passes the service where a window would pass itself, since this handler belongs to no
    // window.
    tasks.OnTaskFinished.Add(&tasks, [](protocol::TaskDailyOwWeekType taskType, const FinishedTask& task) {
        // The task travels as the payload and is unwrapped by RowOf, so it has to stay a
        // FinishedTask.
        PopTipsManager::Instance().DelayAddTips(TipOfFinished(taskType), task, kSecondsToBanner);
    });
    // Capturing the service by reference works because the event that holds this handler belongs
    // to the same service.
    tasks.OnAllTasksAwarded.Add(&tasks, [&tasks](protocol::TaskDailyOwWeekType taskType) {
        // Shows no banner if the player has already claimed the big daily reward.
        if (taskType == protocol::TaskDwtDaily && tasks.Data().DailyTaskList.DailyTasks().taked_big_award()) return;
        // An empty payload is enough, as SetData builds these banners from the type alone.
        PopTipsManager::Instance().AddTips(TipOfAllAwarded(taskType), {}, true);
    });
    auto& welfare = Service<WelfareService>();
    welfare.OnTaskFinished.Add(&welfare, [](const WelfareTaskData& task) {
        // The data goes in without a FinishedTask around it, because DescKeyOf casts to exactly
        // this type.
        PopTipsManager::Instance().DelayAddTips(TipsEventType::QUEST_WELFARE, task, kSecondsToBanner);
    });
}

WINDOW(UITaskCompleteTipsWindow, .layer = UILayerOrder::MESSAGE_BOX)
