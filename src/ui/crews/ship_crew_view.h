// The hangar's page for crews.
#pragma once

#include "ui/crews/ship_crew_view_proxy.h"
#include "ui/framework/ui_view.h"
#include "ui/hangar/attributes/attr_change_effects.h"
#include "ui/hangar/set_ship_item_data.h"

class UICrewBagWindow;

namespace lobby {
class UI_Crew_Panel;
}

class UIShipCrewView : public ViewOf<lobby::UI_Crew_Panel>, public ISetShipItemData {
public:
    // Called after the slot cells have been rebuilt, before an open bag gets the ship again.
    Callback<void()> OnCrewListUpdate;
    // Gets true once the bag has been set up for a slot and false when its OnTransitionHide fires.
    Callback<void(bool isOpen)> OnCrewBag;

    ShipCrewViewProxy& Proxy() const { return *mProxy; }
    void SetEquipmentAndAccessory();
    void SetShip(const std::shared_ptr<ShipItemData>& ship) override;

private:
    using Slot = ShipCrewViewProxy::Slot;

    void Init() override;
    void OnHide() override;
    UICrewBagWindow* OpenBag() const;  // null while closed

    void OnCrewSlotListUpdate(const std::vector<Slot>& slots);
    void AddSlotCell(const Slot& slot);
    void OnCrewSlotItemClick(ui::EventContext& context);
    void OnCrewSelected(int index);
    void SelectCrewSlotItem(Slot slot);
    void OnBagShown(UICrewBagWindow& bag, const Slot& slot);
    void RememberSlot(int slot);

    void OnCrewAttrListUpdate();
    void OnClickShowAttrTips();

    ShipCrewViewProxy* mProxy = nullptr;
    // Stays set after the bag has closed, so use OpenBag, which also checks visibility.
    Ref<UICrewBagWindow> mCrewBagWindow;
    // Number of the highlighted slot, counted from 1 across crews and accessories, or -1 for none.
    int mLastSelectedSlot = -1;
    AttrChangeEffects mAttrChangeEffects;
};
