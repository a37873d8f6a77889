// While its activity runs, crews come ashore for nothing. Who prices a removal calls both functions, in this order.
#pragma once

#include "services/lobby_session_service.h"

struct ActivityInfo;

class FreeRemoveCrewService : public LobbySessionService {
public:
    void ClearOnLogout() override { mCurrentActivityInfo = {}; }

    void InitCurrentFreeRemoveActivity();  // one that is still open stays
    bool IsCurrentFreeRemoveCrewActivityOpen() const;

private:
    Ref<ActivityInfo> mCurrentActivityInfo;
};
