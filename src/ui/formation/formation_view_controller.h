// The list of ships and the slots on the formation screen, with taps and drags between them.
#pragma once

#include "base/task.h"
#include "engine/ui/event_context.h"
#include "services/hangar/ship_order.h"
#include "ui/formation/formation_proxy_controller.h"

class UIView;

namespace common {
class UI_Button_Ship_S_Multiply_Formation;
}

namespace lobby {
class UI_Formation_Slot;
}

namespace ui {
class Component;
class List;
}  // namespace ui

std::string ShipsOrderKey();  // key of the saved sort order

class FormationViewController : public Tracked {
public:
    // `formationSlots` must have a child for each slot, named "1", "2" and so on. Call Init again for each level.
    void Init(FormationProxyController& proxyController, UIView& view, ui::List& shipList,
              ui::Component& formationSlots);
    void SetBattleModel(protocol::BattleModeType mode) { mBattleModeType = mode; }
    void Reset();
    void Show() { mIsVisible = true; }
    void Hide();

    FormationProxyController* ProxyController() const { return mProxyController; }
    FormationSlots& PlayerFormationShipItemModels() const { return mProxyController->FormationSlots(); }

    // --- Order of the list, saved on the server for each mode
    void OnOrderShips(ShipsOrderType order);
    void SortShipList(ShipsOrderType order);
    Task<ShipsOrderType> GetSortType();
    void SaveSortTypeData(ShipsOrderType order);

private:
    struct Touched {
        int id = -1;
        int index = -1;
        Vector2 scrolled{0, 0};  // scroll position when the touch began
    };

    // --- List
    bool IsBarred(int index) const;  // whether the rules of the battle exclude the ship
    FormationShipItemModel& EntryAt(int index) const;
    void RenderEntry(int index, common::UI_Button_Ship_S_Multiply_Formation& row);
    void OnUpdateShip(int index);
    Task<> OnEntryClick(int index);
    void OnListTouchBegin(ui::EventContext& context);
    void OnListTouchMove(const ui::EventContext& context);
    bool IsWreck(const ShipItemData& ship) const;

    // --- Slots
    lobby::UI_Formation_Slot& SlotView(const FormationSlotModel& slot) const;
    FormationSlotModel& SlotAt(int index) const { return PlayerFormationShipItemModels().at(index); }
    void InitSlot(const FormationSlotModel& slot);
    void OnUpdateFormationSlot(const FormationSlotModel& slot);
    void OnSlotTouchMove(int index, const ui::EventContext& context);
    void PutLiftedShipBack();
    void OnSlotDrop(int index, const ui::EventContext& context);
    Task<> PlaceDropped(std::shared_ptr<ShipItemData> ship, int index);
    void OnOutsideDrop(ui::EventContext& context);

    FormationProxyController* mProxyController = nullptr;
    UIView* mView = nullptr;
    ui::List* mShipList = nullptr;
    ui::Component* mFormationSlots = nullptr;
    protocol::BattleModeType mBattleModeType = protocol::BattleModeNone;
    std::shared_ptr<protocol::SortTypeDataSerialization> mSortTypeData;
    Touched mTouched;
    int mTappedIndex = -1;  // the card tapped last
    double mTappedAt = 0;
    std::optional<int> mLiftedSlot;  // the slot whose ship is being dragged
    bool mIsVisible = true;
};
