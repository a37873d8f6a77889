/*
 * Runs the page where materials are spent to raise a ship's blessing, and where a blessing is
 * chosen or changed. Ship and selection updates go through the proxy and come back as a page
 * state, preview stars and level rows. The upgrade button passes checks and questions before
 * RaiseBlessing asks the server. A gained level then leads to an animation, the result window and,
 * when that hides, a refresh.
 */
#include "ui/hangar/blessings/blessing_up_view.h"

#include "config/loc.h"
#include "config/ship_blessing_info_raw.h"
#include "config/system_config.h"
#include "scenes/ships/lobby_ship_manager.h"
#include "services/analytics/track_analysis_manager.h"
#include "ui/common/common_message_box.h"
#include "ui/common/prices/price_buttons.h"
#include "ui/common/toast.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/hangar/blessings/blessing_confirm_window.h"
#include "ui/hangar/blessings/blessing_level_row.h"
#include "ui/hangar/blessings/blessing_result_window.h"
#include "ui/hangar/blessings/blessing_up_view_proxy.h"
#include "ui/hangar/ship_develop_main_window.h"
#include "ui/hangar/upgrade/ship_use_questions.h"
#include "ui/hangar/upgrade/upgrade_effect.h"
#include "ui/hangar/upgrade/upgrade_stock.h"
#include "ui/lobby/UI_ShipBlessingUp_Main.h"

void UIShipBlessingUpView::Init() {
    mViewProxy = CreateProxy<ShipBlessingUpViewProxy>();
    Use(*mViewProxy);
    mMain->m_Button_ShipUpgrade->onClick.Add(this, [this] { OnBlessingUpButtonClick(); });
    mMain->m_blessingIcon->onClick.Add(this, &UIShipBlessingUpView::OnBlessingSelectClicked);
    mMain->m_btnChangeBlessing->onClick.Add(this, &UIShipBlessingUpView::OnBlessingSelectClicked);
}

void UIShipBlessingUpView::OnShow() {
    // Clears a flag left over if the page went away during the animation. While it is set, the
    // upgrade button does nothing.
    mIsPlayingBlessingUpAnim = false;
    UIShipMaterialPage::OnShow();
}

void UIShipBlessingUpView::SetShip(const std::shared_ptr<ShipItemData>& ship) {
    UIShipMaterialPage::SetShip(ship);
    // The selection view was opened for the previous ship, so it is closed when the ship is set.
    if (auto* window = UIShipDevelopMainWindow::Current()) window->HideBlessingSelectView();
}

// --- Drawing

void UIShipBlessingUpView::OnShipUpdate() {
    // The setter takes a plain blessing id, and the proxy adds the level when the level id is
    // read. Without a ship, 0 stands for no blessing.
    mViewProxy->SetSelectedBlessingLvId(mShipItemData ? mShipItemData->BlessingId() : 0);
}

void UIShipBlessingUpView::OnSelectedItemsUpdate() {
    const ShipItemData* ship = mShipItemData.get();
    const bool takesSome = ship && !Materials().empty();
    // A limit of 4 at level 1 opens 3 slots. The clamp keeps a ship at or above its limit at 0,
    // and without materials no slot opens either.
    const int open = takesSome ? std::max(0, ship->MaxAvailableBlessingLv() - ship->BlessingLv()) : 0;
    mMain->m_Consume->Show(mViewProxy->SelectedItems(), {.count = UpgradeSlotCount(), .open = open, .marksNext = true},
                           Guard(this, &UIShipBlessingUpView::PutBack));
    // Comes before the null check, because this call also switches to the noShip page.
    RefreshViewState();
    if (!ship) return;
    // Each selected item counts as one level, so level 2 with 2 items previews 4.
    const int target = ship->BlessingLv() + mViewProxy->SelectedCount();
    mMain->m_StarTips->SetStars(ship->Star(), ship->AscensionLevel(), target);
    mMain->m_StarTips->SetWaitingBlessingUp(mViewProxy->IsCanBlessingUp(), ship->BlessingLv(), target);
}

void UIShipBlessingUpView::RefreshViewState() {
    using enum Layout::Page_c1;
    const auto& page = mMain->m_c1;
    const ShipItemData* ship = mViewProxy->Ship().get();
    if (!ship) return page->SetSelectedPage(noShip);
    // The first match wins. A ship at the top level shows highest even if its ascension level
    // would stop it, and level 2 at ascension level 2 shows needsAscension whatever is selected.
    // The noShip and tooCommon pages return early, without drawing level details.
    if (ship->BlessingLv() == SystemConfig::MaxBlessingLevel) page->SetSelectedPage(highest);
    else if (!ship_blessing_info_raw::IsAvailableRarity(ship->Rarity())) return page->SetSelectedPage(tooCommon);
    else if (ship->BlessingLv() >= ship->AscensionLevel()) page->SetSelectedPage(needsAscension);
    else page->SetSelectedPage(mViewProxy->IsCanBlessingUp() ? ready : waiting);
    RefreshBlessingLevelDetails();
}

