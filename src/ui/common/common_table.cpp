#include "ui/common/common_table.h"

#include "ui/common/common_message_box.h"
#include "ui/common/toast.h"
#include "ui/common/ui_common_screen_fade_window.h"
#include "ui/common/ui_loading.h"
#include "ui/common/ui_scene_loading_window.h"
#include "ui/framework/ui_window_manager.h"

void AddCommonWindows(UIWindowManager& manager) {
    MyFacade::GetInstance().RegisterCommand<LoadingCommand>();
    manager.AddWindow<UICommonMessageBox>({"ui://jdqkc2r1k3o50", UILayerOrder::MESSAGE_BOX, true});
    manager.AddWindow<UICommonScreenFadeWindow>({"ui://jdqkc2r1ivq2fzdl", UILayerOrder::MESSAGE_BOX});
    manager.AddWindow<UILoadingWindow>({"ui://jdqkc2r1ol89fz7g", UILayerOrder::LOADING});
    manager.AddWindow<UISceneLoadingWindow>({"ui://jdqkc2r1amurf", UILayerOrder::LOADING});
    manager.AddWindow<UIToast>({"ui://jdqkc2r1slmsfz7u", UILayerOrder::POP});
}
