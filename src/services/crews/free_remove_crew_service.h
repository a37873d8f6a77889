// During an activity, removing crews from ships is free. To check this, call InitCurrentFreeRemoveActivity, then
// IsCurrentFreeRemoveCrewActivityOpen.
#pragma once

#include "services/lobby_session_service.h"

struct ActivityInfo;

class FreeRemoveCrewService : public LobbySessionService {
public:
    void ClearOnLogout() override { mCurrentActivityInfo = {}; }

    void InitCurrentFreeRemoveActivity();  // keeps the current activity while it is open
    bool IsCurrentFreeRemoveCrewActivityOpen() const;

private:
    Ref<ActivityInfo> mCurrentActivityInfo;
};
