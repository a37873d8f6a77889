// The levels on the expedition's map: where each stands, and whether the player may sail there.
#pragma once

#include <vector>

#include "engine/math.h"
#include "ui/framework/game_proxy.h"

struct novice_expedition_raw;

enum class ExpeditionState { Current, Locked, Done };

struct ExpeditionItemModel {
    const novice_expedition_raw* ExpeditionItemRaw;
    Vector3 Position3D;
    ExpeditionState State;

    Vector2 GetScreenPosition() const;  // in units of the UI
    bool IsVisible() const;             // never without the map
};

class ExpeditionWindowProxy : public GameProxy {
public:
    using GameProxy::GameProxy;

    void Init() override;
    void InitExpedition();  // on the map, which has come
    void SetItemState();
    const std::vector<ExpeditionItemModel>& ExpeditionItemModels() const { return mLevels; }

private:
    std::vector<ExpeditionItemModel> mLevels;
};
