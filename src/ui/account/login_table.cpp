/*
 * Registers the bulletin, download and login windows with the window manager. The bulletin goes on
 * the POP layer; the other two name no layer.
 */
#include "ui/account/login_table.h"

#include "ui/account/bulletin_window.h"
#include "ui/account/download_version.h"
#include "ui/account/login_window.h"
#include "ui/framework/ui_window_manager.h"

void AddLoginWindows(UIWindowManager& manager) {
    manager.AddWindow<UIBulletinWindow>({"ui://jny7re7sr26lf", UILayerOrder::POP});
    manager.AddWindow<UIDownloadVersion>({"ui://jny7re7szuhqd"});
    manager.AddWindow<UILoginWindow>({"ui://jny7re7sthn10"});
}
