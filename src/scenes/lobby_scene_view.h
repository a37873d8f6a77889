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

    // --- What is gained in tournaments pops up, or waits while a summons has the screen.
    void OnTourScoreChanged(int score);
    void PausePopTournamentScore() { mHoldsRewardsBack = true; }
    void ResumeAndPopCacheTournamentScore();
    void ShowGained(const std::shared_ptr<CommonItemData>& item);  // once no summons plays

    void Update() override;
    void LateUpdate() override;

private:
    void BeginInit() override;
    void BeginExit() override;
    Task<> EnterBattle(const Tracked& way);
    Task<> ReturnFromBattle(const Tracked& way, bool backToLobbyWindow, Callback<void()> callback);
    void DisposeBattle(::BattleSceneView* view);
    const Tracked& NewWay();

    std::shared_ptr<LobbyShipManager> mLobbyShipManager;
    std::shared_ptr<::LobbySceneShipManager> mLobbySceneShipManager;
    AssetLoadKit mAssetLoadKit;
    ::BattleSceneView* mBattleSceneView = nullptr;
    std::shared_ptr<AdditiveSceneLoadTask> mBattleAdditiveSceneLoadTask;
    std::unique_ptr<Tracked> mWay;  // into a battle or out of it; its steps end with it
    bool mHoldsRewardsBack = false;
    std::vector<std::shared_ptr<CommonItemData>> mRewardsHeldBack;
    int mTournamentScoreCache = 0;
};
