// The login scene, with the version check and the login window.
#pragma once

#include "base/task.h"
#include "ui/framework/scene_view.h"

class LoginSceneView : public SceneView {
public:
    // Called after the version check. isNew: an update was installed, so the check starts again.
    void OnDownloadVersionCompleted(bool isNew);

private:
    void BeginInit() override;
    void BeginExit() override;
    Task<> InitAudio();
    Task<> ShowLoginWindow();
};
