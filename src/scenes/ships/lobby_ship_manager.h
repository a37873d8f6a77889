// Keeps the ship models on the stage, in windows and in the port. Refer to a loader only by Ref.
#pragma once

#include <map>

#include "scenes/additive_scene_manager.h"
#include "scenes/ships/lobby_ship_loader.h"

enum class LobbyShipEffectType { RankUp, LevelUp, AscendUp, BlessingUp };

class LobbyShipManager : public Tracked {
public:
    using Ship = LobbyShipLoader::Ship;
    using OnLoaded = LobbyShipLoader::OnLoaded;
    static constexpr size_t MAX_SHIP_POOL_SIZE = 6, PER_DISPOSE_SHIP_NUM_ONCE = 3;
    static constexpr int UNIVERSAL_NATION_SCENE = 6, UNIVERSAL_NATION_SCENE_GACHA = 2;

    static LobbyShipManager* Current();  // null unless the port is the main scene
    void Init() { Dispose(); }
    void Dispose();  // the manager can be used again afterwards

    // --- The ship on the stage. All pending callbacks receive the last requested ship, once it is complete.
    void LoadShip(const Ship& shipItemData, OnLoaded onLoaded, bool loadByShipId = false, int specifiedLodLevel = -1);
    void LoadShipAndNationScene(const Ship& shipItemData, OnLoaded onShipLoaded,
                                AdditiveSceneManager::OnDone onSceneLoaded, bool useGacha = false);
    void LoadShipNationScene(int nation, AdditiveSceneManager::OnDone onDone, bool useGacha = false);
    static int GetShipId(const ShipItemData* shipItemData);  // uncustomised ships of one kind share a model
    void DisposedShip(const ShipItemData* shipItemData, bool isRelyShipId);
    void Collect();  // hides the ship
    void SpawnEffect(LobbyShipEffectType effectType) const;

    // --- These choose their level of detail by distance.
    void LoadShipForUI(int slotIndex, const Ship& shipItemData, OnLoaded onLoaded);
    void DisposeShipForUI(int slotIndex);
    void DisposeShipsForUI();
    void LoadShipForLobby(const Ship& shipItemData, OnLoaded onLoaded);
    void DisposeShipForLobby(const ShipItemData* shipItemData);
    void DisposeShipsForLobby();

private:
    template <class Key>
    using Loaders = std::map<Key, std::unique_ptr<LobbyShipLoader>>;

    void SmartClearShipPool();
    void OnCurrentShipLoaded(LobbyShipLoader& loader);

    Loaders<int> mShipLoaders, mUIShipLoaderList;
    Loaders<const ShipItemData*> mLobbySceneShipLoaderList;
    Ref<LobbyShipLoader> mLastShipLoader;
    std::vector<OnLoaded> mShipLoadedAction;
};
