/*
 * Fills the markers of the tower's floors and keeps them over their points on the map. SetData
 * copies the floor's model, and the type of the layout selects the ShowFloor overload that fills
 * the texts and rewards. Taps and the placement in LateUpdate then work from that copy. A new kind
 * of marker needs its own ShowFloor overload and an instantiation at the end.
 */
#include "ui/doom_tower/info_views.h"

#include "config/battle_npc_raw.h"
#include "config/item_package_raw.h"
#include "config/l_levels_raw.h"
#include "config/loc.h"
#include "config/ship_info_raw.h"
#include "items/item_kinds.h"
#include "scenes/battle_mode_map.h"
#include "ui/common/items/item_in_loader.h"
#include "ui/common/toast.h"
#include "ui/lobby/UI_ExpeditionBoss_Item.h"
#include "ui/lobby/UI_ExpeditionCommon_Item.h"
#include "ui/lobby/UI_ExpeditionSpecial_Item.h"
#include "ui/modes/map_window.h"

namespace {

const item_package_raw& Package(int id) { return Need(item_package_raw::GetData(id), "reward of a floor"); }

void ShowFloor(lobby::UI_ExpeditionCommon_Item& marker, const DoomTowerItemModel& floor) {
    marker.m_Level->SetText(Loc<l_levels_raw>(floor.levelInfoRaw->name_abbr));
    ShowItemIn(*marker.m_LevelReward_0, Package(floor.levelInfoRaw->first_win_reward).item1_id);
}

void ShowFloor(lobby::UI_ExpeditionBoss_Item& marker, const DoomTowerItemModel& floor) {
    const doomtower_level_raw& level = *floor.levelInfoRaw;
    // A boss floor that is done offers its repeat reward, in the boss slot alone. Before that, the
    // first victory's two items fill both slots.
    if (floor.State == EDoomTowerState::Done) {
        ShowItemIn(*marker.m_BosslReward, Package(level.repeat_win_reward).item1_id);
    } else {
        ShowItemIn(*marker.m_LevelReward_0, Package(level.first_win_reward).item1_id);
        ShowItemIn(*marker.m_BosslReward, Package(level.first_win_reward).item2_id);
    }
    const battle_npc_raw& boss = Need(battle_npc_raw::GetData(level.show_boss_ship), "boss of a floor");
    const ship_info_raw& ship = Need(ship_info_raw::GetData(boss.ship), "ship of a boss");
    marker.m_ShipColorIcon->SetUrl(ship.ShipColorIconPath());
    marker.m_ShipTypeIcon->SetUrl(ship.ShipTypeIconPath());
    marker.m_BossIcon->SetUrl(ship.LargeIconPath());
    marker.m_LvNumber->SetText(std::to_string(boss.ship_lv));
}

void ShowFloor(lobby::UI_ExpeditionSpecial_Item& marker, const DoomTowerItemModel& floor) {
    marker.m_Level->SetText(Loc<l_levels_raw>(floor.levelInfoRaw->name_abbr));
    const auto& drops = floor.levelInfoRaw->special_drop_show;
    const bool areTwo = drops.size() >= 2;
    // With fewer than two drops both slots get 0, so a single configured drop isn't shown either.
    if (!areTwo) LogError("Wrong config for special_drop_show for DoomTower level: {}", floor.levelInfoRaw->id);
    ShowItemIn(*marker.m_LevelReward_0, areTwo ? drops[0] : 0);
    ShowItemIn(*marker.m_LevelReward_1, areTwo ? drops[1] : 0);
}

}  // namespace

MarkerLook LookAtDistance(float distance) {
    // Distances are negative in front of the camera: -40 gives far = 0 and -70 gives 1. At -55,
    // far is 0.5, so the scale is 0.775 and the marker stays opaque. At -64, far is 0.8, the scale
    // is 0.7 and the opacity 0.36. The opacity thus jumps down once far passes 0.7 instead of
    // fading from 1.
    const float far = std::clamp((distance + 40) / -30, 0.0f, 1.0f);
    return {0.9f - 0.25f * far, far > 0.7f ? 1 - 0.8f * far : 1};
}

template <class Layout>
void UIDoomTowerInfoView<Layout>::Init() {
    this->mMain->onClick.Add(this, &UIDoomTowerInfoView::OnItemClick);
}

template <class Layout>
void UIDoomTowerInfoView<Layout>::SetData(const DoomTowerItemModel& itemModel) {
    // The copy has to be stored before UpdateState, which reads the state from it and not from the
    // argument.
    mLevelModel = itemModel;
    this->mMain->SetName(std::to_string(itemModel.levelInfoRaw->id));
    InitData(itemModel);
    UpdateState();
}

template <class Layout>
void UIDoomTowerInfoView<Layout>::InitData(const DoomTowerItemModel& itemModel) {
    ShowFloor(*this->mMain, itemModel);
}

template <class Layout>
void UIDoomTowerInfoView<Layout>::UpdateState() {
    // The enum's value is used as the page number, so the order of EDoomTowerState must match the
    // layout's pages.
    this->mMain->m_c1->SetSelectedIndex(static_cast<int>(mLevelModel.State));
}

template <class Layout>
void UIDoomTowerInfoView<Layout>::OnItemClick(ui::EventContext& context) {
    // Keeps the tap from also triggering click handlers of the marker's parents, even if the floor
    // is locked.
    context.StopPropagation();
    if (mLevelModel.State == EDoomTowerState::Locked) return Toast::ShowLocId("LOC_DOOMTOWER_LEVEL_LOCKED");
    OnClick(mLevelModel);
}

template <class Layout>
void UIDoomTowerInfoView<Layout>::LateUpdate() {
    // A floor without a point on the map keeps its last position, size and opacity.
    if (!mLevelModel.PointConfig) return;
    const MarkerLook look = LookAtDistance(mLevelModel.PointConfig->GetDistanceToCamera().z);
    PlaceOverPoint(*this->mMain, *mLevelModel.PointConfig);
    this->mMain->SetScale(look.scale);
    this->mMain->SetAlpha(look.alpha);
}

// The template's members are defined in this source file, so other files can link only to the
// layouts instantiated here.
template class UIDoomTowerInfoView<lobby::UI_ExpeditionCommon_Item>;
template class UIDoomTowerInfoView<lobby::UI_ExpeditionBoss_Item>;
template class UIDoomTowerInfoView<lobby::UI_ExpeditionSpecial_Item>;
