/*
 * Runs the crew bag window: its tabs, the cards beside it, the filter and the red dots. The lists'
 * contents live in the proxy's model; clicks change that model or ask the proxy to, and the
 * proxy's update events come back here to redraw the list and the counts. Cards and the filter
 * view are created on first use and then kept, so their pointers may be null and are tested before
 * use. Tidying up after a card belongs to its OnClose handler, which therefore runs however the
 * card was closed. mIsSellCrewState is shared with the sale code and changes what a tap on an item
 * does.
 */
#include "ui/crews/crew_bag_window.h"

#include "config/role_init_raw.h"
#include "engine/ui/scroll_pane.h"
#include "framework/text/number_text.h"
#include "items/item_kinds.h"
#include "services/bag/universal_bag_service.h"
#include "services/service_manager.h"
#include "ui/common/toast.h"
#include "ui/crews/crew_attr_tips_view.h"
#include "ui/crews/crew_bag_window_proxy.h"
#include "ui/crews/crew_expertise_tips_view.h"
#include "ui/crews/crew_filter_view.h"
#include "ui/framework/ui_view_manager.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/hangar/attributes/ship_information_view.h"
#include "ui/lobby/UI_CrewBag_Pos.h"
#include "ui/lobby/UI_CrewExpertise_Tips_Transition.h"
#include "ui/lobby/UI_CrewFilter_Main.h"
#include "ui/lobby/UI_Crew_AttrTips_Transition.h"

namespace {

using BagTab = lobby::UI_CrewBag_Main::Page_c2;

// Accepts null, because a view does not exist until it is first needed.
bool IsOpen(const UIView* view) { return view && view->Visible(); }

}  // namespace

void UICrewBagWindow::Init() {
    using Self = UICrewBagWindow;
    UIWindow::Init();
    // Set before anything else touches the bag, including InitSelling at the end of this method.
    mBag = mMain->m_CrewBag;
    mShipInformationView = &UIViewManager::Instance().CreateView<UIShipInformationView>(mBag->m_ShipInformation);
    mShipInformationView->SetParent(*this, true);

    mProxy = CreateProxy<CrewBagWindowProxy>();
    // The proxy reports when a list has been rebuilt. The drawn rows point into the old groups, so
    // the list must be drawn again at once.
    mProxy->OnCrewSetItemListUpdate.Add(this, [this] { OnListUpdate(false); });
    mProxy->OnAccessoryNationItemListUpdate.Add(this, [this] { OnListUpdate(true); });
    // Each event closes one card: equipping closes the card of the crew picked in the bag, and
    // unequipping closes the card of the current crew.
    mProxy->OnEquipped.Add(this, [this] { SetPreCrew(nullptr); });
    mProxy->OnUnequipped.Add(this, [this] { SetCurrCrew(nullptr); });
    mProxy->OnCrewImproved.Add(this, &Self::OnCrewImproved);

    HideOnClick({mBag->m_n54->m_Button_Close});
    // The whole bag listens for clicks, since OnBagClick also has to notice taps on a disabled
    // button.
    mBag->onClick.Add(this, &Self::OnBagClick);
    mBag->m_Button_Crew->onClick.Add(this, [this] { OnTabClick(false); });
    mBag->m_Button_Accessory->onClick.Add(this, [this] { OnTabClick(true); });
    mBag->m_Button_Expertise->onClick.Add(this, &Self::OnExpertiseTabClick);
    mBag->m_Button_New->onClick.Add(this, [this] { SetCrewEnchantBag(mBag->m_Button_New->Selected()); });
    mBag->m_Button_Filter->onClick.Add(this, &Self::OnFilterButtonClick);
    InitSelling();
}

void UICrewBagWindow::OnShow() {
    UIWindow::OnShow();
    UpdateFilterButtonRedPoint();
    RefreshEnchantNewRedDot();
}

void UICrewBagWindow::OnHide() {
    UIWindow::OnHide();
    CloseCrewTips();
    // Closing the window counts as having seen the new books, so their dots are gone the next time
    // it opens.
    Service<UniversalBagService>().Data().ReadAllNewCrewEnchant();
}

void UICrewBagWindow::OnClickDeviceBackButton() {
    // Each press undoes one layer. With a picked crew's card open during a sale, the first press
    // closes the card, a second ends the sale if no other view is open, and the next goes to the
    // base window.
    if (IsOpen(mPreCrewAttrTipsView)) mPreCrewAttrTipsView->Close();
    else if (IsOpen(mCrewExpertiseTipsView)) mCrewExpertiseTipsView->Close();
    else if (IsOpen(mCrewFilterView)) mCrewFilterView->Close();
    else if (mIsSellCrewState) OnCancelSellButtonClick();
    else UIWindow::OnClickDeviceBackButton();
}

