/*
 * Draws a crew with its attributes and upgrade price, and lets the player teach it expertise from
 * books. SetData hands the crew to the proxy, whose event comes back to OnCurrCrewUpdate and
 * redraws everything that depends on the crew; a gained level takes the same path. For expertise,
 * the panel view announces the picked book, the proxy keeps it for the request, and the answer is
 * played as an animation before the rows are redrawn. Init has to run before SetData, since it
 * creates the proxy, the subscription and the panel view that the redraw reads.
 */
#include "ui/crews/upgrade/crew_upgrade_window.h"

#include "config/crew_enchant_info_raw.h"
#include "config/crews_info_raw.h"
#include "config/crews_level_raw.h"
#include "items/item_kinds.h"
#include "protocol/crew/crew.pb.h"
#include "protocol/item/item_types.pb.h"
#include "ui/common/toast.h"
#include "ui/crews/crew_bag_window.h"
#include "ui/crews/crew_expertise_panel_view.h"
#include "ui/crews/crew_texts.h"
#include "ui/crews/upgrade/crew_upgrade_window_proxy.h"
#include "ui/framework/ui_view_manager.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/hangar/ships_main_window.h"
#include "ui/help/help_windows.h"
#include "ui/lobby/UI_CrewUpgrade_Main.h"
#include "ui/lobby/UI_Crew_Upgrade_MinorAttrItem.h"
#include "ui/lobby/lobby_window_res_list.h"

namespace {

using MinorRow = lobby::UI_Crew_Upgrade_MinorAttrItem;

// Works on a copy of the protocol data, so previewing another level does not change the crew that
// CrewService holds.
CrewItemData CrewAtLevel(const CrewItemData& crew, int level) {
    protocol::CrewInfo info = crew.CrewInfo();
    info.set_lv(level);
    return CrewItemData(info);
}

std::string MainValueText(const CrewItemData& crew) { return crew.MainAttrList().at(0).GetAttrValueText(); }

// Describes the next change of the minor attributes: at first, the original ones get stronger; later, new ones are
// added.
std::string TipsOfMinorStep(const CrewItemData& next) {
    // The integer division gives the number of the minor step that the next level reaches. With
    // rarity 3, steps 1 and 2 promote because 2 >= 1 and 2 >= 2, while step 3 unlocks because 2 >=
    // 3 is false.
    const bool promotes =
        next.Rarity() - 1 >= static_cast<int>(next.CrewInfo().lv()) / CrewItemData::PER_MINOR_NEED_LEVEL;
    if (next.IsMaxLevel())
        return Loc(promotes ? "LOC_CREW_UPGRADE_PROMOTE_MINORATTR_LV15_TIPS"
                            : "LOC_CREW_UPGRADE_UNLOCK_MINORATTR_LV15_TIPS");
    return Loc(promotes ? "LOC_CREW_UPGRADE_PROMOTE_MINORATTR_TIPS" : "LOC_CREW_UPGRADE_UNLOCK_MINORATTR_TIPS");
}

}  // namespace

LobbyCommonTopBar UICrewUpgradeWindow::TopBar() {
    return LobbyCommonTopBar().SetLocId("LOC_CREW_UPGRADE_TITLE", Guard(this, &UICrewUpgradeWindow::Hide));
}

void UICrewUpgradeWindow::Init() {
    UIWindow::Init();
    mProxy = CreateProxy<CrewUpgradeWindowProxy>();
    mProxy->OnCurrCrewUpdate.Add(this, &UICrewUpgradeWindow::OnCurrCrewUpdate);
    InitAttempts();
    InitTopBar();
    mMain->m_Button_Upgrade->onClick.Add(this, &UICrewUpgradeWindow::OnUpgradeTabClick);
    mMain->m_Button_Enchant->onClick.Add(this, &UICrewUpgradeWindow::OnEnchantTabClick);
    InitExpertise();
}

void UICrewUpgradeWindow::InitTopBar() {
    common::UI_Component_ResTitle& bar = *mMain->m_TopBar->m_ResTitle;
    bar.m_c1->SetSelectedPage(common::UI_Component_ResTitle::Page_c1::info);
    bar.m_c5->SetSelectedPage(common::UI_Component_ResTitle::Page_c5::title);
    bar.m_Button_ResTitle_Back->onClick.Add(this, TopBar().OnBack());
    bar.m_Button_I->onClick.Add(this, &UICrewUpgradeWindow::OnHelpButtonClick);
    mLobbyWindowResList = &UIViewManager::Instance().CreateView<UILobbyWindowResList>(bar.m_List_Res);
    AddChild(*mLobbyWindowResList, true);
}

