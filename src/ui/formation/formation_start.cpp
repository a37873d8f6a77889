// The formation screen's buttons that start a battle or a series.
#include "base/clock.h"
#include "config/item_raw.h"
#include "config/loc.h"
#include "config/special_action_level_raw.h"
#include "config/system_config.h"
#include "framework/text/number_text.h"
#include "items/item_kinds.h"
#include "services/bag/universal_bag_service.h"
#include "services/battle/battle_info_manager.h"
#include "services/battle/super_raid_service.h"
#include "services/nation_war/nation_war_service.h"
#include "services/service_manager.h"
#include "services/special_action/special_action_service.h"
#include "ui/bag/temp_bag_warning.h"
#include "ui/common/common_message_box.h"
#include "ui/common/toast.h"
#include "ui/formation/formation_view.h"
#include "ui/formation/multi_battle_setting_window.h"
#include "ui/formation/super_raid_tips_window.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/lobby/UI_Formation_Main.h"
#include "ui/tutorial/tutorial_manager.h"

namespace {

// Caps the 64-bit amount at INT32_MAX, so a huge stock does not turn negative in the cast.
int AmountInBag(int itemId) {
    const int64_t amount = Service<UniversalBagService>().Data().GetItemAmount(itemId);
    return static_cast<int>(std::min<int64_t>(amount, INT32_MAX));
}

// Returns the level if its battles cost two different items, otherwise null.
const special_action_level_raw* LevelWithTwoCosts(const BattleFormationViewModel& model) {
    // The variant may hold another kind of level, or a null pointer of this kind; both give null.
    const auto* level = std::get_if<const special_action_level_raw*>(&model.LevelRawData);
    return level && *level && SpecialActionService::IsIronTwins((*level)->campaign) ? *level : nullptr;
}

// Returns the nation whose energy pays for the battle; null in other modes.
const NationWarData* NationAtWar(const BattleFormationViewModel& model) {
    return model.BattleModeType == protocol::BattleModeNationWar
               ? Service<NationWarService>().GetNationWarDataByLevelId(model.LevelId)
               : nullptr;
}

// In some modes, each battle of a series costs a special item instead of energy.
bool IsSeriesPaidWithEnergy(protocol::BattleModeType mode) {
    return mode == protocol::BattleModeNationWar || mode == protocol::BattleModeDoomTower;
}

// Without a needed resource, even a mode paid with energy falls back to the item from
// SystemConfig, so there is a name to show.
std::string NameOfPriceOfSeries(const BattleFormationViewModel& model) {
    const int item = IsSeriesPaidWithEnergy(model.BattleModeType) && model.NeedRes
                         ? model.NeedRes->CfgId()
                         : SystemConfig::MultiBattleItemIdForCampaignAndSpecialAction;
    return Need(item_raw::GetData(item), "price of a series").LocalizationName();
}

// Rounds down, so 7 with a price of 2 gives 2 * 3 = 6 spent and a result of 3. A zero divisor
// gives 0 instead of a division by zero.
int Quotient(int64_t amount, int64_t divisor) { return divisor == 0 ? 0 : static_cast<int>(amount / divisor); }

}  // namespace

// --- One battle

void UIBattleFormationView::UpdateBattleButton() {
    using Button = lobby::UI_Button_StartBattle;
    // Runs every second while the view is shown as well as after changes, so each path sets the
    // pages, texts and grayed state it needs again rather than rely on the previous call.
    Button& button = *mMain->m_Formation_Main_Transition_Bottom->m_Btn_Battle;
    const UniversalItemData* cost = mProxy->NeedRes().get();
    button.m_c1->SetSelectedPage(cost ? Button::Page_c1::cost : Button::Page_c1::free);
    if (!cost) return button.SetGrayed(false);  // free battles are always possible
    if (const special_action_level_raw* level = LevelWithTwoCosts(Model())) return ShowTwoCosts(button, *level);
    button.m_c2->SetSelectedPage(Button::Page_c2::one);
    button.m_currencyIcon->SetUrl(cost->SmallIconPath());
    // The rate multiplies the price: an amount of 10 at a rate of 2 shows 20. The check for a
    // nation's energy below must use the same product, or the button would disagree with its text.
    button.m_Text_Amount->SetText(Utils::ToThousand(cost->Amount * mProxy->CostRate()));
    const NationWarData* nation = NationAtWar(Model());
    // In a nation war the energy belongs to the nation, so it is compared here; the other modes
    // leave the check to the proxy.
    button.SetGrayed(nation ? nation->LeftEnergy() < cost->Amount * mProxy->CostRate() : !mProxy->IsNeedResEnough());
    button.m_cost_state->SetSelectedIndex(button.Grayed());
}