CrewBagWindowModel& UICrewBagWindow::Model() const { return mProxy->Model(); }

template <class View>
View* UICrewBagWindow::MakeViewIn(ui::Loader& loader) {
    // The address comes first because the loader's content, used on the next line, is made from
    // it.
    loader.SetUrl(View::Layout::kUrl);
    View* view = UIViewManager::Instance().CreateViewFromLoader<View>(loader, loader.Content(), true, true);
    view->SetParent(*this, true);
    // A closed view must not leave its loader catching touches meant for what lies beneath. Code
    // that shows the view again has to turn touch back on.
    view->OnClose.Add(&loader, [&loader] { loader.SetTouchable(false); });
    return view;
}

void UICrewBagWindow::SetShip(const std::shared_ptr<ShipItemData>& ship) {
    // Compared before the proxy receives the new ship, since afterwards there would be no
    // difference to find.
    const bool isAnother = ship != Model().Ship;
    mProxy->SetShip(ship);
    mShipInformationView->SetShip(ship);
    // The proxy and the ship's panel receive the ship in any case. The cards and lists are left
    // alone if it is the same ship or null.
    if (!isAnother || !ship) return;
    if (IsOpen(mPreCrewAttrTipsView)) {
        mPreCrewAttrTipsView->SetShip(ship);
        if (!mIsSellCrewState) mPreCrewAttrTipsView->Refresh();
    }
    // A tab that has not been opened yet is skipped, because OpenTab builds its list on first use.
    if (mIsCrewBagInit) mProxy->SetCrewList();
    if (mIsAccessoryInit) mProxy->SetAccessoryList();
}

// --- Tabs

bool UICrewBagWindow::IsCrewTab() const { return mBag->m_Button_Crew->Selected(); }

bool UICrewBagWindow::IsAccessoryTab() const { return mBag->m_Button_Accessory->Selected(); }

void UICrewBagWindow::OpenTab(bool isAccessory) {
    if (isAccessory ? !IsAccessoryTab() : !IsCrewTab()) {  // end filtering and selling when the tab changes
        mBag->m_c2->SetSelectedPage(isAccessory ? BagTab::accessories : BagTab::crews);
        CloseFilterView();
        OnCancelSellButtonClick();
    }
    (isAccessory ? mIsAccessoryInit : mIsCrewBagInit) = true;
    // The init flag is already set here, so a later change of ship rebuilds this list as well.
    if (isAccessory) mProxy->InitAccessoryBag();
    else mProxy->InitCrewBag();
    (isAccessory ? mBag->m_AccessoryList : mBag->m_list)->ScrollToItem(0);
    UpdateFilterButtonRedPoint();
}

void UICrewBagWindow::OnTabClick(bool isAccessory) {
    CloseFilterView();
    // The first visit builds the list and scrolls to its top. Later visits keep the list as it was
    // and only refresh what surrounds it.
    if (isAccessory ? !mIsAccessoryInit : !mIsCrewBagInit) OpenTab(isAccessory);
    CloseCrewTips();
    OnCancelSellButtonClick();
    ShowTabState();
    UpdateFilterButtonRedPoint();
}

void UICrewBagWindow::OnExpertiseTabClick() {
    CloseFilterView();
    // The tab starts with all books, so the button for new ones is reset to match the false passed
    // below.
    mBag->m_Button_New->SetSelected(false);
    SetCrewEnchantBag(false);
}

void UICrewBagWindow::SetCrewEnchantBag(bool isNew) {
    CloseCrewTips();
    // The model is rebuilt before drawing because the list keeps pointers to the groups. Ending
    // the sale below also closes the book's card and sets the chosen numbers to 0.
    mProxy->GetCrewEnchantSetItemModelList(isNew);
    DrawEnchantList();
    OnCancelSellButtonClick();
    ShowTabState();
    RefreshEnchantNewRedDot();
}

void UICrewBagWindow::OnListUpdate(bool isAccessory) {
    DrawList(isAccessory);
    ShowTabState();
    // A rebuilt list may hold other marks, so the sum is brought up to date with it.
    if (mIsSellCrewState) UpdateSellPrice();
}

