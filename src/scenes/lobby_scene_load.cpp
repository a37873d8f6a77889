#include "scenes/lobby_scene_load.h"

#include "base/gathered.h"
#include "base/task.h"
#include "scenes/scene_load_manager.h"
#include "scenes/scene_view_define.h"
#include "services/activities/activity_service.h"
#include "services/payments/platform_store_manager.h"
#include "services/profile/user_service.h"
#include "services/raid/pvp_service.h"
#include "services/service_manager.h"

namespace {

constexpr double kLongestWaitForStore = 10;  // seconds

void LoadActivitiesAndRaid(Callback<void(float)> onProgress) {
    const Unguarded onAnswer([onProgress, missing = std::make_shared<int>(2)] {
        if (--*missing == 0) onProgress(1);
    });
    Service<ActivityService>().SendReloadActivityDataReqMsg(onAnswer);
    Service<PvpService>().SendLoadPvpInfoReqMsgWithCallback(Service<UserService>().Data().UserInfo.player_id(),
                                                            onAnswer);
}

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
    RegisterPostLoad(Unguarded([](Callback<void(float)> onProgress) { LoadActivitiesAndRaid(std::move(onProgress)); }));
    RegisterPostLoad(Unguarded([](Callback<void(float)> onProgress) { WaitForPlatformStore(std::move(onProgress)); }));
}

// The view hides the loading screen when it is ready.
void LobbySceneLoad::OnAllLoaded() {
    LetGoOfLoadingWindow();
    EnterSceneView();
}

GATHERED(SceneLoadManager& manager) { manager.AddClass<LobbySceneLoad>({SceneViewDefine::Lobby}); }
