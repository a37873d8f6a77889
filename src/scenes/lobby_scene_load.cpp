#include "scenes/lobby_scene_load.h"

#include "services/activities/activity_service.h"
#include "services/profile/user_service.h"
#include "services/raid/pvp_service.h"
#include "services/service_manager.h"

LobbySceneLoad::LobbySceneLoad(std::string sceneName) : SceneLoadBase(std::move(sceneName)) {
    const ServiceManager& services = ServiceManager::Instance();
    RegisterPostLoad(Unguarded([&services](Callback<void(float)> onProgress) {
        services.GetService<ActivityService>()->SendReloadActivityDataReqMsg(
            Unguarded([onProgress] { onProgress(1); }));
    }));
    RegisterPostLoad(Unguarded([&services](Callback<void(float)> onProgress) {
        const uint64_t player = services.GetService<UserService>()->Data().UserInfo.player_id();
        services.GetService<PvpService>()->SendLoadPvpInfoReqMsgWithCallback(
            player, Unguarded([onProgress] { onProgress(1); }));
    }));
}

// The view hides the loading screen when it is ready.
void LobbySceneLoad::OnAllLoaded() {
    LetGoOfLoadingWindow();
    EnterSceneView();
}
