/*
 * Declares the floor model and the proxy that shares a list of them with the map window.
 * InitDoomTower replaces the list and raises the event; the getter gives the latest result between
 * calls.
 */
#pragma once

#include "config/doomtower_level_raw.h"
#include "services/doom_tower/doom_tower_data.h"
#include "ui/framework/while_shown.h"

class BattleModeScenePointConfig;

enum class EDoomTowerState { Current, Locked, Done };

struct DoomTowerItemModel {
    const doomtower_level_raw* levelInfoRaw = nullptr;
    Ref<BattleModeScenePointConfig> PointConfig;
    EDoomTowerState State = EDoomTowerState::Locked;
};

class DoomTowerWindowProxy : public GameProxy {
public:
    using GameProxy::GameProxy;

    void InitDoomTower();
    // Refers to the live list, whose elements are replaced by the next InitDoomTower.
    const std::vector<DoomTowerItemModel>& DoomTowerItemModels() const { return mDoomTowerItemModels; }

    Event<const std::vector<DoomTowerItemModel>&> OnInitDoomTowerItems;

private:
    std::vector<DoomTowerItemModel> mDoomTowerItemModels;  // in the order of the points on the map
};
