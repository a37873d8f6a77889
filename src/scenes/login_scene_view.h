// The login scene, with the version check and the login window.
#pragma once

#include "base/task.h"
#include "ui/framework/scene_view.h"

class LoginSceneView : public SceneView {
public:
    // Called when the client is up to date. After an update the check restarts with the new content.
    void OnDownloadVersionCompleted(bool isNew);

private:
    void BeginInit() override;
    void BeginExit() override;
    Task<> InitAudio();
    Task<> ShowLoginWindow();
};
