// Lists the scenes in which ships can be shown.
#pragma once

#include "ui/framework/ui_navigation_window.h"
#include "ui/framework/window_scene.h"
#include "ui/hangar/looks/ship_scene_window_proxy.h"
#include "ui/lobby/common_top_bar.h"

namespace lobby {
class UI_SceneItem;
class UI_ShipScene_Main;
}  // namespace lobby

class UIShipSceneMainWindow : public NavigationWindowOf<lobby::UI_ShipScene_Main>,
                              public ICommonTopBar,
                              public WindowWithScene {
public:
    std::string GetLoadSceneName() const override;
    LobbyCommonTopBar TopBar() override;
    void Back() override;

private:
    using Entry = ShipSceneMainWindowProxy::Entry;

    void Init() override;
    void OnShow() override;
    void OnHide() override;
    void PlayFullScreen(bool fullScreen);

    // Receives the proxy's whole list, which Show() raises and which is raised again after a newly
    // granted scene is inserted. The insertion can shift later entries, so an index saved before
    // it may point at another scene.
    void OnUpdateSceneItemModeList(const std::vector<Entry>& entries);
    void OnUpdateSceneItemMode(int index, const Entry& entry);
    void SetSceneItem(lobby::UI_SceneItem& item, const Entry& entry);
    void SetSelectedScene(const Entry& entry);
    void OnListItemClick(ui::EventContext& context);

    ShipSceneMainWindowProxy* mProxy = nullptr;
    // An Entry is a shared pointer: when taken from the proxy's list, it sees the ItemType changes
    // that the proxy makes later.
    Entry mCurrentScene;
    int mLastSelectedIndex = 0;
    bool mIsFullScreen = false;
};
