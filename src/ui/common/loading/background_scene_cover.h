// Covers the scene, but not the windows, while another scene replaces it.
#pragma once

#include "ui/framework/ui_window.h"

namespace lobby {
class UI_ShipBackgroundSceneLoading;
}

class UIShipBackgroundSceneLoadingWindow : public WindowOf<lobby::UI_ShipBackgroundSceneLoading> {
public:
    UIShipBackgroundSceneLoadingWindow();

    void KillFadeOut();  // makes the cover opaque immediately
    void SetShouldDestroyOnHide(bool destroys) { mShouldDestroyOnHide = destroys; }
};