// Call it only when NeedRes() is not null, as UpdateBattleButton has checked. The rate applies to
// the first price alone; the second is shown and checked with the amount from the level. Each
// price gets its own state, so the player sees which one is short, while one missing price is
// enough to gray the button.
void UIBattleFormationView::ShowTwoCosts(lobby::UI_Button_StartBattle& button, const special_action_level_raw& level) {
    const UniversalItemData& first = *mProxy->NeedRes();
    const UniversalItemData second(level.special_cost_item, level.special_cost_amount);
    const bool hasFirst = mProxy->IsNeedResEnough(), hasSecond = BattleFormationViewProxy::IsExtraCostEnough(second);
    button.m_c2->SetSelectedPage(lobby::UI_Button_StartBattle::Page_c2::two);
    button.m_multiIcon1->SetUrl(first.SmallIconPath());
    button.m_multiText1->SetText(Utils::ToThousand(first.Amount * mProxy->CostRate()));
    button.m_multi1_state->SetSelectedIndex(!hasFirst);
    button.m_multiIcon2->SetUrl(second.SmallIconPath());
    button.m_multiText2->SetText(Utils::ToThousand(second.Amount));
    button.m_multi2_state->SetSelectedIndex(!hasSecond);
    button.SetGrayed(!hasFirst || !hasSecond);
    button.m_cost_state->SetSelectedIndex(button.Grayed());
}

void UIBattleFormationView::OnStartBattle() {
    const double now = Clock::Instance().real.Now();
    // Ignored clicks do not move the stored time. With clicks at 10.0, 10.5 and 11.2, the second
    // is dropped and the third passes, being 1.2 after the first. The time is stored before the
    // checks below, so a click that ends in a message also counts.
    if (mLastStartClickTime && now - *mLastStartClickTime < 1) return;
    mLastStartClickTime = now;
    if (!mProxy->IsShipsCanJoinBattle()) return Toast::ShowLocId("LOC_BATTLE_SELECT_SHIP");
    if (mProxy->TryShowSupplyTips()) return;
    // Built before the aura check because two paths use it: it runs at once, or it becomes the
    // action of the message box.
    const Callback<void()> start =
        Guard(this, [this] { AfterTempBagCheck(Guard(mProxy, &BattleFormationViewProxy::StartBattleClick)); });
    // A tutorial skips the question about the missing aura, so that no extra box interrupts its
    // steps.
    if (mProxy->IsCaptainHasHalo() || TutorialManager::Instance().IsPlayingTutorial()) return start();
    CommonMessageBoxData()
        .SetLocId("LOC_NO_AURA_TITLE", "LOC_NO_AURA_DESC", CommonMessageBoxType::ConfirmOkAndCancel, start)
        .Show();
}

// Runs goOn directly only if no message box was shown. Otherwise the box has received it, and
// calling it here too could start the battle twice.
void UIBattleFormationView::AfterTempBagCheck(Callback<void()> goOn) {
    if (!TryShowTempBagFullMessageBox(Model().BattleModeType, goOn)) goOn();
}

// --- A series

// Returns how many battles of a series the player can pay for.
int UIBattleFormationView::MultiBattleCount() const {
    // The counts below leave out the cost rate, which UpdateMultiBattleCount applies for the
    // button. With 100 energy and a price of 10 the result is 10.
    const UniversalItemData* cost = mProxy->NeedRes().get();
    if (const NationWarData* nation = NationAtWar(Model()))
        return cost ? Quotient(nation->LeftEnergy(), cost->Amount) : 0;
    if (Model().BattleModeType == protocol::BattleModeDoomTower)
        return cost ? Quotient(AmountInBag(cost->CfgId()), cost->Amount) : 0;
    return AmountInBag(SystemConfig::MultiBattleItemIdForCampaignAndSpecialAction);
}

void UIBattleFormationView::InitMultiBattleButton() {
    UpdateMultiBattleCount();
    // The boolean picks the page: 0 when a series is allowed, 1 when it is not.
    mMain->m_Formation_Main_Transition_Bottom->m_Btn_Multi_Battle->m_c3->SetSelectedIndex(!Model().CanUseMultiBattle);
}

