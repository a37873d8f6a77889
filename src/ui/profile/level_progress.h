// How far the player is on his way to the next level.
#pragma once

#include <string>

namespace protocol {
class RoleInfo;
}
namespace ui {
class Object;
class ProgressBar;
}  // namespace ui

void ShowLevelProgress(const protocol::RoleInfo& role, ui::ProgressBar& bar, ui::Object& percent);  // full at the top
std::string GetPercentStr(double value, double maxValue);
