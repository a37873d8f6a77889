/*
 * Builds the list of level models that the expedition map draws and keeps their states up to date.
 * InitExpedition pairs each configured level with its 3D position from the scene anchor and works
 * out its state. SetItemState later recomputes the states alone and leaves the positions as they
 * are. Screen position and visibility are not stored but asked from the current anchor on every
 * call.
 */
#include "ui/expedition/expedition_window_proxy.h"

#include "config/novice_expedition_raw.h"
#include "scenes/expedition_items_anchor.h"
#include "services/expedition/expedition_service.h"
#include "services/service_manager.h"

namespace {

// Rows are compared by address, so the argument must be the row object from the config table, not
// a copy. When no next level is set, the first row of the table counts as the next one.
ExpeditionState GetExpeditionState(const novice_expedition_raw& level) {
    const ExpeditionData& expedition = Service<ExpeditionService>().ExpeditionData();
    if (expedition.IsWon(level)) return ExpeditionState::Done;
    const auto* next = expedition.NextExpeditionLevel;
    return &level == (next ? next : novice_expedition_raw::GetDataList().front()) ? ExpeditionState::Current
                                                                                  : ExpeditionState::Locked;
}

}  // namespace

Vector2 ExpeditionItemModel::GetScreenPosition() const {
    const auto* map = ExpeditionItemsAnchor::Instance();
    return map ? map->GetScreenPos(Position3D) : Vector2(0);
}

bool ExpeditionItemModel::IsVisible() const {
    const auto* map = ExpeditionItemsAnchor::Instance();
    return map && map->IsVisiblePoint(Position3D);
}

void ExpeditionWindowProxy::Init() {
    Service<ExpeditionService>().OnExpeditionBattleFinishRsp.Add(this, [this](const auto&) { SetItemState(); });
}

void ExpeditionWindowProxy::InitExpedition() {
    mLevels.clear();
    const auto* map = ExpeditionItemsAnchor::Instance();
    // The list was cleared above, so without a loaded map it stays empty.
    if (!map) return;
    const auto& levels = novice_expedition_raw::GetDataList();
    for (const novice_expedition_raw* level : levels)
        mLevels.push_back(
            {level, map->GetItemPosition3D(level->id, level == levels.back()), GetExpeditionState(*level)});
}

void ExpeditionWindowProxy::SetItemState() {
    for (ExpeditionItemModel& level : mLevels) level.State = GetExpeditionState(*level.ExpeditionItemRaw);
}
