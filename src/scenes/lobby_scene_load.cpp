#include "scenes/lobby_scene_load.h"

#include "base/task.h"
#include "services/activities/activity_service.h"
#include "services/payments/platform_store_manager.h"
#include "services/profile/user_service.h"
#include "services/raid/pvp_service.h"
#include "services/service_manager.h"

namespace {

constexpr double kLongestWaitForStore = 10;  // seconds

Task<> WaitForPlatformStore(Callback<void(float)> onProgress) {
    const PlatformStoreBase& store = PlatformStoreManager::Instance().Store();
    const double end = Clock::Instance().real.Now() + kLongestWaitForStore;
    while (store.PurchaseEnable() && store.InitStoreRet() == PlatformStoreRet::None &&
           Clock::Instance().real.Now() < end)
        co_await NextFrame();
    onProgress(1);
}

}  // namespace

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
    RegisterPostLoad(Unguarded([](Callback<void(float)> onProgress) { WaitForPlatformStore(std::move(onProgress)); }));
}

// The view hides the loading screen when it is ready.
void LobbySceneLoad::OnAllLoaded() {
    LetGoOfLoadingWindow();
    EnterSceneView();
}
