// Lists the crews or accessories that a level can drop.
#pragma once

#include "ui/framework/ui_window.h"

class GenerationCrewItemData;
struct crews_info_raw;
struct special_action_level_raw;

namespace lobby {
class UI_DropTips_Main;
class UI_DropTips_Main_Transition;
}  // namespace lobby

class UIDropTipsMainWindow : public WindowOf<lobby::UI_DropTips_Main_Transition> {
public:
    void SetData(std::any level) override;  // takes a CampaignLevelItemModel whose CrewItemData is set
    void SetAccessoryGenerate(const special_action_level_raw* level, const GenerationCrewItemData& generation);

    void SetCrewItemList(int setType, int slot, int rarity, int minStar, int maxStar);
    void SetAccessoryItemList(int setType, int slot, int rarity, int minStar, int maxStar);

private:
    void Init() override;
    void OnWindowClick(ui::EventContext& context);
    void ShowKinds(const std::vector<crews_info_raw*>& kinds, bool areAccessories, int slot, int minStar, int maxStar);

    lobby::UI_DropTips_Main* mPanel = nullptr;
};
