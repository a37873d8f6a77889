/*
 * Stands between the bag window and CrewService: calls change the model or send a request, and
 * events report what came of it. Crews and accessories share the same paths, told apart by a bool
 * that is true for accessories. Filters, folds, sale selections and lists are kept in the one
 * mModel.
 */
#pragma once

#include "base/task.h"
#include "services/crews/crew_bag_window_model.h"
#include "ui/framework/while_shown.h"

class CrewBagWindowProxy : public ViewProxy {
public:
    using ViewProxy::ViewProxy;
    using Filter = std::shared_ptr<const CrewFilterViewModel>;

    // Gives write access to the shared state. Changes made through it raise no event.
    CrewBagWindowModel& Model() { return mModel; }
    // Only stores the ship; the lists are not rebuilt here.
    void SetShip(const std::shared_ptr<ShipItemData>& ship) { mModel.Ship = ship; }

    // --- The lists
    void InitCrewBag() { SetCrewList(); }
    void InitAccessoryBag() { SetAccessoryList(); }
    void SetCrewList();
    void SetAccessoryList();
    void SetList(bool isAccessory) { isAccessory ? SetAccessoryList() : SetCrewList(); }
    void SetCrewFilter(const Filter& filter);
    void SetAccessoryFilter(const Filter& filter);
    // Rebuilds on each call and returns the model's own vector, so don't keep pointers to its
    // groups across calls.
    const std::vector<CrewEnchantSetItemModel>& GetCrewEnchantSetItemModelList(bool isNew);
    // Raised after the rebuild, so a listener can read the new list at once.
    Event<> OnCrewSetItemListUpdate, OnAccessoryNationItemListUpdate;

    // --- Folds
    void CrewFilterChanged();
    void AccessoryFilterChanged();
    void CrewFoldButtonClick();
    void AccessoryFoldButtonClick();
    void CrewEnchantFoldButtonClick();
    void RecordCrewEnchantSetItemFold(const CrewEnchantSetItemModel& group);

    // --- New items
    void ReadNewCrew(CrewItemModel& cell);
    void ReadAllNewCrews();
    bool HasNewCrew(bool isAccessory) const;

    // --- Selling
    void SetSelectedSellCrewList(bool isMarked) { mModel.SetSellSelection(false, isMarked); }
    void SetSelectedSellAccessoryList(bool isMarked) { mModel.SetSellSelection(true, isMarked); }
    void UpdateSelectedSellCrewList() { mModel.UpdateSale(false); }
    void UpdateSelectedSellAccessoryList() { mModel.UpdateSale(true); }
    bool IsAllSellCrewsSelected() { return mModel.IsAllSellSelected(false); }
    bool IsAllSellAccessoriesSelected() { return mModel.IsAllSellSelected(true); }
    Task<> SellCrewButtonClick() { return Sell(false); }
    Task<> SellAccessoryButtonClick() { return Sell(true); }
    Task<> SendCrewEnchantSellReqMsg();

    // --- Events after successful requests
    Event<> OnCrewsSold, OnEnchantsSold;
    Event<> OnEquipped, OnUnequipped;  // replacing a crew also raises OnEquipped
    Event<> OnCrewImproved;            // raised after a crew gets a level or an expertise book

private:
    void RegisterMessageOnShow() override;
    void UnregisterMessageOnHide() override;
    template <auto event, class Answer>
    void RaiseOnSuccess(Event<const Answer&>& answered);
    Task<> Sell(bool isAccessory);

    CrewBagWindowModel mModel;
};
