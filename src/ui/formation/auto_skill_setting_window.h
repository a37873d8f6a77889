// Edits a preset team: its name, and when each ship uses its skills automatically.
#pragma once

#include "ui/formation/team_presets.h"
#include "ui/framework/ui_window.h"

namespace lobby {
class UI_AutoBattleSetting_Skill_Panel;
class UI_Component_AutoSkill_SkillItem;
}  // namespace lobby

class UIBattleTeamAutoSkillSettingWindow : public WindowOf<lobby::UI_AutoBattleSetting_Skill_Panel> {
public:
    void SetOnShow(TeamPresets presets, int index);  // the window edits `presets` directly, not a copy
    void Hide() override;
    void OnClickDeviceBackButton() override;  // closes an open list of options, otherwise the window

    Callback<void(const std::string&)> OnNameChanged;  // called whenever the window closes, even without a change

private:
    enum class Option { Target, Instruction };

    void Init() override;
    protocol::TeamSettingInfo& Preset() const { return *mCurrentTeamSettingSerialization->mutable_teams(mTeamIndex); }
    void OnEditClick();
    void EndEditing();

    void SelectShip(int index);
    void ShowAttributes();
    void OnWaveClick();
    void RenderSkill(lobby::UI_Component_AutoSkill_SkillItem& row, const std::shared_ptr<ShipSkillData>& skill);
    protocol::AutoBattleSkillInfo* EntryOf(int skillId) const;  // settings in the selected wave, or null
    void OnOptionClick(Option option, int skillId, const ui::Object& button);
    void Choose(Option option, int skillId, int choice);
    void CloseOptions();

    TeamPresets mCurrentTeamSettingSerialization;
    int mTeamIndex = 0;
    std::vector<std::shared_ptr<ShipItemData>> mTeamShips;  // only ships that the player still owns
    std::shared_ptr<ShipItemData> mSelectedShipItemData;
    std::optional<std::pair<Option, int>> mOpenOptions;  // the open list of options, and its skill's id
};
