// The bag beside a ship's crew page: crews, accessories and expertise books.
#pragma once

#include "base/task.h"
#include "ui/framework/ui_window.h"

class CrewBagWindowProxy;
class CrewEnchantItemData;
class CrewItemData;
class ShipItemData;
class UICrewAttrTipsView;
class UICrewExpertiseTipsView;
class UICrewFilterView;
class UIShipInformationView;
struct AccessoryBagNationItemModel;
struct CrewBagSetItemModel;
struct CrewBagWindowModel;
struct CrewEnchantItemModel;
struct CrewEnchantSetItemModel;
struct CrewFilterViewModel;
struct CrewItemModel;

namespace ui {
class List;
}
namespace lobby {
class UI_CrewBag_Main;
class UI_CrewBag_Pos;
}  // namespace lobby

class UICrewBagWindow : public WindowOf<lobby::UI_CrewBag_Pos> {
public:
    using Crew = std::shared_ptr<CrewItemData>;

    Callback<void()> OnCurrCrewAttrTipsViewClose;
    Callback<void(const Crew&)> OnPreCrewSelectUpdate;  // receives nullptr if no crew is selected

    void SetShip(const std::shared_ptr<ShipItemData>& ship);
    void InitCrewBag() { OpenTab(false); }
    void InitAccessoryBag() { OpenTab(true); }
    bool IsCrewTab() const;
    bool IsAccessoryTab() const;

    // Shows the card of the post's current crew. Pass nullptr to close the card.
    void SetCurrCrew(const Crew& crew);
    void SetPreCrew(const Crew& crew);
    void ClearAllCrewSelection();
    void ClearAllAccessorySelection();

    void ReadAllNewCrews();
    void ForceClose() { Hide(); }

private:
    using Book = std::shared_ptr<CrewEnchantItemData>;

    void Init() override;
    void OnShow() override;
    void OnHide() override;
    void OnClickDeviceBackButton() override;  // closes an open panel beside the bag, or else the window
    CrewBagWindowModel& Model() const;
    template <class View>
    View* MakeViewIn(ui::Loader& loader);

    // --- Tabs
    bool IsExpertiseTab() const { return !IsCrewTab() && !IsAccessoryTab(); }
    void OpenTab(bool isAccessory);
    void OnTabClick(bool isAccessory);
    void OnExpertiseTabClick();
    void SetCrewEnchantBag(bool isNew);
    void OnListUpdate(bool isAccessory);
    void ShowTabState();

    // --- Selection and cards
    void OnCrewClick(Crew crew);
    void OnEnchantClick(Book book);
    bool ShowsShipOf(const CrewItemData& crew) const;
    void CloseCrewTips();
    void OnPreCrewTipsClose();
    void OnCrewImproved();
    void ShowCrewExpertiseTipsView(const Book& book);
    void ClearEnchantSelection();
    void SetBgBlock();

    // --- New items and the filter
    void UpdateFilterButtonRedPoint();
    void RefreshEnchantNewRedDot();
    void OnBagClick(ui::EventContext& context);
    void OnFilterButtonClick();
    void CloseFilterView();
    void OnFilterChanged(const std::shared_ptr<const CrewFilterViewModel>& filter);

    // --- Drawing the lists, in crew_bag_lists.cpp
    void DrawList(bool isAccessory);
    void DrawEnchantList();
    void ShowHeading(ui::Object& row, CrewBagSetItemModel& group);
    void ShowHeading(ui::Object& row, AccessoryBagNationItemModel& group);
    void ShowHeading(ui::Object& row, CrewEnchantSetItemModel& group);
    void ShowCell(ui::Object& button, const CrewItemModel& cell);
    void ShowCell(ui::Object& button, const CrewEnchantItemModel& cell);
    template <class Heading, class Button, class Group, class Cell>
    void DrawGroups(ui::List& list, const std::vector<Group*>& groups, std::vector<Cell> Group::*cells);

    // --- Selling, in crew_bag_selling.cpp
    void InitSelling();
    void OnSellButtonClick();
    void OnCancelSellButtonClick();         // ends selling on all tabs
    void SetCrewSellUIActive(bool active);  // also clears the selection
    void SetAccessorySellUIActive(bool active);
    void SetCrewExpertiseSellUIActive(bool active);
    void ShowSellPanel(bool active);
    void OnSellSelectAllButtonClick();
    void SelectAllForSale(bool isMarked);  // only on the current tab
    void SetCrewSellSelection(bool isMarked);
    void SetAccessorySellSelection(bool isMarked);
    void CancelAllCrewSellExpertise();
    void FlipSaleMark(const CrewItemData& crew);
    void ChooseSellNum(CrewEnchantItemModel& cell);
    void SetSellNum(const Book& book, int num);
    void UpdateSellPrice();  // for the items selected on the current tab
    void UpdateCrewSellPrice();
    void UpdateAccessorySellPrice();
    void UpdateCrewEnchantItemsSellPrice();
    Task<> OnConfirmSellCrewsButtonClick();

    CrewBagWindowProxy* mProxy = nullptr;
    lobby::UI_CrewBag_Main* mBag = nullptr;
    UIShipInformationView* mShipInformationView = nullptr;
    UICrewAttrTipsView *mCurrCrewAttrTipsView = nullptr, *mPreCrewAttrTipsView = nullptr;  // null until first used
    UICrewExpertiseTipsView* mCrewExpertiseTipsView = nullptr;
    UICrewFilterView* mCrewFilterView = nullptr;
    bool mIsSellCrewState = false;
    bool mIsCrewBagInit = false, mIsAccessoryInit = false;
};
