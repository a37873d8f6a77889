/*
 * Keeps ship models in three separate pools: those for the stage, those for UI slots and those for
 * the port. LoadShip reuses stage models and tells the camera controller the size of the latest
 * one when it is done. The UI and the port go through LoadIntoPlace, which keeps or replaces the
 * model under a key. Releasing a model takes its loader out of the pool at once but destroys it
 * later.
 */
#include "scenes/ships/lobby_ship_manager.h"

#include "battle/presentation/game_pool_manager.h"
#include "battle/ships/ship_layers.h"
#include "config/ship_info_raw.h"
#include "engine/scene/object_tools.h"
#include "framework/assets/asset_paths.h"
#include "items/ship_item_data.h"
#include "scenes/lobby_scene_view.h"
#include "scenes/ships/lobby_ship_camera_controller.h"

namespace {

// Indexed by the value of LobbyShipEffectType in SpawnEffect, so the order must match that enum.
constexpr const char* EffectNames[] = {"FX_Ship_Rankup", "FX_Ship_Update", "FX_Ship_AscendUp", "FX_Ship_BlessingUp"};

uint64_t UniqueIdOf(const ShipItemData* ship) { return ship ? ship->Id() : 0; }

int CacheKeyOf(const ShipItemData* ship, bool byShipId) {
    return byShipId ? static_cast<int>(UniqueIdOf(ship)) : LobbyShipManager::GetShipId(ship);
}

// Delete the loader later, because this may be called from its own callback. Don't reuse loaders, because a Ref to one
// must never refer to another ship.
void ReleaseLoader(auto& loaders, const auto& key) {
    // The entry leaves the map before it is recycled, so nothing finds a half-released loader. The
    // key may be a reference into the entry, as in ReleaseLoaders, so it must not be used after
    // the entry is gone.
    const auto entry = loaders.extract(key);
    if (!entry) return;
    entry.mapped()->Recycle();
    DestroyLater(std::move(entry.mapped()));
}

void ReleaseLoaders(auto& loaders) {
    while (!loaders.empty()) ReleaseLoader(loaders, loaders.begin()->first);
}

// Keeps the model if it already shows the same ship.
void LoadIntoPlace(auto& loaders, const auto& key, const LobbyShipLoader::Ship& ship, void (*prepare)(LobbyShipLoader&),
                   LobbyShipLoader::OnLoaded onLoaded) {
    if (const auto found = loaders.find(key); found != loaders.end()) {
        const ShipItemData* shown = found->second->ShipItemData().get();
        // The configuration is compared too, because the same item may have changed its model. A
        // null ship never matches and is loaded again.
        if (ship && shown && shown->Id() == ship->Id() && shown->ShipCfgId() == ship->ShipCfgId())
            return found->second->WhenDone(onLoaded);
        ReleaseLoader(loaders, key);
    }
    LobbyShipLoader& loader = *(loaders[key] = std::make_unique<LobbyShipLoader>());
    // The preparation belongs to the load and is not repeated when a model is kept. FitForPort
    // relies on this, because it multiplies the scale: a ship_scale of 1.2 applied twice would
    // give 1.44.
    const auto onDone = Unguarded([prepare, onLoaded](LobbyShipLoader& loaded) {
        if (loaded.ShipConfig()) prepare(loaded);
        onLoaded(loaded);
    });
    loader.Load(ship, onDone, -1);
}

void PlayIdleAnimation(LobbyShipLoader& loader) {
    loader.Controller()->PlayAnimation(ShipAnimTypes::IDLE, 0, 0, false);
}

void FitForPort(LobbyShipLoader& loader) {
    // Replaces the stage's layer, which the loader has set if a stage exists.
    SetLayerRecursively(*loader.ShipGo(), ShipLayers::SHIP_OBJECT);
    SceneObject* model = loader.Controller()->ShipModeRoot();
    if (model && loader.ShipItemData())
        model->SetLocalScale(model->LocalScale() * loader.ShipItemData()->ShipInfoRaw()->ship_scale);
}

}  // namespace

LobbyShipManager* LobbyShipManager::Current() {
    const auto* lobby = LobbySceneView::Current();
    return lobby ? lobby->ShipManager() : nullptr;
}

void LobbyShipManager::Dispose() {
    ReleaseLoaders(mShipLoaders);
    DisposeShipsForUI();
    DisposeShipsForLobby();
    // Callbacks that are still waiting are dropped without being called.
    mShipLoadedAction.clear();
}

int LobbyShipManager::GetShipId(const ShipItemData* shipItemData) {
    if (!shipItemData) return 0;
    const auto id = static_cast<int>(shipItemData->Id());
    const ShipCustomizationData* dress = shipItemData->CustomizationData();
    // A customised ship has its own model under its positive item id. Others share one model per
    // configuration under the negated id, so that the two kinds of key can't collide:
    // configuration 1001 gives -1001.
    return id != 0 && dress && !dress->IsEmpty() ? id : -shipItemData->ShipCfgId();
}

