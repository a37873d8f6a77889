/*
 * Caches the free-removal activity and looks it up again only when none is held or its time has
 * run out, so the open check itself never searches.
 */
#include "services/crews/free_remove_crew_service.h"

#include "services/activities/activity_service.h"
#include "services/service_manager.h"

void FreeRemoveCrewService::InitCurrentFreeRemoveActivity() {
    if (!IsCurrentFreeRemoveCrewActivityOpen())
        mCurrentActivityInfo = Service<ActivityService>().GetFreeRemoveCrewActivity();
}

bool FreeRemoveCrewService::IsCurrentFreeRemoveCrewActivityOpen() const {
    return mCurrentActivityInfo && mCurrentActivityInfo->EndLeftTime() > 0;
}

SERVICE(FreeRemoveCrewService, 50)
