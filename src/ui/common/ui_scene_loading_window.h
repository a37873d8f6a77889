/*
 * Declares the scene loading window and the interface through which it receives progress, so that
 * code reporting progress needs to know only ISceneLoading.
 */
#pragma once

#include "ui/framework/ui_window.h"

namespace common {
class UI_SceneLoading;
}

struct ISceneLoading {
    virtual ~ISceneLoading() = default;
    virtual void OnUpdateProgress(float progress) = 0;  // 0 to 1
};

class UISceneLoadingWindow : public WindowOf<common::UI_SceneLoading>, public ISceneLoading {
public:
    UISceneLoadingWindow();
    void SetProgress(float progress);
    void OnUpdateProgress(float progress) override { SetProgress(progress); }

private:
    void OnShow() override;
};
