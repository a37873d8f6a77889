// The login scene: the version check, and then the login window.
#pragma once

#include "base/task.h"
#include "ui/framework/scene_view.h"

class LoginSceneView : public SceneView {
public:
    void OnDownloadVersionCompleted(bool isNew);  // after an update the check begins anew

private:
    void BeginInit() override;
    void ShowDownloadVersionWindow();
    Task<> ShowLoginWindow();
};
