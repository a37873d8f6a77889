// The way back to a page of a mode, from the result of a battle for example.
#pragma once

#include "ui/framework/ui_window_manager.h"

// Anew when it is not among the pages behind. It gets the data both ways.
template <class Page>
void BackToPage(const std::any& data = {}) {
    UIWindowManager::Instance().NavBackToShowWindow<Page>(
        data, Unguarded([data](Page* reached) {
            if (!reached) UIWindowManager::Instance().NavToShowWindow<Page>(data);
        }));
}
