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

    Vector2 GetScreenPosition() const;  // in UI units
    bool IsVisible() const;             // false if the map is not loaded
};

class ExpeditionWindowProxy : public GameProxy {
public:
    using GameProxy::GameProxy;

    void Init() override;
    void InitExpedition();  // call when the map is loaded
    void SetItemState();
    const std::vector<ExpeditionItemModel>& ExpeditionItemModels() const { return mLevels; }

private:
    std::vector<ExpeditionItemModel> mLevels;
};
