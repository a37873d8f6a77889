// The port: what belongs to it is made when its scene has loaded, and goes with it.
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
    static LobbySceneView* Current();  // null in another main scene

    LobbyCameraController* MainCamera() const;         // null before the scene is there
    AssetLoadKit& LoadKit() { return mAssetLoadKit; }  // for assets that are needed as long as the port is
    LobbyShipManager* ShipManager() const { return mLobbyShipManager.get(); }
    ::LobbySceneShipManager* LobbySceneShipManager() const { return mLobbySceneShipManager.get(); }

    // --- A battle is fought on top of the port, which stays the current view. See lobby_battle.cpp.
    void StartBattle();  // the latest of the BattleInfoManager
    // Not from inside its rules. Without a battle, or a view given for one, the callback does not come.
    void ExitBattle(bool backToLobbyScene, bool backToLobbyWindow, Callback<void()> callback = {},
                    ::BattleSceneView* battleSceneView = nullptr);
    ::BattleSceneView* BattleSceneView() const { return mBattleSceneView; }  // null outside of one
    AdditiveSceneLoadTask* BattleAdditiveSceneLoadTask() const { return mBattleAdditiveSceneLoadTask.get(); }

    static void Logout();
    static void AbandonBattle(Callback<void()> then);  // of any main scene, and back to nowhere

    // --- What is gained by the way, as in tournaments, pops up when he has seen what he has done: a summons has the
    // screen until it resumes, a result until it closes.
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
    std::unique_ptr<Tracked> mWay;                        // into a battle or out of it; its steps end with it
    std::vector<std::shared_ptr<CommonItemData>> mGains;  // not shown yet
    bool mHoldsGainsBack = false;
    float mFreeForGains = 0;  // for so many seconds
};
