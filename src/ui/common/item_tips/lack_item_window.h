// Tells the player of which item there is too little, and how many are missing.
#pragma once

#include "ui/framework/ui_window.h"

class UniversalItemData;

class UILackItemWindow : public UIWindow {
public:
    using UIWindow::UIWindow;

    void SetItem(const UniversalItemData& needed);  // its amount is what is needed

private:
    void Init() override;
};