void UIShipBlessingUpView::RefreshBlessingLevelDetails() {
    // The level id holds blessing * 100 + level, with the selected materials already counted.
    // Blessing 12 at level 2 with one item gives 1203: dividing finds blessing 12, and the
    // remainder 3 marks rows 1 to 3 as reached, so the player sees the result before paying.
    const int levelId = mViewProxy->GetSelectedBlessingLvId();
    const ship_blessing_info_raw* blessing = ship_blessing_info_raw::GetData(levelId / 100);
    mMain->m_HasBlessing->SetSelectedIndex(blessing != nullptr);
    mMain->m_blessingIcon->Show(blessing);
    mMain->m_BlessingName->SetText(blessing ? blessing->LocalizedName() : Loc("LOC_BLESSING_NONE"));
    ui::List& levels = *mMain->m_blessingSkillDetails;
    // Emptied before the early return, so that no rows stay behind when no blessing is selected.
    levels.RemoveChildrenToPool();
    if (!blessing) return;
    for (int level = 1; level <= SystemConfig::MaxBlessingLevel; ++level)
        dynamic_cast<lobby::UI_BlessingLevelRow&>(*levels.AddItemFromPool())
            .Show(blessing->id, level, levelId % 100 >= level, mViewProxy->Ship()->Rarity());
    levels.ScrollToItem(0);
}

// --- Picking materials

void UIShipBlessingUpView::OnSelectionRefused() {
    // A refusal caused by the ascension limit gets an offer to ascend; other refusals are left to
    // the base page.
    if (mViewProxy->NeedsHigherAscensionLevel()) OfferToAscend();
    else UIShipMaterialPage::OnSelectionRefused();
}

void UIShipBlessingUpView::OfferToAscend() const {
    // Captures the ship now, so that the answer applies to the ship the question was about even if
    // the page has moved on.
    const Callback<void()> goAscend = Guard(this, [ship = mViewProxy->Ship()] {
        if (auto* window = UIShipDevelopMainWindow::Current()) window->SetShipForAscensionLevelUp(ship);
    });
    CommonMessageBoxData()
        .SetLocId("LOC_BLESSING_NEED_HIGHER_ASCENSION_LEVEL_CONFIRM_TITLE",
                  "LOC_BLESSING_NEED_HIGHER_ASCENSION_LEVEL_CONFIRM_DESC", CommonMessageBoxType::ConfirmOkAndClose,
                  goAscend, {}, "LOC_BTN_BLESSING_NEED_HIGHER_ASCENSION_LEVEL_CONFIRM")
        .Show();
}

// Fragments of the wrong kind get a toast and a bundle too small for a level gets a message box.
// Anything else is toggled between selected and not selected.
void UIShipBlessingUpView::OnItemClick(const ShipUpgradeItem& entry) {
    if (entry->State == ShipUpgradeItemModelState::Mismatch) Toast::ShowLocId("LOC_SHIP_BLESSING_FRAG_MISMATCH_DESC");
    else if (entry->State != ShipUpgradeItemModelState::Locked) SetItemSelected(entry, !entry->IsSelected());
    else
        CommonMessageBoxData().SetLocId("LOC_SHIP_BLESSING_FRAG_LOCK_TITLE", "LOC_SHIP_BLESSING_FRAG_LOCK_DESC").Show();
}

// --- Choosing the blessing

void UIShipBlessingUpView::ShowBlessingSelectView() {
    if (auto* window = UIShipDevelopMainWindow::Current(); window && mViewProxy->Ship())
        window->ShowBlessingSelectView(mViewProxy->Ship(),
                                       Guard(this, &UIShipBlessingUpView::OnBlessingSelectedChanged));
}

// Works only on the local selection: nothing is sent to the server, and only the level details are
// redrawn.
void UIShipBlessingUpView::SetSelectedBlessingId(int blessingId) {
    mViewProxy->SetSelectedBlessingLvId(blessingId);
    RefreshBlessingLevelDetails();
}

