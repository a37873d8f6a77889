/*
 * Registers the bulletin, download and login windows with the window manager under their page
 * addresses; the bulletin also names the layer POP.
 */
#include "ui/login/login_table.h"

#include "ui/framework/ui_window_manager.h"
#include "ui/login/bulletin_window.h"
#include "ui/login/download_version.h"
#include "ui/login/login_window.h"

void AddLoginWindows(UIWindowManager& manager) {
    manager.AddWindow<UIBulletinWindow>({"ui://jny7re7sr26lf", UILayerOrder::POP});
    manager.AddWindow<UIDownloadVersion>({"ui://jny7re7szuhqd"});
    manager.AddWindow<UILoginWindow>({"ui://jny7re7sthn10"});
}
