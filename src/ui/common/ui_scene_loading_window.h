// The picture and the progress bar that are seen while a scene loads.
#pragma once

#include "ui/framework/ui_window.h"

struct ISceneLoading {
    virtual ~ISceneLoading() = default;
    virtual void OnUpdateProgress(float progress) = 0;  // 0 to 1
};

class UISceneLoadingWindow : public UIWindow, public ISceneLoading {
public:
    explicit UISceneLoadingWindow(std::string url);
    void SetProgress(float progress);
    void OnUpdateProgress(float progress) override { SetProgress(progress); }

private:
    void OnShow() override;
};