// Changes the ship's blessing on the server. If the ship has no blessing yet, only selects one: the server is told when
// the player adds its first level.
void UIShipBlessingUpView::OnBlessingSelectedChanged(ship_blessing_info_raw* info) {
    // The selection view calls back later, when the page may no longer have a ship.
    if (!mViewProxy->Ship()) return;
    if (mViewProxy->Ship()->BlessingLvId() > 0) {
        mViewProxy->SendShipBlessingChangeReq(info->id);
    } else if (mViewProxy->Ship()->MaxAvailableBlessingLv() == 0) {
        // With a limit of 0 not even a first level could be added, so the choice isn't kept.
        OfferToAscend();
    } else {
        mViewProxy->SetSelectedBlessingLvId(info->id);
        // Redraws the level details as well, as its last step, unless the ship is missing or too
        // common.
        RefreshViewState();
    }
}

// --- Raising it

Task<> UIShipBlessingUpView::OnBlessingUpButtonClick() {
    if (mIsPlayingBlessingUpAnim) co_return;
    // A blessing must be chosen before anything is spent, so this check leads to the selection
    // view instead of just stopping.
    if (!mViewProxy->HasSelectedBlessingId())
        co_return CommonMessageBoxData()
            .SetLocId("LOC_SELECT_BLESSING_TIP_TITLE", "LOC_SELECT_BLESSING_TIPS", CommonMessageBoxType::Confirm,
                      Guard(this, &UIShipBlessingUpView::ShowBlessingSelectView))
            .Show();
    if (mViewProxy->SelectedCount() == 0) co_return;
    const auto price = PriceOfSavedCrews(mViewProxy->SelectedShips());
    // Checked before the player is asked to give up ships, so that nobody answers a question about
    // a raise they can't pay for.
    if (price && CommonWithValueButtonController::TryShowResNotEnoughTips(price)) co_return;
    // Waits for the player's answer; a refusal ends the attempt with nothing sent.
    if (!co_await PlayerGivesUpPreciousShips(mViewProxy->SelectedShips())) co_return;
    const Callback<void()> raise = Guard(this, [this] { RaiseBlessing(); });
    // A ship that already has a blessing goes on at once. Only the first one needs the extra
    // confirm window, which names the chosen blessing.
    if (mViewProxy->Ship()->BlessingLvId() != 0) co_return raise();
    const auto* chosen = ship_blessing_info_raw::GetData(mViewProxy->GetSelectedBlessingSkillId());
    UIBlessingSelectConfirmWindow::Ask({mViewProxy->Ship(), chosen}, raise);
}

Task<> UIShipBlessingUpView::RaiseBlessing() {
    // Taken before the request, because the selection may differ once it returns.
    const int itemCount = mViewProxy->SelectedCount();
    if (!co_await mViewProxy->SendShipBlessingUpgradeReq()) co_return;
    const auto ship = mViewProxy->Ship(), before = mViewProxy->BeforeShip();
    UIShipDevelopMainWindow* window = UIShipDevelopMainWindow::Current();
    // The request succeeded but the level is the same, so the page is just refreshed, with no
    // result window and without blocking the button.
    if (before->BlessingLv() == ship->BlessingLv()) {
        if (window) window->Refresh();
        co_return PlayUpgradeSound();
    }
    TrackAnalysisManager::Instance().TrackBlessingUpgrade(ship->ShipCfgId(), before->BlessingLv(), ship->BlessingLv(),
                                                          itemCount, 0);
    // Stays set while the result window is open. OnBlessingUpCompleteFadeOut clears it when the
    // closing animation ends.
    mIsPlayingBlessingUpAnim = true;
    mMain->m_HideRedTips->Play();
    using Result = UIShipBlessingUpAttributeChangedWindow;
    // Holds both ships by value, so the result window compares exactly this raise. The listener
    // ties the window's hiding to the page's return.
    const Callback<void(Result*)> fill = Guard(this, [this, before, ship](Result* result) {
        result->SetShip(before, ship);
        result->OnBlessingUpCompleteListener.Add(this, &UIShipBlessingUpView::OnBlessingUpCompleteFadeOut);
    });
    if (window)
        window->PlayWindowAnimation(true,
                                    Guard(this, [fill] { UIWindowManager::Instance().ShowWindow<Result>(fill); }));
    PlayUpgradeEffect(LobbyShipEffectType::BlessingUp);
}

// Second half of the raise, run when the result window hides. The upgrade button works again only
// after the reverse animation has called back.
void UIShipBlessingUpView::OnBlessingUpCompleteFadeOut() {
    Refresh();
    if (auto* window = UIShipDevelopMainWindow::Current())
        window->PlayWindowAnimation(false, Guard(this, [this] { mIsPlayingBlessingUpAnim = false; }));
    mMain->m_ShowRedTips->Play();
}

SHIP_PAGE(UIShipBlessingUpView, Blessing)