void UICrewBagWindow::ShowTabState() {
    using State = lobby::UI_CrewBag_Main::Page_c1;
    const role_init_raw& sizes = Need(role_init_raw::RoleInitData(), "what a player starts with");
    const bool isFiltered = mBag->m_Button_Filter->Selected();
    const int64_t count = IsExpertiseTab() ? std::ssize(Model().CrewEnchantItemModelList())
                                           : std::ssize(Model().Part(IsAccessoryTab()).Listed);
    const int64_t limit = IsAccessoryTab() ? sizes.accessory_slot_num : sizes.crew_slot_num;
    // A filtered count says nothing about how full the bag is, and books have no limit here, so
    // both show the bare count. For books the limit above holds the crews' number and is not used.
    const bool showsLimit = !IsExpertiseTab() && !isFiltered;
    mBag->m_CrewNum->m_CrewNum->SetText(showsLimit
                                            ? fmt::format("{}/{}", Utils::ToThousand(count), Utils::ToThousand(limit))
                                            : Utils::ToThousand(count));
    // The second page is for a bag above its limit: 120 of 100 selects it, 100 of 100 does not.
    mBag->m_CrewNum->m_c1->SetSelectedIndex(showsLimit && count > limit);
    mBag->m_Button_Sell->SetEnabled(count > 0);

    // An empty tab gets a page that tells whether the filter or the bag is the reason. Unfiltered
    // accessories keep the list even at zero, because their groups can still show headings and
    // empty slots.
    if (count > 0) mBag->m_c1->SetSelectedPage(State::list);
    else if (IsCrewTab()) mBag->m_c1->SetSelectedPage(isFiltered ? State::no_crew_passes : State::no_crews);
    else if (IsAccessoryTab()) mBag->m_c1->SetSelectedPage(isFiltered ? State::no_accessory_passes : State::list);
    else mBag->m_c1->SetSelectedPage(State::no_expertise);
}

// --- Selection and cards

void UICrewBagWindow::OnCrewClick(Crew crew) {
    CrewItemModel* cell = Model().FindCell(*crew);
    // The crew may have left the model since the button was drawn, and the tap is then ignored.
    if (!cell) return;
    // Read before ClearSelection, which would erase the answer.
    const bool wasPicked = cell->StateType == CrewItemStateType::Selected;
    Model().ClearSelection(crew->IsAccessory());
    if (wasPicked) {
        // A tap on the picked crew closes its card.
        SetPreCrew(nullptr);
    } else if (!cell->IsSellSelected) {
        // The selection was cleared above, so this crew becomes the only selected one of its kind.
        // A crew already marked for sale does not get here, as the tap on it is meant to remove
        // the mark.
        cell->StateType = CrewItemStateType::Selected;
        mProxy->ReadNewCrew(*cell);
        SetPreCrew(crew);
        UpdateFilterButtonRedPoint();
        OnPreCrewSelectUpdate(crew);
    }
    // During a sale the first tap shows the card and marks the crew. A second tap on the same crew
    // closes the card and removes the mark.
    if (mIsSellCrewState) FlipSaleMark(*crew);
    DrawList(crew->IsAccessory());
}

void UICrewBagWindow::OnEnchantClick(Book book) {
    const auto cells = Model().CrewEnchantItemModelList();
    CrewEnchantItemModel& cell = **std::ranges::find(cells, book, &CrewEnchantItemModel::ItemData);
    // Reads the flag and clears it in one step, so a repeated tap does not report the book as read
    // again.
    if (std::exchange(cell.IsNew, false)) {
        Service<UniversalBagService>().Data().ReadNewCrewEnchant(book->CfgId());
        RefreshEnchantNewRedDot();
    }
    // For a single copy the mark changes at once and the test below sees the new state. For
    // several copies the number arrives only when the window closes.
    if (mIsSellCrewState) ChooseSellNum(cell);
    const bool isAnotherPicked = !cell.IsSelected && std::ranges::any_of(cells, &CrewEnchantItemModel::IsSelected);
    // Removing the mark from one book leaves the card of another open: if A's card is shown and
    // the tap unmarks B, A stays selected.
    if (mIsSellCrewState && isAnotherPicked && !cell.IsSellSelected()) return DrawEnchantList();
    // Closing the card is enough, because its OnClose handler clears the selection and redraws the
    // list.
    if (cell.IsSelected) return mCrewExpertiseTipsView->Close();
    for (CrewEnchantItemModel* other : cells) other->IsSelected = other == &cell;
    ShowCrewExpertiseTipsView(book);
    DrawEnchantList();
}

