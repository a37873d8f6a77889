// The player's preset teams. Closing the window saves them; only "Use this team" changes the formation.
#pragma once

#include "base/task.h"
#include "services/hangar/ship_order.h"
#include "ui/formation/team_presets.h"
#include "ui/framework/ui_window.h"

class FormationProxyController;

namespace common {
class UI_Button_Ship_S_Multiply;
}

namespace lobby {
class UI_AutoBattleSetting_Team_Panel;
class UI_Component_AutoSetting_Team;
}  // namespace lobby

class UIBattleTeamSettingWindow : public WindowOf<lobby::UI_AutoBattleSetting_Team_Panel> {
public:
    void SetProxyController(FormationProxyController* formation);
    ShipsOrderType ShipSortType() const { return mShipSortType; }
    void SetShipSortType(ShipsOrderType order);
    void Hide() override;

private:
    void Init() override;
    void OnShow() override;
    // The preset that taps edit. The presets must be loaded and the index must be in range, as
    // neither is tested here. A const method can return a mutable reference because only the
    // pointer is const, not the presets.
    protocol::TeamSettingInfo& Chosen() const {
        return *mCurrentTeamSettingSerialization->mutable_teams(mCurrentTeamIndex);
    }

    Task<> LoadPresets();
    Task<> UseChosen();
    void FillShips();
    void RenderShip(common::UI_Button_Ship_S_Multiply& card, const std::shared_ptr<ShipItemData>& ship);
    void RenderPreset(int index, lobby::UI_Component_AutoSetting_Team& row);
    void Redraw();
    void OnShipClick(const ShipItemData& ship);
    void OnDeleteClick();
    void OnSetSkillClick();

    TeamPresets mCurrentTeamSettingSerialization;  // null until the presets are loaded
    // Position in teams() and also the row in the list. OnShow does not reset it.
    int mCurrentTeamIndex = 0;
    ShipsOrderType mShipSortType = ShipsOrderType::RANK;
    // Not owned. While it is null, the Use button only closes the window; UseChosen tests it again
    // after its questions.
    Ref<FormationProxyController> mProxyController;
};
