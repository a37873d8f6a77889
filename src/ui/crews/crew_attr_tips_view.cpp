/*
 * Shows the card of a crew or accessory, with buttons to put it on a ship, upgrade it or remove
 * it. SetData stores the item and fills the card, and the buttons then work on that item and on
 * mShipItemData, which must be set before SetData. Putting on checks the accessory's slot and
 * nation, then whether the item serves on another ship, then whether the slot is taken. Only if
 * nothing stands in the way is the request sent from here; the other cases open a window.
 */
#include "ui/crews/crew_attr_tips_view.h"

#include <algorithm>

#include "config/crews_info_raw.h"
#include "config/crews_set_info_raw.h"
#include "config/ship_info_raw.h"
#include "items/ship_item_data.h"
#include "protocol/crew/crew.pb.h"
#include "services/crews/crew_service.h"
#include "services/service_manager.h"
#include "ui/common/ask_server.h"
#include "ui/crews/accessory_tips_windows.h"
#include "ui/crews/crew_message_boxes.h"
#include "ui/crews/crew_set_detail_window.h"
#include "ui/crews/crew_texts.h"
#include "ui/crews/upgrade/crew_upgrade_window.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/lobby/UI_Crew_AttrTips_Transition.h"

void UICrewAttrTipsView::Init() {
    EnableTouchableOnPlayTransition = true;  // the player can tap other crews while the card fades
    mCard = mMain->m_Crew_AttrTips;
    mCard->m_CrewItem->SetCommonItemTipsType(CommonItemTipsType::None);
    // The handler is a coroutine whose Task is dropped here, so the click doesn't wait for the
    // server's answer.
    mCard->m_Button_PutOn->onClick.Add(this, [this] { OnPutOnButtonClick(); });
    mCard->m_Button_Upgrade->onClick.Add(this, &UICrewAttrTipsView::OnUpgradeButtonClick);
    mCard->m_Button_Remove->onClick.Add(this, &UICrewAttrTipsView::OnRemoveButtonClick);
    mCard->m_Bg->m_Button_Close->onClick.Add(this, &UICrewAttrTipsView::Close);
    mCard->m_SetInfo->m_Button_Info->onClick.Add(this, &UICrewAttrTipsView::OnSetDetailButtonClick);
}

void UICrewAttrTipsView::SetData(std::shared_ptr<CrewItemData> crew, bool showEquipShip, bool isSellCrew) {
    using Page = lobby::UI_Crew_AttrTips::Page_c1;
    mCrew = std::move(crew);
    mShowEquipShip = showEquipShip;
    // Has to follow the assignment of mCrew, which IsAboard reads.
    mCard->m_c1->SetSelectedPage(IsAboard() ? Page::aboard : Page::elsewhere);
    mCard->m_CrewItem->SetCommonItemData(mCrew);
    mCard->m_CrewItem->SetShowEquipShipEnable(showEquipShip);
    mCard->m_Info->SetCrew(*mCrew);
    mCard->m_MinorAttrList->SetCrew(*mCrew);
    // A crew shown for sale can be looked at, but not put on or upgraded.
    mCard->m_Button_PutOn->SetEnabled(!isSellCrew);
    mCard->m_Button_Upgrade->SetEnabled(!isSellCrew);
    ShowSet();
}

// Fills in the part about the set. The type is compared with kNoSet: lower numbers are crew sets,
// higher ones are accessory sets, and kNoSet itself means that there is no set.
void UICrewAttrTipsView::ShowSet() {
    using Kind = lobby::UI_Crew_AttrTips::Page_c2;
    constexpr int kNoSet = crews_set_info_raw::ACCESSORY_SET_TYPE_START;
    const int setType = mCrew->CrewsInfoRaw()->set_type;
    const auto& tiers = crews_set_info_raw::GetCrewsSetListBySetType(setType);
    mCard->m_SetTitle->SetText(CrewSetTitle(setType));
    if (!tiers.empty()) {
        // Counts the crews of this set aboard the view's ship, so the item on the card counts only
        // if it is aboard too. A null list counts as 0.
        const CrewList* crews = Service<CrewService>().GetShipCrews(mShipItemData->Id());
        const auto setOf = [](const auto& crew) { return crew->CrewsInfoRaw()->set_type; };
        mCard->m_SetInfo->SetData(*tiers.front(), crews ? std::ranges::count(*crews, setType, setOf) : 0);
    }
    // The texts below are for accessories only.
    if (!mCrew->IsAccessory()) return mCard->m_c2->SetSelectedPage(Kind::crew);

    mCard->m_c2->SetSelectedPage(setType == kNoSet  ? Kind::no_set
                                 : setType > kNoSet ? Kind::accessory_set
                                                    : Kind::crew_set);
    // An accessory can also belong to a crew set. Its own name is then put before the title of
    // that set.
    mCard->m_TypeName->SetText(setType < kNoSet
                                   ? fmt::format("{}         {}", mCrew->LocalizationName(), CrewSetTitle(setType))
                                   : CrewSetName(setType));
    mCard->m_SlotName->SetText(mCrew->LocalizationName());
    mCard->m_SetDesc->SetText(tiers.empty() ? "" : CrewSetBonusText(*tiers.front()));
}

