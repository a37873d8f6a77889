// Keeps the ships' models of the lobby: the one on the stage and some that were, those in a window's slots, and those
// that lie in the port. Who keeps a loader holds a Ref.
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

    static LobbyShipManager* Current();  // the port's; null in another main scene
    void Init() { Dispose(); }
    void Dispose();  // it can be used again

    // --- The ship on the stage. All who wait hear of the one that was asked for last, when she is whole.
    void LoadShip(const Ship& shipItemData, OnLoaded onLoaded, bool loadByShipId = false, int specifiedLodLevel = -1);
    void LoadShipAndNationScene(const Ship& shipItemData, OnLoaded onShipLoaded,
                                AdditiveSceneManager::OnDone onSceneLoaded, bool useGacha = false);
    void LoadShipNationScene(int nation, AdditiveSceneManager::OnDone onDone, bool useGacha = false);
    static int GetShipId(const ShipItemData* shipItemData);  // plain ships of one kind share a model
    void DisposedShip(const ShipItemData* shipItemData, bool isRelyShipId);
    void Collect();  // hides her
    void SpawnEffect(LobbyShipEffectType effectType) const;

    // --- These take their level of detail from the distance.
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
