// The card of a crew or accessory beside the crew bag.
#pragma once

#include "base/task.h"
#include "ui/framework/ui_view.h"

class CrewItemData;
class ShipItemData;

namespace lobby {
class UI_Crew_AttrTips;
class UI_Crew_AttrTips_Transition;
}  // namespace lobby

class UICrewAttrTipsView : public ViewOf<lobby::UI_Crew_AttrTips_Transition> {
public:
    Event<> OnClose;
    Callback<void()> OnReplace;  // called after the crew has moved from another ship to the edited one

    // Sets the ship whose crews the player is editing.
    void SetShip(const std::shared_ptr<ShipItemData>& ship) { mShipItemData = ship; }
    void SetData(std::shared_ptr<CrewItemData> crew, bool showEquipShip, bool isSellCrew);
    void Refresh();
    void Close();

private:
    void Init() override;
    void ShowSet();
    bool IsAboard() const;
    bool TryShowAccessoryTips() const;  // shows a message and returns true if the accessory does not fit the ship

    Task<> OnPutOnButtonClick();
    void OnUpgradeButtonClick();
    void OnRemoveButtonClick();
    void OnSetDetailButtonClick();

    lobby::UI_Crew_AttrTips* mCard = nullptr;
    std::shared_ptr<CrewItemData> mCrew;  // null while closed
    std::shared_ptr<ShipItemData> mShipItemData;
    bool mShowEquipShip = false;  // whether to show the ship on which the crew serves
};
