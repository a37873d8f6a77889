// Base of windows with markers over a mode's 3D map. Copy ui/campaign/campaign_window.cpp for a new one.
#pragma once

#include "ui/framework/ui_navigation_window.h"
#include "ui/framework/window_scene.h"
#include "ui/lobby/common_top_bar.h"

class BattleModeScenePointConfig;

class UIMapWindow : public UINavigationWindow, public WindowWithScene, public ICommonTopBar {
public:
    using UINavigationWindow::UINavigationWindow;

    std::string BackPageUrl() const override;
    void OnSceneLoaded(AdditiveSceneLoadTask* task) override;

protected:
    void OnShow() override;
    void OnHide() override;
    virtual void BuildMarkers() = 0;  // called each time the map has loaded
    virtual void PlaceMarkers() = 0;  // called late in every frame

private:
    void SetCameraActive(bool active) const;
};

void PlaceOverPoint(ui::Object& marker, const BattleModeScenePointConfig& point);
