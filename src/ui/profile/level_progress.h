#pragma once

#include <string>

namespace protocol {
class RoleInfo;
}
namespace ui {
class Object;
class ProgressBar;
}  // namespace ui

// The bar is full at the highest level.
void ShowLevelProgress(const protocol::RoleInfo& role, ui::ProgressBar& bar, ui::Object& percent);
std::string GetPercentStr(double value, double maxValue);
