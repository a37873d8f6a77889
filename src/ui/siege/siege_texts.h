#pragma once

#include <string>

namespace ui {
class Loader;
class Object;
}  // namespace ui

std::string ShortNumber(double number);  // abbreviates numbers from 100,000
void ShowSiegeRank(int rank, ui::Loader& icon, ui::Object& name);