void UICrewUpgradeWindow::OnShow() {
    UIWindow::OnShow();
    mMain->m_BG->LoadTexture("CrewUpgrade_BG");
    ResetCrewUpgradeBeforeUI();
    mLobbyWindowResList->LoadResourceItems(Url(), false);
    mMain->m_c1->SetSelectedPage(Layout::Page_c1::upgrade);
    // Called directly so that a reopened window also drops the book kept in the proxy and shows
    // the upgrade title again.
    OnUpgradeTabClick();
}

void UICrewUpgradeWindow::OnHide() {
    EndRunOnHide();
    UIWindow::OnHide();
}

void UICrewUpgradeWindow::Hide() {
    SetUpgradeLvPanelVisible(false);
    UIWindow::Hide();
    if (auto* bag = UIWindowManager::Instance().GetWindow<UICrewBagWindow>()) bag->ReadAllNewCrews();
}

void UICrewUpgradeWindow::OnClickDeviceBackButton() {
    // Back undoes one layer at a time: the open level panel, then a running series of attempts,
    // then the window. During a series it only sets mIsCancelUpgrade, so this press leaves the
    // window open.
    if (mMain->m_CrewUpgradeLvPanel_Main->Visible()) SetUpgradeLvPanelVisible(false);
    else if (mAttempt != Attempt::None) OnCrewUpgradeCancelButtonClick();
    else UIWindow::OnClickDeviceBackButton();
}

void UICrewUpgradeWindow::PlayFadeInAnimation(Callback<void()> callback) {
    // The callback goes to the window's own animation alone. The top bar plays beside it, and
    // nothing here waits for its end.
    UIWindow::PlayFadeInAnimation(std::move(callback));
    mMain->m_TopBar->m_FadeIn->Play();
}

void UICrewUpgradeWindow::PlayFadeOutAnimation(Callback<void()> callback) {
    mMain->m_TopBar->m_FadeOut->Play();
    UIWindow::PlayFadeOutAnimation(std::move(callback));
}

// --- Tabs

void UICrewUpgradeWindow::OnUpgradeTabClick() {
    // Without a book in the proxy, SendEnchant returns before it sends a request, until another
    // book is picked.
    mProxy->SetSelectedEnchantItem(nullptr);
    mMain->m_TopBar->m_ResTitle->m_title->SetText(TopBar().Title());
    if (mProxy->CurrCrew()) mCrewExpertisePanelView->SetCrew(mProxy->CurrCrew());
}

void UICrewUpgradeWindow::OnEnchantTabClick() {
    mMain->m_TopBar->m_ResTitle->m_title->SetText(Loc("LOC_CREW_EXPERTISE_TITLE"));
    if (mProxy->CurrCrew()) mCrewExpertisePanelView->SetCrew(mProxy->CurrCrew());
}

void UICrewUpgradeWindow::OnHelpButtonClick() {
    if (mMain->m_c1->SelectedPage() == Layout::Page_c1::upgrade)
        UIWindowManager::Instance().ShowWindow<UIHelpEquipmentWindow>();
    else UIWindowManager::Instance().ShowWindow<UIHelpExpertiseWindow>();
}

// --- The crew

void UICrewUpgradeWindow::SetData(const std::shared_ptr<CrewItemData>& crew) { mProxy->SetCurrCrew(crew); }

void UICrewUpgradeWindow::SetData(std::any crew) {
    // The pointer form of any_cast gives null instead of throwing, so a value that is not exactly
    // a shared pointer to CrewItemData is ignored.
    if (const auto* given = std::any_cast<std::shared_ptr<CrewItemData>>(&crew)) SetData(*given);
}

// Runs on each SetCurrCrew, including the one after a gained level, where the object is the same
// but its contents have changed. The crew must not be null, and the proxy must already hold the
// new price, which SetPrice reads.
void UICrewUpgradeWindow::OnCurrCrewUpdate(const std::shared_ptr<CrewItemData>& crew) {
    const crews_info_raw& kind = *crew->CrewsInfoRaw();
    mMain->m_SetName->SetText(Loc("LOC_SET_PREFIX", CrewSetName(kind.set_type)));
    mMain->m_c4->SetSelectedIndex(crew->IsAccessory());
    mMain->m_NationName->SetText(CrewNationName(kind.nation));
    mMain->m_SlotName->SetText(crew->LocalizationName());
    SetCrewUpgradeMainAttr(crew);
    SetMinorAttrList(*crew);
    SetPrice();
    if (auto* hangar = UIWindowManager::Instance().GetWindow<UIShipsMainWindow>()) hangar->UpdateCrewCompareView(crew);
}

