// What the windows share that lay markers over a mode's 3D map: the map's camera follows the fingers while the window
// is shown, and the markers follow the camera. ui/campaign/campaign_window.cpp is the one to copy.
#pragma once

#include "ui/framework/ui_navigation_window.h"
#include "ui/framework/window_scene.h"
#include "ui/lobby/common_top_bar.h"

class BattleModeScenePointConfig;

class UIMapWindow : public UINavigationWindow, public WindowWithScene, public ICommonTopBar {
public:
    using UINavigationWindow::UINavigationWindow;

    std::string BackPageUrl() const override;  // the choice of modes
    void OnSceneLoaded(AdditiveSceneLoadTask* task) override;

protected:
    void OnShow() override;
    void OnHide() override;
    virtual void BuildMarkers() = 0;  // each time that the map has come
    virtual void PlaceMarkers() = 0;  // late in every frame

private:
    void SetCameraActive(bool active) const;
};

void PlaceOverPoint(ui::Object& marker, const BattleModeScenePointConfig& point);  // on whole units
