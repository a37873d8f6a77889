/*
 * Declares how to show progress on a bar, with or without text.
 */
#pragma once

#include <cstdint>

namespace ui {
class Object;
class ProgressBar;
}  // namespace ui

void ShowProgress(ui::ProgressBar& bar, int64_t done, int64_t whole);
void ShowProgress(ui::ProgressBar& bar, ui::Object& text, int64_t done, int64_t whole);
