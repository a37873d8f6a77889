// Hides the scene, but no window, while another one takes its place.
#pragma once

#include "ui/framework/ui_window.h"

namespace lobby {
class UI_ShipBackgroundSceneLoading;
}

class UIShipBackgroundSceneLoadingWindow : public WindowOf<lobby::UI_ShipBackgroundSceneLoading> {
public:
    UIShipBackgroundSceneLoadingWindow();

    void KillFadeOut();  // opaque at once
    void SetShouldDestroyOnHide(bool destroys) { mShouldDestroyOnHide = destroys; }
};