void UICrewAttrTipsView::Refresh() {
    // After Close there is no crew, and the card stays as it is.
    if (mCrew) SetData(mCrew, mShowEquipShip, false);
}

void UICrewAttrTipsView::Close() {
    // Cleared before the transition starts, so a Refresh in the meantime does not fill the card
    // again.
    mCrew = nullptr;
    // OnClose is handed to the transition instead of being raised right here.
    TransitionHide(Guard(this, [this] { OnClose.Raise(); }));
}

// Being installed is not enough, because the crew may serve on another ship.
bool UICrewAttrTipsView::IsAboard() const { return mCrew->IsInstalled() && mCrew->ShipId() == mShipItemData->Id(); }

// Opens a message and returns true if the accessory can't be put on this ship, which tells the
// caller to stop. If the slot is locked and the nation is wrong too, the message is about the
// slot.
bool UICrewAttrTipsView::TryShowAccessoryTips() const {
    const crews_info_raw& kind = *mCrew->CrewsInfoRaw();
    const bool isLocked = !mShipItemData->IsAccessorySlotUnlock(kind.slot);
    // An accessory of the universal nation fits a ship of any nation.
    const bool nationFits = kind.nation == mShipItemData->ShipInfoRaw()->nation ||
                            kind.nation == crews_set_info_raw::UNIVERSAL_ACCESSORY_NATION;
    if (!isLocked && nationFits) return false;
    UIWindowManager::Instance().ShowWindow<UIAccessoryEquipTipsWindow>(
        mCrew, Unguarded([isLocked](UIAccessoryEquipTipsWindow* tips) {
            if (isLocked) tips->SetSlotLocked();
            else tips->SetNationWrong();
        }));
    return true;
}

Task<> UICrewAttrTipsView::OnPutOnButtonClick() {
    if (mCrew->IsAccessory() && TryShowAccessoryTips()) co_return;
    UIWindowManager& windows = UIWindowManager::Instance();
    CrewService& service = Service<CrewService>();
    // The boxes work with these copies, so a later SetData or Close, which changes mCrew, does not
    // alter what the player is asked about.
    const auto ship = mShipItemData;
    const auto crew = mCrew;
    const int slot = crew->CrewsInfoRaw()->slot;
    const auto holder = service.GetShipSlotCrew(ship->Id(), slot);
    // Applies only if the card shows the ship a crew serves on. Otherwise a crew from another ship
    // is treated like a free one. The holder may be null here, since an empty slot on this ship
    // doesn't matter yet.
    if (mShowEquipShip && crew->IsInstalled() && !IsAboard()) {
        const auto setUp = [=, this](UICrewReplaceMessageBoxWindow* box) {
            box->OnReplace = OnReplace;
            box->SetData(ship, holder, crew);
        };
        // Guarded because setUp reads OnReplace through this. The lambdas for the other boxes hold
        // copies and don't need the view.
        windows.ShowWindow<UICrewReplaceMessageBoxWindow>(Guard(this, setUp));
    } else if (holder) {
        windows.ShowWindow<UICrewChangeMessageBoxWindow>(
            Unguarded([=](UICrewChangeMessageBoxWindow* box) { box->SetData(ship, holder, crew); }));
    } else {
        // The slot is free, so there is nothing to ask the player.
        co_await AskServer(service.SendEquipShipCrewReqMsg(ship->Id(), slot, crew->Id()));
    }
}

void UICrewAttrTipsView::OnUpgradeButtonClick() { UIWindowManager::Instance().ShowWindow<UICrewUpgradeWindow>(mCrew); }

void UICrewAttrTipsView::OnRemoveButtonClick() {
    // Nothing is removed here: the box receives the ship and the crew and takes over. It holds
    // copies, so it doesn't depend on mCrew staying set.
    UIWindowManager::Instance().ShowWindow<UICrewRemoveMessageBoxWindow>(Unguarded(
        [ship = mShipItemData, crew = mCrew](UICrewRemoveMessageBoxWindow* box) { box->SetData(ship, crew); }));
}

void UICrewAttrTipsView::OnSetDetailButtonClick() { UICrewSetDetailWindow::ShowFor(mCrew); }