// Looks at the filter of the crew's own kind. Without a filter the answer is false.
bool UICrewBagWindow::ShowsShipOf(const CrewItemData& crew) const {
    const auto& filter = Model().Part(crew.IsAccessory()).Filter;
    return filter && filter->IsEquipSelected;
}

void UICrewBagWindow::SetCurrCrew(const Crew& crew) {
    if (!crew) {
        if (mCurrCrewAttrTipsView) mCurrCrewAttrTipsView->Close();
        return;
    }
    if (!mCurrCrewAttrTipsView) {
        mCurrCrewAttrTipsView = MakeViewIn<UICrewAttrTipsView>(*mMain->m_CurrCrewLoader);
        // Added only when the view is created, so showing the card again does not register the
        // handler twice.
        mCurrCrewAttrTipsView->OnClose.Add(this, [this] {
            OnCurrCrewAttrTipsViewClose();
            SetBgBlock();
        });
    }
    // Needed on each showing, because MakeViewIn turns touch off whenever the card closes.
    mMain->m_CurrCrewLoader->SetTouchable(true);
    mCurrCrewAttrTipsView->TransitionShow();
    mCurrCrewAttrTipsView->SetShip(Model().Ship);
    mCurrCrewAttrTipsView->SetData(crew, ShowsShipOf(*crew), false);
    // Comes after the card is shown, since it looks at which cards are visible.
    SetBgBlock();
}

void UICrewBagWindow::SetPreCrew(const Crew& crew) {
    if (!crew) {
        // An already closed card is left alone, which avoids another run of OnPreCrewTipsClose and
        // its two redraws.
        if (IsOpen(mPreCrewAttrTipsView)) mPreCrewAttrTipsView->Close();
        return;
    }
    if (!mPreCrewAttrTipsView) {
        mPreCrewAttrTipsView = MakeViewIn<UICrewAttrTipsView>(*mMain->m_PreCrewLoader);
        mPreCrewAttrTipsView->OnClose.Add(this, &UICrewBagWindow::OnPreCrewTipsClose);
        mPreCrewAttrTipsView->OnReplace = Guard(this, [this] {
            CloseCrewTips();
            // Update the list here, because a move directly between ships causes no notification.
            mProxy->SetList(IsAccessoryTab());
        });
    }
    mMain->m_PreCrewLoader->SetTouchable(true);
    mPreCrewAttrTipsView->TransitionShow();
    mPreCrewAttrTipsView->SetShip(Model().Ship);
    // The card learns of the sale mode only here, so ShowSellPanel closes it when the mode is set.
    mPreCrewAttrTipsView->SetData(crew, ShowsShipOf(*crew), mIsSellCrewState);
    SetBgBlock();
}

void UICrewBagWindow::CloseCrewTips() {
    SetCurrCrew(nullptr);
    SetPreCrew(nullptr);
}

void UICrewBagWindow::OnPreCrewTipsClose() {
    // Crews and accessories share this card, so the selection is cleared in both lists without
    // asking which kind was shown.
    ClearAllCrewSelection();
    ClearAllAccessorySelection();
    SetBgBlock();
    OnPreCrewSelectUpdate(nullptr);
}

void UICrewBagWindow::OnCrewImproved() {
    // Either card may show the improved crew, and either may not have been created yet.
    for (UICrewAttrTipsView* tips : {mCurrCrewAttrTipsView, mPreCrewAttrTipsView})
        if (tips) tips->Refresh();
}

void UICrewBagWindow::ClearAllCrewSelection() {
    Model().ClearSelection(false);
    DrawList(false);
}

void UICrewBagWindow::ClearAllAccessorySelection() {
    Model().ClearSelection(true);
    DrawList(true);
}

void UICrewBagWindow::ShowCrewExpertiseTipsView(const Book& book) {
    if (!mCrewExpertiseTipsView) {
        mCrewExpertiseTipsView = MakeViewIn<UICrewExpertiseTipsView>(*mMain->m_ExpertiseLoader);
        mCrewExpertiseTipsView->OnClose.Add(this, [this] {
            // This is what makes a plain Close in OnEnchantClick also remove the selection.
            ClearEnchantSelection();
            SetBgBlock();
        });
    }
    mMain->m_ExpertiseLoader->SetTouchable(true);
    mCrewExpertiseTipsView->TransitionShow();
    mCrewExpertiseTipsView->SetCrewEnchant(book);
    SetBgBlock();
}

void UICrewBagWindow::ClearEnchantSelection() {
    for (CrewEnchantItemModel* cell : Model().CrewEnchantItemModelList()) cell->IsSelected = false;
    DrawEnchantList();
}

