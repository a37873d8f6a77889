/*
 * Runs the boxes that confirm taking crews off ships, and computes the price they show. Each box
 * receives its crews first and hands those that leave a ship to ShowChangePrice, which puts the
 * price on the confirm button and compares it again on a tap. The remove, change and replace boxes
 * then send a request through CrewService and hide; the box for consumed ships only reports the
 * answer through its callbacks. The data must be set before a tap is confirmed, because the
 * handlers dereference the stored pointers.
 */
#include "ui/crews/crew_message_boxes.h"

#include "config/crews_info_raw.h"
#include "config/loc.h"
#include "items/item_kinds.h"
#include "items/ship_item_data.h"
#include "protocol/crew/crew.pb.h"
#include "services/crews/crew_service.h"
#include "services/crews/free_remove_crew_service.h"
#include "services/hangar/ship_bag_service.h"
#include "services/service_manager.h"
#include "ui/common/ask_server.h"
#include "ui/common/player_agrees.h"
#include "ui/common/toast.h"
#include "ui/crews/crew_sale_question.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/lobby/UI_Crew_MessageBox_Change.h"
#include "ui/lobby/UI_Crew_MessageBox_EatShip.h"
#include "ui/lobby/UI_Crew_MessageBox_Remove.h"
#include "ui/lobby/UI_Crew_MessageBox_Replace.h"

namespace {

std::shared_ptr<ShipItemData> ShipOf(const CrewItemData& crew) {
    return Service<ShipBagService>().GetShip(crew.ShipId());
}

// If the price changes while the box is open, because an event ends, the next tap only shows the new price.
void ShowChangePrice(CommonWithValueButtonController& button, const CrewList& leaving) {
    // Both closures copy the list, because callers pass temporaries such as {crew} that are gone
    // by the time of a tap.
    const auto show = Unguarded([&button, leaving] {
        button.SetUniversalItem(PriceOfComingAshore(leaving), true);
        button.CheckUniversalItemEnough();
    });
    show();
    // Returning true uses up the tap. If the box opened at price 0 and removal now costs 300, the
    // first tap puts 300 on the button and shows the toast; the second finds equal amounts and
    // goes through. A fall in price is caught in the same way.
    button.AddExtraTryShowMsgBox(Unguarded([&button, leaving, show] {
        if (PriceOfComingAshore(leaving)->Amount == button.CostItem()->Amount) return false;
        show();
        Toast::ShowLocId("LOC_PRICE_CHANGED");
        return true;
    }));
}

// Accessories and crews fill separate bags, so the one that comes ashore decides which is checked.
// On true the toast has been shown and the caller must stop.
bool TryShowBagFullTips(const CrewItemData& comesAshore) {
    const bool isFull = comesAshore.IsAccessory() ? Service<CrewService>().IsAccessoryBagFull()
                                                  : Service<CrewService>().IsCrewBagFull();
    if (isFull) Toast::ShowLocId("LOC_CREW_FULL");
    return isFull;
}

}  // namespace

// The list must not be empty, since its first crew supplies the price type for the whole sum.
// Crews at 100 and 250 cost 350 together, or 0 while a free removal activity is open. The activity
// is looked up afresh on each call, so two calls can give different amounts; ShowChangePrice and
// PlayerStillPays rely on that to notice a change.
std::shared_ptr<UniversalItemData> PriceOfComingAshore(const CrewList& leaving) {
    int64_t amount = 0;
    for (const auto& crew : leaving) amount += crew->CrewsInfoRaw()->change_price;
    auto& freeRemoval = Service<FreeRemoveCrewService>();
    freeRemoval.InitCurrentFreeRemoveActivity();
    if (freeRemoval.IsCurrentFreeRemoveCrewActivityOpen()) amount = 0;
    return std::make_shared<UniversalItemData>(leaving.front()->CrewsInfoRaw()->change_price_type, amount);
}

