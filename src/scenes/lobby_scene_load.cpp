/*
 * Adds two waits to the loading of the port: one for the answers about activities and raids, the
 * other for the platform's store. Both poll a condition once per frame and report completion even
 * when time runs out, so a silent server or store delays the player but does not lock them out.
 */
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

// Waits until isThere returns true, but at most 10 seconds, then reports completion.
Task<> AwaitForAWhile(std::function<bool()> isThere, Callback<void(float)> onProgress) {
    constexpr double kLongestWait = 10;  // seconds
    const double end = Clock::Instance().real.Now() + kLongestWait;
    while (!isThere() && Clock::Instance().real.Now() < end) co_await NextFrame();
    onProgress(1);
}

void LoadActivitiesAndRaid(Callback<void(float)> onProgress) {
    // Shared with the callbacks because an answer may come after the wait has given up, when this
    // function has long returned.
    const auto missing = std::make_shared<int>(2);
    const Unguarded onAnswer([missing] { --*missing; });
    Service<ActivityService>().SendReloadActivityDataReqMsg(onAnswer);
    Service<PvpService>().SendLoadPvpInfoReqMsgWithCallback(Service<UserService>().Data().UserInfo.player_id(),
                                                            onAnswer);
    AwaitForAWhile([missing] { return *missing == 0; }, std::move(onProgress));
}

void WaitForPlatformStore(Callback<void(float)> onProgress) {
    const PlatformStoreBase& store = PlatformStoreManager::Instance().Store();
    // A store without purchases counts as ready at once; otherwise any result but None ends the
    // wait, including a failed one. The lambda outlives this function, so it may refer to the
    // store object but not to local variables.
    const auto isReady = [&] { return !store.PurchaseEnable() || store.InitStoreRet() != PlatformStoreRet::None; };
    AwaitForAWhile(isReady, std::move(onProgress));
}

}  // namespace

LobbySceneLoad::LobbySceneLoad(std::string sceneName) : SceneLoadBase(std::move(sceneName)) {
    RegisterPostLoad(Unguarded([](Callback<void(float)> onProgress) { LoadActivitiesAndRaid(std::move(onProgress)); }));
    RegisterPostLoad(Unguarded([](Callback<void(float)> onProgress) { WaitForPlatformStore(std::move(onProgress)); }));
}

// The LobbySceneView hides the loading screen when it is ready.
void LobbySceneLoad::OnAllLoaded() {
    LetGoOfLoadingWindow();
    EnterSceneView();
}

GATHERED(SceneLoadManager& manager) { manager.AddClass<LobbySceneLoad>({SceneViewDefine::Lobby}); }
