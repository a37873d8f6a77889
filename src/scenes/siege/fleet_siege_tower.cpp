/*
 * Displays one tower in two ways: a marker object in the scene shows its state, and a UI panel
 * shows its name, building, side and defenders. Awake finds the panel, and the other methods reach
 * it through UI(). Without a panel the marker still works, while panel updates and transitions are
 * skipped.
 */
#include "scenes/siege/fleet_siege_tower.h"

#include "base/gathered.h"
#include "config/fleet_pvp_route_raw.h"
#include "engine/scene/prefab.h"
#include "engine/ui/transition.h"
#include "services/profile/user_service.h"
#include "services/service_manager.h"
#include "ui/framework/ui_panel.h"
#include "ui/siege/UI_Component_FleetSiege_Tower.h"
#include "ui/siege/siege_state.h"

void FleetSiegeTower::Awake() { mPanel = Owner().GetComponent<UIPanel>(); }

siege::UI_Component_FleetSiege_Tower* FleetSiegeTower::UI() const {
    return mPanel ? dynamic_cast<siege::UI_Component_FleetSiege_Tower*>(mPanel->UI()) : nullptr;
}

void FleetSiegeTower::Refresh(const FleetSiegeSceneModel::Tower& model, bool isOpponent) {
    // Comes before the check for the panel, because the marker does not need one.
    RefreshState(model.state);
    siege::UI_Component_FleetSiege_Tower* panel = UI();
    if (!panel) return;
    panel->m_title->m_title->SetText(model.name);
    const fleet_pvp_route_raw* row = fleet_pvp_route_raw::GetData(id);
    // Building types are shifted by one, so type 1 selects page 0. Without a building, the page
    // stays as it was.
    if (const auto* building = row ? row->Building_Ref() : nullptr)
        panel->m_c_type->SetSelectedIndex(building->building_type - 1);
    panel->m_c_take->SetSelectedIndex(model.takeOverByMe);
    // The pages must have the order of TowerState: Fall, for example, selects page 2.
    panel->m_c_state->SetSelectedIndex(static_cast<int>(model.state));
    panel->m_c_side->SetSelectedIndex(isOpponent);
    if (model.takeOverByMe) RefreshMyHead();
    panel->m_tag->SetVisible(CanCountDefenders(isOpponent));
    // 2 of 5 gives "[color=bad]2[/color]/5", and 5 of 5 gives "5/5". fmt::runtime is necessary
    // because the format is chosen at run time.
    panel->m_tag->m_title->SetText(
        fmt::format(fmt::runtime(model.deployedSlotNum < model.totalSlotNum ? "[color=bad]{}[/color]/{}" : "{}/{}"),
                    model.deployedSlotNum, model.totalSlotNum));
}

void FleetSiegeTower::RefreshMyHead() {
    const auto& card = Service<UserService>().PlayerCardInfo();
    if (siege::UI_Component_FleetSiege_Tower* panel = UI(); panel && card)
        panel->m_player->SetData(card->CardInfo.brief());
}

void FleetSiegeTower::RefreshState(FleetSiegeSceneModel::TowerState state) {
    using State = FleetSiegeSceneModel::TowerState;
    // Hides both markers first, so that at most one is visible. None and Dissable show neither.
    ResetObjects();
    if (state == State::Attackable) ShowMarker(mAttackStateObj, attackableStatePrefab);
    if (state == State::Fall) ShowMarker(mFallStateObj, fallStatePrefab);
}

void FleetSiegeTower::ResetObjects() {
    for (const auto& marker : {mAttackStateObj, mFallStateObj})
        if (marker) marker->SetActive(false);
}

void FleetSiegeTower::ShowMarker(Ref<SceneObject>& marker, const SceneObject* original) {
    // Created on first use and then kept. The reference stores the new object in the caller's
    // member.
    if (!marker && original) {
        marker = &SceneObject::Instantiate(*original, Owner().Parent());
        marker->SetLocalPosition(Vector3(0));
        marker->SetLocalRotation(kNoRotation);
        marker->SetLocalScale(Vector3(1));
    }
    if (marker) marker->SetActive(true);
}

// Completes after the transition's duration, or at once if the panel has no transition of that
// name.
Task<> FleetSiegeTower::PlayAnim(std::string name) {
    siege::UI_Component_FleetSiege_Tower* panel = UI();
    ui::Transition* transition = panel ? panel->GetTransition(name) : nullptr;
    if (!transition) co_return;
    transition->Play();
    co_await Seconds(transition->Duration());
}

GATHERED(TextTypes& types) { types.AddComponent<FleetSiegeTower>("FleetSiegeTower"); }