// A null price or one that has not risen passes without a question. After agreeing to 0, the
// player is asked if the price is now 300; after agreeing to 300, a price of 0 is accepted
// silently.
Task<bool> PlayerStillPays(std::shared_ptr<UniversalItemData> price, int64_t agreed,
                           std::shared_ptr<UniversalItemData> besides) {
    if (!price || price->Amount <= agreed) co_return true;
    const std::string question = Loc("LOC_CREW_FREE_DAYS_OVER", price->Amount, price->LocalizationName());
    co_return co_await PlayerAgrees(
        CommonMessageBoxData().SetCostMessageBox("LOC_TIPS_TITLE", question, besides + price, {}, {}, true, false));
}

// --- Removal to the bag

void UICrewRemoveMessageBoxWindow::Init() {
    UIWindow::Init();
    HideOnClick({mMain->m_Btn02});
    mMain->m_Btn00->AddClickListener(Guard(this, [this] { OnConfirmButtonClick(); }));
}

void UICrewRemoveMessageBoxWindow::SetData(const std::shared_ptr<ShipItemData>& ship,
                                           const std::shared_ptr<CrewItemData>& crew) {
    mShip = ship;
    mCrew = crew;
    mMain->m_Crew->SetCommonItemData(crew);
    ShowChangePrice(*mMain->m_Btn00, {crew});
}

Task<> UICrewRemoveMessageBoxWindow::OnConfirmButtonClick() {
    // The result is not used, so the box hides after the reply whichever way it went.
    co_await AskServer(
        Service<CrewService>().SendUnequipShipCrewReqMsg(mShip->Id(), mCrew->CrewsInfoRaw()->slot, mCrew->Id()));
    Hide();
}

// --- Replacement with one from the bag

void UICrewChangeMessageBoxWindow::Init() {
    UIWindow::Init();
    HideOnClick({mMain->m_Bg->m_Button_Close, mMain->m_CancelButton});
    mMain->m_ConfirmButton->AddClickListener(Guard(this, [this] { OnConfirmButtonClick(); }));
}

void UICrewChangeMessageBoxWindow::SetData(const std::shared_ptr<ShipItemData>& ship,
                                           const std::shared_ptr<CrewItemData>& oldCrew,
                                           const std::shared_ptr<CrewItemData>& newCrew) {
    mShipItemData = ship;
    mOldCrew = oldCrew;
    mNewCrew = newCrew;
    mMain->m_CurrCrew->SetCommonItemData(oldCrew);
    mMain->m_NewCrew->SetCommonItemData(newCrew);
    ShowChangePrice(*mMain->m_ConfirmButton, {oldCrew});
}

Task<> UICrewChangeMessageBoxWindow::OnConfirmButtonClick() {
    // The slot comes from the old crew, as the new one takes over the same post.
    co_await AskServer(Service<CrewService>().SendChangeEquipShipCrewReqMsg(
        mShipItemData->Id(), mOldCrew->CrewsInfoRaw()->slot, mOldCrew->Id(), mNewCrew->Id()));
    Hide();
}

// --- Crews on ships that are about to be consumed

void UICrewEatShipMessageBoxWindow::Init() {
    UIWindow::Init();
    mMain->m_Bg->m_Button_Close->onClick.Add(this, &UICrewEatShipMessageBoxWindow::OnCancelButtonClick);
    // Losing the crews costs nothing, so this button is wired directly, without the price
    // comparison that guards the other one.
    mMain->m_Button_Put->onClick.Add(this, [this] { Answer(false); });
    mMain->m_Button_RemoveAndPut->AddClickListener(Guard(this, [this] { Answer(true); }));
}

// Needs at least one crew, because the price is computed from the list. The text gains a second
// part only if some of the crews are rare or trained.
void UICrewEatShipMessageBoxWindow::SetCrews(const CrewList& crews) {
    mMain->m_Tips->SetText(Loc("LOC_CREW_EAT_SHIP_TIPS", crews.size()) + ListOfPrecious(crews));
    ShowChangePrice(*mMain->m_Button_RemoveAndPut, crews);
}

