/*
 * Puts a mode's currency into the top bar if that window exists and has loaded; otherwise the call
 * has no effect.
 */
#include "ui/modes/keys_of_mode.h"

#include "ui/framework/ui_window_manager.h"
#include "ui/lobby/lobby_top_bar_window.h"

void ShowKeysInTopBar(int item, int64_t amount, int fullAmount) {
    auto* bar = UIWindowManager::Instance().GetWindow<UILobbyTopBarWindow>();
    if (bar && bar->IsLoaded()) bar->AddResourceItem(item, amount, fullAmount, false, false);
}
