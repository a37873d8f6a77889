/*
 * Shows progress on a bar, and on request also as text such as "3/10".
 */
#include "ui/common/show_progress.h"

#include <fmt/format.h>

#include "engine/ui/progress_bar.h"

void ShowProgress(ui::ProgressBar& bar, int64_t done, int64_t whole) {
    bar.SetMax(static_cast<float>(whole));
    bar.SetValue(static_cast<float>(done));
}

void ShowProgress(ui::ProgressBar& bar, ui::Object& text, int64_t done, int64_t whole) {
    // The bar gets rounded floats, the text the exact integers.
    ShowProgress(bar, done, whole);
    text.SetText(fmt::format("{}/{}", done, whole));
}
