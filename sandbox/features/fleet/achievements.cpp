/*
 * Keeps a fleet's shared achievements up to date with what its members do. Each reported action
 * reaches CountForAchievements, which works out the new count from the stored one and passes it to
 * SetAchievement if it has changed. SetAchievement derives the level from the count and stores
 * both in the fleet. Actions of players without a fleet count for nothing.
 */
#include "base/entries.h"
#include "config/fleet_achievement_raw.h"
#include "config/task_target_raw.h"
#include "sandbox/books/targets.h"
#include "sandbox/features/fleet/fleet.h"

namespace sandbox {
namespace {

int64_t CountOfAchievement(const Fleet& fleet, int id) {
    const auto& all = fleet.info.achievements().achievements();
    const auto found = std::ranges::find(all, id, &protocol::FleetAchievement::achievement_id);
    return found == all.end() ? 0 : found->achievement_task_progress();
}

// All levels of an achievement share one count, so only the row of level 0 updates it.
void CountForAchievements(Player& player, const Progress& progress) {
    Fleet* fleet = FleetOf(player);
    if (!fleet) return;
    for (const fleet_achievement_raw* row : fleet_achievement_raw::GetDataList()) {
        const task_target_raw* target = task_target_raw::GetData(row->target);
        if (!target || row->level != 0) continue;
        const int64_t before = CountOfAchievement(*fleet, row->achievement_id);
        const int64_t count = progress.CountAfter(*target, before);
        if (count != before) SetAchievement(*fleet, row->achievement_id, count);
    }
}

GATHERED(Handlers& handlers) { handlers.AddListener(CountForAchievements); }

}  // namespace

void SetAchievement(Fleet& fleet, int achievementId, int64_t count) {
    int done = 0, top = 0;
    int64_t most = 0;
    for (const fleet_achievement_raw* row : fleet_achievement_raw::GetDataList()) {
        const task_target_raw* target = task_target_raw::GetData(row->target);
        if (!target || row->achievement_id != achievementId) continue;
        most = std::max(most, target->progress_count);
        top = std::max(top, row->level);
        if (count >= target->progress_count) ++done;
    }
    auto& all = *fleet.info.mutable_achievements()->mutable_achievements();
    auto& one = FindOrAddEntry(all, achievementId, &protocol::FleetAchievement::achievement_id,
                               &protocol::FleetAchievement::set_achievement_id);
    // Levels start at 0, so there is one more row than the top level. With goals 10, 20 and 30 for
    // levels 0 to 2, a count of 20 gives level 2, and 30 reaches three goals but stays at 2. The
    // count stops at 30.
    one.set_achievement_lv(std::min(done, top));
    one.set_achievement_task_progress(static_cast<uint32_t>(std::min(count, most)));
}

}  // namespace sandbox