void UICrewBagWindow::SetBgBlock() {
    // The background is blocked while at least one of the three cards is visible. The filter view
    // does not count.
    mMain->m_c1->SetSelectedIndex(IsOpen(mCurrCrewAttrTipsView) || IsOpen(mPreCrewAttrTipsView) ||
                                  IsOpen(mCrewExpertiseTipsView));
}

// --- New items

void UICrewBagWindow::ReadAllNewCrews() {
    mProxy->ReadAllNewCrews();
    // New crews and accessories are read together, so both lists lose their dots.
    DrawList(false);
    DrawList(true);
    UpdateFilterButtonRedPoint();
}

void UICrewBagWindow::UpdateFilterButtonRedPoint() {
    // The dot follows the open tab. On the expertise tab this asks about crews, because
    // IsAccessoryTab is false there.
    mBag->m_Button_Filter->m_c1->SetSelectedIndex(mProxy->HasNewCrew(IsAccessoryTab()));
    if (mCrewFilterView) mCrewFilterView->UpdateRecentGetButtonRedPoint();
}

void UICrewBagWindow::RefreshEnchantNewRedDot() {
    const bool hasNew = Service<UniversalBagService>().Data().HasNewCrewEnchant();
    mBag->m_Button_Expertise->m_c1->SetSelectedIndex(hasNew);
    mBag->m_Button_New->m_c1->SetSelectedIndex(hasNew);
    // With no new books the button is disabled, and OnBagClick explains this to a player who taps
    // it.
    mBag->m_Button_New->SetEnabled(hasNew);
}

void UICrewBagWindow::OnBagClick(ui::EventContext& context) {
    const ui::Object& onlyNew = *mBag->m_Button_New;
    // A disabled button does not answer a tap itself, so the position is compared with its area.
    if (IsExpertiseTab() && !onlyNew.Enabled() && onlyNew.Contains(context.position))
        Toast::ShowLocId("LOC_NO_NEW_EXPERTISE");
}

// --- The filter

void UICrewBagWindow::OnFilterButtonClick() {
    // The click has already flipped the button, so unselected means that the filter should close.
    if (!mBag->m_Button_Filter->Selected()) return CloseFilterView();
    if (!mCrewFilterView) {
        mCrewFilterView = MakeViewIn<UICrewFilterView>(*mMain->m_FilterLoader);
        mCrewFilterView->OnFilterChanged.Add(this, &UICrewBagWindow::OnFilterChanged);
        mCrewFilterView->OnClose.Add(this, [this] {
            // Resets the button however the view was closed. It has to come before ShowTabState,
            // which reads this button to decide whether to show the limit.
            mBag->m_Button_Filter->SetSelected(false);
            mMain->m_CrewSell->m_Button_SelectAll->SetGrayed(true);
            ShowTabState();
        });
    }
    CloseCrewTips();
    mMain->m_CrewSell->m_Button_SelectAll->SetGrayed(false);
    mMain->m_FilterLoader->SetTouchable(true);
    mCrewFilterView->TransitionShow();
    mCrewFilterView->InitFilter(IsAccessoryTab());
    ShowTabState();
}

void UICrewBagWindow::CloseFilterView() {
    if (IsOpen(mCrewFilterView)) mCrewFilterView->Close();
}

void UICrewBagWindow::OnFilterChanged(const std::shared_ptr<const CrewFilterViewModel>& filter) {
    // Null removes the filters of both kinds, whichever tab is open.
    if (!filter) {
        mProxy->SetCrewFilter(nullptr);
        mProxy->SetAccessoryFilter(nullptr);
        mMain->m_CrewSell->m_Button_SelectAll->SetSelected(false);
        return;
    }
    if (filter->IsAccessory) {
        // The filter is stored first, so that the proxy works with the new one when told of the
        // change.
        mProxy->SetAccessoryFilter(filter);
        mProxy->AccessoryFilterChanged();
    } else {
        mProxy->SetCrewFilter(filter);
        mProxy->CrewFilterChanged();
    }
    // During a sale the marks must fit the new filter: they are set for everything if the proxy
    // finds all of it selected already, and cleared otherwise. SelectAllForSale also redraws the
    // list, so only the other branch has to do so.
    if (mIsSellCrewState)
        SelectAllForSale(filter->IsAccessory ? mProxy->IsAllSellAccessoriesSelected()
                                             : mProxy->IsAllSellCrewsSelected());
    else DrawList(filter->IsAccessory);
}

WINDOW(UICrewBagWindow)