// The box is hidden first, so the callback starts with it already dismissed.
void UICrewEatShipMessageBoxWindow::Answer(bool areSaved) {
    Hide();
    OnConfirm(areSaved);
}

void UICrewEatShipMessageBoxWindow::OnCancelButtonClick() {
    Hide();
    OnCancel();
}

// --- Move to another ship

void UICrewReplaceMessageBoxWindow::Init() {
    UIWindow::Init();
    HideOnClick({mMain->m_CancelButton});
    mMain->m_ConfirmButton->AddClickListener(Guard(this, [this] { OnConfirmButtonClick(); }));
}

void UICrewReplaceMessageBoxWindow::SetData(const std::shared_ptr<ShipItemData>& ship,
                                            const std::shared_ptr<CrewItemData>& slotCrew,
                                            const std::shared_ptr<CrewItemData>& replaceCrew) {
    mShipItemData = ship;
    mSlotCrewItemData = slotCrew;
    mReplaceCrewItemData = replaceCrew;
    mMain->m_c1->SetSelectedPage(slotCrew ? Layout::Page_c1::held : Layout::Page_c1::vacant);
    SetCrewItem(*mMain->m_ACrew, replaceCrew);
    SetCrewItem(*mMain->m_BCrew, slotCrew);

    const std::string who = replaceCrew->LocalizationName(), to = ship->LocalizationName();
    const std::string from = Need(ShipOf(*replaceCrew).get(), "the ship of a crew").LocalizationName();
    mMain->m_Tips->SetText(slotCrew ? Loc("LOC_CREW_REPLACE_TIPS_HAS_CREW", who, from, to, to)
                                    : Loc("LOC_CREW_REPLACE_TIPS_NO_CREW", who, from, to));
    // If the post is held, both crews leave their ships and both are paid for: 100 and 250 make
    // 350. With a vacant post only the moving crew counts.
    ShowChangePrice(*mMain->m_ConfirmButton, slotCrew ? CrewList{slotCrew, replaceCrew} : CrewList{replaceCrew});
}

void UICrewReplaceMessageBoxWindow::SetCrewItem(lobby::UI_ReplaceItem& cell,
                                                const std::shared_ptr<CrewItemData>& crew) const {
    cell.m_CurrCrew->SetVisible(crew != nullptr);
    cell.m_CurrCrew->SetCommonItemData(crew);
    // A null crew stands for the vacant post, which has no crew to find a ship by, so the
    // destination ship is shown.
    cell.m_OwnShip->SetCommonItemData(crew ? ShipOf(*crew) : mShipItemData);
}

Task<> UICrewReplaceMessageBoxWindow::OnConfirmButtonClick() {
    const CrewItemData& crew = *mReplaceCrewItemData;
    // Only the displaced crew needs room in a bag; the other moves straight from ship to ship.
    if (mSlotCrewItemData && TryShowBagFullTips(*mSlotCrewItemData)) co_return;
    // An id of 0 tells the server that the post is vacant.
    const uint64_t holderId = mSlotCrewItemData ? mSlotCrewItemData->Id() : 0;
    // OnReplace runs only if the request succeeded, while the box hides in either case.
    if (co_await AskServer(Service<CrewService>().SendExchangeEquipShipCrewReqMsg(
            crew.ShipId(), crew.CrewsInfoRaw()->slot, crew.Id(), mShipItemData->Id(), holderId)))
        OnReplace();
    Hide();
}

WINDOW(UICrewRemoveMessageBoxWindow)
WINDOW(UICrewChangeMessageBoxWindow)
WINDOW(UICrewEatShipMessageBoxWindow, .layer = UILayerOrder::POP)
WINDOW(UICrewReplaceMessageBoxWindow)
