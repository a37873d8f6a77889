/*
 * Turns a role's level and experience into a progress bar and a percentage, using the level table
 * for the experience needed.
 */
#include "ui/profile/level_progress.h"

#include <algorithm>

#include "base/log.h"
#include "config/role_levelup_raw.h"
#include "engine/ui/progress_bar.h"
#include "protocol/player/player.pb.h"

void ShowLevelProgress(const protocol::RoleInfo& role, ui::ProgressBar& bar, ui::Object& percent) {
    // Starting at 1 keeps the result valid for an empty table.
    int64_t top = 1;
    for (const role_levelup_raw* row : role_levelup_raw::GetDataList()) top = std::max<int64_t>(top, row->id);
    // Capped at the highest row: with a top level of 30, level 30 looks up row 30, not 31, and the
    // bar is then filled by using the needed amount as the value.
    const int next = static_cast<int>(std::min(int64_t{role.lv()} + 1, top));
    const double needed = Need(role_levelup_raw::GetData(next), "row of the next level").exp;
    const double has = role.lv() < top ? role.exp() : needed;
    bar.SetMin(0);
    bar.SetMax(static_cast<float>(needed));
    bar.SetValue(static_cast<float>(has));
    percent.SetText(GetPercentStr(has, needed));
}

std::string GetPercentStr(double value, double maxValue) {
    // The fraction is cut off, so 199 of 200 gives 99%, and 100% appears only when the value
    // reaches the maximum. A maximum of zero gives 0% instead of a division by zero.
    return fmt::format("{}%", maxValue > 0 ? static_cast<int64_t>(value / maxValue * 100) : 0);
}