void LobbyShipManager::LoadShip(const Ship& shipItemData, OnLoaded onLoaded, bool loadByShipId, int specifiedLodLevel) {
    // Must come before `slot` is taken, because clearing could remove the very entry that the
    // reference points to.
    SmartClearShipPool();
    auto& slot = mShipLoaders[CacheKeyOf(shipItemData.get(), loadByShipId)];
    // Hides the previous ship unless it is the one asked for. Loading by ship id leaves it
    // visible.
    if (!loadByShipId && mLastShipLoader != slot.get()) Collect();
    // Callbacks wait here and not in the loader. If ship B is requested while A still loads, A's
    // callback runs together with B's, and both receive B.
    mShipLoadedAction.push_back(std::move(onLoaded));

    const bool isNew = !slot;
    if (isNew) slot = std::make_unique<LobbyShipLoader>();
    // Set before the load starts, because OnCurrentShipLoaded compares against it and Reload may
    // call back immediately.
    mLastShipLoader = slot.get();
    const auto onDone = Guard(this, &LobbyShipManager::OnCurrentShipLoaded);
    if (isNew) slot->Load(shipItemData, onDone, specifiedLodLevel);
    else slot->Reload(onDone);
}

void LobbyShipManager::OnCurrentShipLoaded(LobbyShipLoader& loader) {
    if (loader.ShipConfig()) PlayIdleAnimation(loader);
    // A ship that was overtaken by a later request must neither change the camera nor use up the
    // waiting callbacks.
    if (&loader != mLastShipLoader) return;
    auto* stage = LobbyShipCameraController::Instance();
    if (const ShipConfig* config = loader.ShipConfig(); config && stage) {
        // The size comes first, because the camera setup calculates with it. While the stage is
        // inactive, only the size is stored.
        stage->SetShipMeshSize(config->ShipMeshSize);
        if (stage->Owner().IsActive()) stage->SetupShipCameraConfig(config->ShipSizeType);
    }
    for (const OnLoaded& onLoaded : std::exchange(mShipLoadedAction, {})) onLoaded(loader);
}

void LobbyShipManager::SmartClearShipPool() {
    if (mShipLoaders.size() <= MAX_SHIP_POOL_SIZE) return;
    const auto timesShown = [](const auto& entry) { return entry.second->LoadedTimes(); };
    // Releases the models with the fewest requests. The number released at once must not exceed
    // MAX_SHIP_POOL_SIZE + 1, or min_element could run on an empty pool.
    for (size_t i = 0; i < PER_DISPOSE_SHIP_NUM_ONCE; ++i)
        ReleaseLoader(mShipLoaders, std::ranges::min_element(mShipLoaders, {}, timesShown)->first);
}

void LobbyShipManager::LoadShipAndNationScene(const Ship& shipItemData, OnLoaded onShipLoaded,
                                              AdditiveSceneManager::OnDone onSceneLoaded, bool useGacha) {
    LoadShip(shipItemData, std::move(onShipLoaded), false, 0);
    LoadShipNationScene(shipItemData ? shipItemData->ShipInfoRaw()->nation : 0, std::move(onSceneLoaded), useGacha);
}

// Ignores the nation, because all nations share one scene.
void LobbyShipManager::LoadShipNationScene(int, AdditiveSceneManager::OnDone onDone, bool useGacha) {
    const int number = useGacha ? UNIVERSAL_NATION_SCENE_GACHA : UNIVERSAL_NATION_SCENE;
    AdditiveSceneManager::Instance().LoadScene(fmt::format("Nation_{}", number), true, std::move(onDone));
}

void LobbyShipManager::DisposedShip(const ShipItemData* shipItemData, bool isRelyShipId) {
    ReleaseLoader(mShipLoaders, CacheKeyOf(shipItemData, isRelyShipId));
}

void LobbyShipManager::Collect() {
    // The ship is only hidden and stays in the pool, so LoadShip can bring it back with Reload.
    if (mLastShipLoader) mLastShipLoader->SetActive(false, true);
}

void LobbyShipManager::SpawnEffect(LobbyShipEffectType effectType) const {
    const SceneObject* ship = mLastShipLoader ? mLastShipLoader->ShipGo() : nullptr;
    if (!ship || !GamePoolManager::Instance()) return;
    const auto path = std::string(GlobalDefine::SHIP_EFFECT_BASE_PATH) + EffectNames[static_cast<int>(effectType)];
    GamePoolManager::Instance()->SpawnAsync(path, ship->Position(), ship->Rotation(), nullptr, SpawnPoolType::Default,
                                            {});
}

void LobbyShipManager::LoadShipForUI(int slotIndex, const Ship& shipItemData, OnLoaded onLoaded) {
    LoadIntoPlace(mUIShipLoaderList, slotIndex, shipItemData, PlayIdleAnimation, std::move(onLoaded));
}

void LobbyShipManager::DisposeShipForUI(int slotIndex) { ReleaseLoader(mUIShipLoaderList, slotIndex); }
void LobbyShipManager::DisposeShipsForUI() { ReleaseLoaders(mUIShipLoaderList); }

void LobbyShipManager::LoadShipForLobby(const Ship& shipItemData, OnLoaded onLoaded) {
    // The address serves as the key. The loader shares ownership of the item, so the address can't
    // pass to another ship while the entry exists.
    LoadIntoPlace(mLobbySceneShipLoaderList, shipItemData.get(), shipItemData, FitForPort, std::move(onLoaded));
}

void LobbyShipManager::DisposeShipForLobby(const ShipItemData* shipItemData) {
    ReleaseLoader(mLobbySceneShipLoaderList, shipItemData);
}

void LobbyShipManager::DisposeShipsForLobby() { ReleaseLoaders(mLobbySceneShipLoaderList); }
