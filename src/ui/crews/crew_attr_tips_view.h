// The card of one crew or accessory beside the crew bag, from which it goes aboard, comes ashore or is upgraded.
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
    Callback<void()> OnReplace;  // the crew has come over from another ship

    void SetShip(const std::shared_ptr<ShipItemData>& ship) { mShipItemData = ship; }  // that is being crewed
    void SetData(std::shared_ptr<CrewItemData> crew, bool showEquipShip, bool isSellCrew);
    void Refresh();
    void Close();

private:
    void Init() override;
    void ShowSet();
    bool IsAboard() const;
    bool TryShowAccessoryTips() const;  // true: it does not fit the ship

    Task<> OnPutOnButtonClick();
    void OnUpgradeButtonClick();
    void OnRemoveButtonClick();
    void OnSetDetailButtonClick();

    lobby::UI_Crew_AttrTips* mCard = nullptr;
    std::shared_ptr<CrewItemData> mCrew;  // null while it is closed
    std::shared_ptr<ShipItemData> mShipItemData;
    bool mShowEquipShip = false;  // the bag lists crews of other ships too
};