void UICrewUpgradeWindow::SetCrewUpgradeMainAttr(const std::shared_ptr<CrewItemData>& crew) {
    using Panel = lobby::UI_CrewUpgrade_MainAttr;
    Panel& panel = *mMain->m_CrewUpgrade_MainAttr;
    mMain->m_CrewSlot->SetCommonItemData(crew);
    mMain->m_CrewSlot->SetCommonItemTipsType(CommonItemTipsType::None);
    // Rarities start at 1 and page indexes at 0, so rarity 1 selects page 0.
    mMain->m_CrewRarity->m_c1->SetSelectedIndex(crew->Rarity() - 1);
    panel.m_c2->SetSelectedPage(crew->IsMaxLevel() ? Panel::Page_c2::max : Panel::Page_c2::idle);
    panel.m_Level->SetText(Loc("LOC_LVL", mProxy->Level()));
    panel.m_MainAttr_Name->SetText(crew->MainAttrList().at(0).GetAttrTitle());
    panel.m_MainAttr_Current_Num->SetText(MainValueText(*crew));
    panel.m_MainAttr_Max_Tips->SetText(
        Loc("LOC_MAX_PREFIX", MainValueText(CrewAtLevel(*crew, crew->CrewsInfoRaw()->level_max))));
    // Cleared up front because only a minor step sets this text again; otherwise the tip of the
    // previous crew or level would stay.
    mMain->m_UpgradeTips->SetText("");
    // A crew at its highest level has no next one to preview, so this leaves before the row of
    // nextLevel is looked up.
    if (crew->IsMaxLevel()) {
        mMain->m_MaxTips->SetText(Loc("LOC_SHIP_TRAIN_MAX_LV"));
        return mMain->m_c3->SetSelectedPage(Layout::Page_c3::max);
    }

    const int nextLevel = mProxy->Level() + 1;
    const CrewItemData next = CrewAtLevel(*crew, nextLevel);
    // True when the next level is a multiple of PER_MINOR_NEED_LEVEL. If that were 5, going from 9
    // to 10 would be a minor step and from 10 to 11 would not.
    const bool isMinorStep = nextLevel % CrewItemData::PER_MINOR_NEED_LEVEL == 0;
    const int difficulty = Need(crews_level_raw::GetData(nextLevel), "next level of a crew").difficulty;
    panel.m_MainAttr_Upgrade_Num->SetText(MainValueText(next));
    mMain->m_Chances->SetText(Loc(fmt::format("LOC_CREW_UPGRADE_PROBABILITY_{}", difficulty)));
    mMain->m_c3->SetSelectedPage(isMinorStep ? Layout::Page_c3::minor : Layout::Page_c3::plain);
    if (isMinorStep) mMain->m_UpgradeTips->SetText(TipsOfMinorStep(next));
}

void UICrewUpgradeWindow::SetMinorAttrList(const CrewItemData& crew) {
    mMain->m_MinorAttrList->SetItemCount(CrewItemData::MAX_MINOR_ATTR_COUNT);
    for (int i = 0; i < CrewItemData::MAX_MINOR_ATTR_COUNT; ++i) {
        auto& row = dynamic_cast<MinorRow&>(*mMain->m_MinorAttrList->GetChildAt(i));
        if (i < std::ssize(crew.MinorAttrList())) {
            SetMinorAttr(row, crew, crew.MinorAttrList()[i]);
        } else {
            row.m_c1->SetSelectedPage(MinorRow::Page_c1::locked);
            // Row i opens at step i + 1: with 5 levels per step, the row at index 2 would show
            // level 15.
            row.m_UnlockLv->SetText(Loc("LOC_LVL", CrewItemData::PER_MINOR_NEED_LEVEL * (i + 1)));
        }
    }
}

void UICrewUpgradeWindow::SetMinorAttr(MinorRow& row, const CrewItemData& crew, const CrewAttribute& minor) {
    using Page = MinorRow::Page_c1;
    const CrewAttribute* learnt = crew.GetMinorEnchantAttr(minor);
    // The selection is read from the panel view, not from the proxy. A row that matches the picked
    // book shows the range the book can give, even if the crew has already learnt that expertise.
    const auto& book = mCrewExpertisePanelView->SelectedCrewEnchantItemData();
    if (book && book->CrewEnchantInfoRaw->attr_type == minor.CrewAttrType) {
        row.m_c1->SetSelectedPage(learnt ? Page::relearning : Page::learning);
        row.m_Enchant_Num_Range->SetText(book->CrewEnchantInfoRaw->GetAttrDesc());
    } else {
        row.m_c1->SetSelectedPage(!learnt ? Page::plain : learnt->IsMaxChange ? Page::mastered : Page::learnt);
    }
    row.m_Current_Enchant_Num->SetText(learnt ? "+" + learnt->GetAttrValueText() : "");
    row.m_MinorTitle->SetText(minor.GetAttrTitle() + (minor.Level > 0 ? fmt::format(" ({})", minor.Level) : ""));
    row.m_Current_MinorAttr_Num->SetText(minor.GetAttrValueText());
}

