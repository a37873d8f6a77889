// The view of the port, the game's main scene.
#pragma once

#include "base/task.h"
#include "framework/assets/asset_load_kit.h"
#include "ui/framework/scene_view.h"

class CommonItemData;
class AdditiveSceneLoadTask;
class BattleSceneView;
class LobbyCameraController;
class LobbySceneShipManager;
class LobbyShipManager;

class LobbySceneView : public SceneView {
public:
    static LobbySceneView* Current();  // null unless the port is the main scene

    LobbyCameraController* MainCamera() const;         // null until the scene is loaded
    AssetLoadKit& LoadKit() { return mAssetLoadKit; }  // for assets that are needed as long as the port exists
    LobbyShipManager* ShipManager() const { return mLobbyShipManager.get(); }
    ::LobbySceneShipManager* LobbySceneShipManager() const { return mLobbySceneShipManager.get(); }

    // --- A battle is fought on top of the port, which stays the current view. See lobby_battle.cpp.
    void StartBattle();  // starts the latest battle of the BattleInfoManager
    // Destroys the battle immediately, so don't call this from within the battle's rules. Doesn't call back if there is
    // no battle.
    void ExitBattle(bool backToLobbyScene, bool backToLobbyWindow, Callback<void()> callback = {},
                    ::BattleSceneView* battleSceneView = nullptr);
    ::BattleSceneView* BattleSceneView() const { return mBattleSceneView; }  // null outside of battles
    AdditiveSceneLoadTask* BattleAdditiveSceneLoadTask() const { return mBattleAdditiveSceneLoadTask.get(); }

    static void Logout();
    static void AbandonBattle(Callback<void()> then);  // ends the battle without returning to the port

    // --- Items gained on the side, as in tournaments
    // Shows the points gained in a tournament, after other animations and pop-ups have ended.
    void OnTourScoreChanged(int score);
    void PausePopTournamentScore() { mHoldsGainsBack = true; }
    void ResumeAndPopCacheTournamentScore() { mHoldsGainsBack = false; }
    void ShowGained(std::shared_ptr<CommonItemData> item) { mGains.push_back(std::move(item)); }

    void Update() override;
    void LateUpdate() override;

private:
    void BeginInit() override;
    void BeginExit() override;
    Task<> EnterBattle(const Tracked& way);
    Task<> ReturnFromBattle(const Tracked& way, bool backToLobbyWindow, Callback<void()> callback);
    void DisposeBattle(::BattleSceneView* view);
    const Tracked& NewWay();
    bool IsFreeForGains() const;
    void ShowGains();

    std::shared_ptr<LobbyShipManager> mLobbyShipManager;
    std::shared_ptr<::LobbySceneShipManager> mLobbySceneShipManager;
    AssetLoadKit mAssetLoadKit;
    ::BattleSceneView* mBattleSceneView = nullptr;
    std::shared_ptr<AdditiveSceneLoadTask> mBattleAdditiveSceneLoadTask;
    std::unique_ptr<Tracked> mWay;  // the switch to or from a battle; destroying it stops its coroutines
    std::vector<std::shared_ptr<CommonItemData>> mGains;  // gained items that the player hasn't seen yet
    bool mHoldsGainsBack = false;
    float mFreeForGains = 0;  // seconds for which IsFreeForGains() has been true
};
