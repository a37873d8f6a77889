// The login scene: the version check, and then the login window.
#pragma once

#include "base/task.h"
#include "ui/framework/scene_view.h"

class LoginSceneView : public SceneView {
public:
    // The client is up to date. After an update the check begins anew, with what is new.
    void OnDownloadVersionCompleted(bool isNew);

private:
    void BeginInit() override;
    void BeginExit() override;
    Task<> InitAudio();
    Task<> ShowLoginWindow();
};
