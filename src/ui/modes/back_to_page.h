#pragma once

#include "ui/framework/ui_window_manager.h"

// Returns to the page on the back stack, or opens a new one. Passes the data in both cases.
template <class Page>
void BackToPage(const std::any& data = {}) {
    UIWindowManager::Instance().NavBackToShowWindow<Page>(
        data, Unguarded([data](Page* reached) {
            if (!reached) UIWindowManager::Instance().NavToShowWindow<Page>(data);
        }));
}
