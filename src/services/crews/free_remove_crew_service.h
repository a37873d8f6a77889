// During an activity, removing crews from ships is free.
#pragma once

#include "services/lobby_session_service.h"

struct ActivityInfo;

class FreeRemoveCrewService : public LobbySessionService {
public:
    void ClearOnLogout() override { mCurrentActivityInfo = {}; }

    void InitCurrentFreeRemoveActivity();  // call it before IsCurrentFreeRemoveCrewActivityOpen
    bool IsCurrentFreeRemoveCrewActivityOpen() const;

private:
    Ref<ActivityInfo> mCurrentActivityInfo;
};