void UICrewUpgradeWindow::SetPrice() {
    mMain->m_Button_UpgradeCrew->SetUniversalItem(mProxy->UpgradePrice(), true);
    mMain->m_Button_UpgradeCrew->CheckUniversalItemEnough();
}

// --- Expertise

void UICrewUpgradeWindow::InitExpertise() {
    mCrewExpertisePanelView =
        &UIViewManager::Instance().CreateView<UICrewExpertisePanelView>(mMain->m_CrewExpertise_Panel);
    AddChild(*mCrewExpertisePanelView, true);
    mCrewExpertisePanelView->OnCrewEnchantItemSelected.Add(this, &UICrewUpgradeWindow::OnCrewEnchantItemSelected);

    common::UI_Button_Combat& button = *mMain->m_Button_Expertise;
    // One price object is reused for the whole life of the window: picking a book changes its
    // Amount and hands it to the button again. It starts at 0 because no book is picked yet.
    mEnchantCostPrice = std::make_shared<UniversalItemData>(item_raw::GetUniqueItem(protocol::ItemSubSilver), 0);
    button.AddClickListener(Guard(this, [this](ui::EventContext&) { OnExpertiseButtonClick(); }));
    // Amount 0 stands for no picked book and brings up the hint, so a book has to cost more than 0
    // to count as picked here.
    button.AddExtraTryShowMsgBox(Guard(this, [this] {
        if (mEnchantCostPrice->Amount == 0) Toast::ShowLocId("LOC_SELECT_EXPERTISE_TIPS");
        return mEnchantCostPrice->Amount == 0;
    }));
    button.SetUniversalItem(mEnchantCostPrice);
    button.SetExtraEnough(false);
}

void UICrewUpgradeWindow::OnCrewEnchantItemSelected(const std::shared_ptr<CrewEnchantItemData>& book) {
    common::UI_Button_Combat& button = *mMain->m_Button_Expertise;
    mProxy->SetSelectedEnchantItem(book);
    mEnchantCostPrice->Amount = book ? book->CrewEnchantInfoRaw->enchant_item_cost : 0;
    button.SetExtraEnough(book != nullptr);
    button.SetUniversalItem(mEnchantCostPrice);
    button.CheckUniversalItemEnough();
    // The row that matches the new book changes its page, and the row of the former book has to
    // change back.
    SetMinorAttrList(*mProxy->CurrCrew());
}

Task<> UICrewUpgradeWindow::OnExpertiseButtonClick() {
    const auto answer = co_await mProxy->SendEnchant();
    if (!answer) co_return;
    const auto* book = crew_enchant_info_raw::GetData(static_cast<int>(answer->enchant_item_id()));
    if (!book) co_return;
    const auto& known = mProxy->CurrCrew()->EnchantAttrList();
    // The list is read after the answer because CrewService updates the crew in place, and the new
    // value is found by the book's attribute type.
    const auto learnt = std::ranges::find(known, book->attr_type, &CrewAttribute::CrewAttrType);
    if (learnt == known.end()) co_return;

    // The slot of the learnt attribute serves as the row index, so rows and slots must keep the
    // same order.
    auto& row = dynamic_cast<MinorRow&>(*mMain->m_MinorAttrList->GetChildAt(learnt->Slot));
    row.m_Enchant_MG_AddNum->SetText("+" + learnt->GetAttrValueText());
    row.m_c1->SetSelectedPage(MinorRow::Page_c1::learnt);
    // A value at its maximum takes precedence over a large gain. The last animation plays for an
    // ordinary gain, where the attribute has been learnt all the same.
    ui::Transition* result = learnt->IsMaxChange  ? row.m_Enchant_succeed_max
                             : answer->is_large() ? row.m_Enchant_succeed
                                                  : row.m_Enchant_failed;
    // Locked before the animation starts and released in its callback, so that no other book is
    // picked and no new request is started from the button meanwhile.
    SetEnchanting(true);
    result->Play(Guard(this, [this] {
        // The panel refreshes first because SetMinorAttrList reads the picked book from it.
        mCrewExpertisePanelView->RefreshGlyphStorage();
        SetMinorAttrList(*mProxy->CurrCrew());
        SetEnchanting(false);
        mMain->m_Button_Expertise->CheckUniversalItemEnough();
    }));
}

void UICrewUpgradeWindow::SetEnchanting(bool isEnchanting) {
    mMain->m_CrewExpertise_Panel->SetTouchable(!isEnchanting);
    mMain->m_Button_Expertise->SetEnabled(!isEnchanting);
}

WINDOW(UICrewUpgradeWindow, .layer = UILayerOrder::POP, .fullScreen = true)
