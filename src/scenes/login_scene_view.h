// The login scene: the version check, and then the login window.
#pragma once

#include "base/task.h"
#include "ui/framework/scene_view.h"

class LoginSceneView : public SceneView {
public:
    void OnDownloadVersionCompleted();  // the client is up to date

private:
    void BeginInit() override;
    Task<> ShowLoginWindow();
};