void UIBattleFormationView::UpdateMultiBattleCount() {
    // Only modes that pay with their normal resource get dearer with the rate. A count of 10 at a
    // rate of 2 shows 5, while a series paid with the special item still shows 10.
    const int rate = IsSeriesPaidWithEnergy(Model().BattleModeType) ? mProxy->CostRate() : 1;
    mMain->m_Formation_Main_Transition_Bottom->m_Btn_Multi_Battle->SetText(
        Loc("LOC_MULTI_BATTLE_AVAILABLE", Quotient(MultiBattleCount(), rate)));
}

void UIBattleFormationView::OnMultiBattleClick() {
    // The button still reacts when a series is not allowed, so that the player learns the reason.
    // The checks run from the mode to the ships to the price, and the first that fails decides the
    // message.
    if (!Model().CanUseMultiBattle) return Toast::ShowLocId("LOC_MULTI_BATTLE_DISABLED_TIPS");
    if (!mProxy->HasAnyShip()) return Toast::ShowLocId("LOC_BATTLE_SELECT_SHIP");
    const int count = MultiBattleCount();
    if (count <= 0)
        return CommonMessageBoxData()
            .Set(Loc("LOC_MULTI_BATTLE_AVAILABLE_0_TITLE"),
                 Loc("LOC_MULTI_BATTLE_AVAILABLE_0_TIPS", NameOfPriceOfSeries(Model())))
            .Show();
    const special_action_level_raw* withTwoCosts = LevelWithTwoCosts(Model());
    const int maximum = withTwoCosts ? AmountInBag(withTwoCosts->special_cost_item) : count;
    // The lambda copies both numbers, so the window opens with the amounts counted at the click,
    // even if a message box comes in between.
    AfterTempBagCheck(Guard(this, [this, count, maximum] { OpenMultiBattleSetting(count, maximum); }));
}

void UIBattleFormationView::OpenMultiBattleSetting(int count, int maximum) {
    const auto fill = [this, count, maximum](UIMultiBattleSettingWindow* series) {
        series->SetInfo(Model().BattleModeType, count, Model().PlayerFormationMaxNum, Model().PlayerFormationSlotModels,
                        Model().LevelRawData);
        series->SetMultiBattleMaxLimit(maximum);
        series->SetProxy(*mProxy);
        // The choice in the window is copied to this view's toggle first, because
        // OnSuperRaidChanged reads the toggle to store the choice and to refresh the prices.
        series->OnSuperRaidSelectionChanged = Guard(this, [this](bool isChosen) {
            mMain->m_SuperRaid->m_ChooseButton->SetSelected(isChosen);
            OnSuperRaidChanged();
        });
    };
    UIWindowManager::Instance().ShowWindow<UIMultiBattleSettingWindow>(Guard(this, fill));
}

// --- Super raid

void UIBattleFormationView::InitSuperRaidView() {
    // Later clicks use this stored flag and not the model, so call this again whenever the model's
    // value changes.
    mSuperRaidUnlocked = Model().CanUseSuperRaid;
    mMain->m_IsSuperRaid->SetSelectedIndex(mSuperRaidService->IsSuperRaidActivityOpen());
    mMain->m_SuperRaid->m_IsUnlock->SetSelectedIndex(mSuperRaidUnlocked);
    // A stored choice is not shown as active while the raid is locked.
    mMain->m_SuperRaid->m_ChooseButton->SetSelected(mSuperRaidUnlocked && mSuperRaidService->Selection());
}

void UIBattleFormationView::OnSuperRaidChanged() {
    ui::Button& toggle = *mMain->m_SuperRaid->m_ChooseButton;
    if (!mSuperRaidService->IsSuperRaidActivityOpen()) return;
    // A click has already switched the toggle on, so it is switched back and nothing is stored.
    if (!mSuperRaidUnlocked) return toggle.SetSelected(false);
    // Stored before the two updates, so that they work out the price and the count with the new
    // choice in place.
    mSuperRaidService->SetSelected(toggle.Selected());
    UpdateBattleButton();
    UpdateMultiBattleCount();
}

void UIBattleFormationView::OnSuperRaidMaskClick() {
    // Page 0 means that no raid activity is open, as set in InitSuperRaidView, so a click then
    // gives no hint.
    if (mMain->m_IsSuperRaid->SelectedIndex() != 0 && !mSuperRaidUnlocked)
        Toast::ShowLocId("LOC_EVENT_RAID_UNLOCK_TIPS");
}

void UIBattleFormationView::OnSuperRaidTipsClick() {
    if (mSuperRaidService->IsSuperRaidActivityOpen())
        UIWindowManager::Instance().ShowWindow<UISuperRaidTipsWindow>(mSuperRaidService->Rate());
}
