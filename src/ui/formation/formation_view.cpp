/*
 * Joins the formation screen's widgets to the proxy, which holds the model, and to the controller
 * that runs the list and the player's slots. Init subscribes to the proxy; once a level is set,
 * the proxy hands over a FormationProxyController, and only then does the view controller come
 * into being. Slot events refresh auras and team power, while the saved sort order loads
 * asynchronously and fills the list when it arrives. Code that can run before a level is set must
 * therefore check mFormationViewController for null.
 */
#include "ui/formation/formation_view.h"

#include "config/battle_effect_raw.h"
#include "config/l_ship_limit_raw.h"
#include "config/l_ship_skills_raw.h"
#include "config/loc.h"
#include "config/novice_expedition_raw.h"
#include "services/battle/super_raid_service.h"
#include "services/battle/team_power.h"
#include "services/expedition/expedition_service.h"
#include "services/hangar/ship_bag_service.h"
#include "services/service_manager.h"
#include "ui/common/items/button_ship_s.h"
#include "ui/formation/aura_list_window.h"
#include "ui/formation/ship_order_view.h"
#include "ui/formation/slot_card.h"
#include "ui/formation/team_setting_window.h"
#include "ui/formation/team_summary.h"
#include "ui/framework/ui_view_manager.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/lobby/UI_Formation_Main.h"
#include "ui/lobby/UI_OrderPanel_Main.h"

namespace {

using AuraLook = lobby::UI_AuraList::Page_c1;

// The enemy layout has children named "1" to "5", one for each slot.
constexpr int kMostSlots = 5;

}  // namespace

void UIBattleFormationView::Init() {
    mSuperRaidService = ServiceManager::Instance().GetService<SuperRaidService>();
    mProxy = CreateProxy<BattleFormationViewProxy>();
    // Subscribed right after the proxy is created, so that the teams it reports when a level is
    // set are not missed.
    mProxy->OnEnemyFormationSlotsUpdate.Add(this, &UIBattleFormationView::OnEnemyFormationSlotsUpdate);
    mProxy->OnPlayerFormationSlotsUpdate.Add(this, &UIBattleFormationView::OnPlayerFormationSlotsUpdate);
    mProxy->OnInitFormationProxyController.Add(this, &UIBattleFormationView::OnInitFormationProxyController);

    auto& bar = *mMain->m_Formation_Main_Transition_Bottom;
    bar.m_Btn_Battle->onClick.Add(this, &UIBattleFormationView::OnStartBattle);
    bar.m_Btn_Multi_Battle->onClick.Add(this, &UIBattleFormationView::OnMultiBattleClick);
    mMain->m_AuraList_MyTeam->onClick.Add(this, [this] {
        if (!IsPlayerHasAura()) ShowAuraList(Model().PlayerFormationSlotModels);
    });
    mMain->m_AuraList_Enemy->onClick.Add(this, [this] {
        if (!IsEnemyHasAura()) ShowAuraList(Model().EnemyFormationSlotModels);
    });
    mMain->m_Button_Order->onClick.Add(this, &UIBattleFormationView::OnOrderButtonClick);
    mMain->m_Btn_Team_Setting->onClick.Add(this, &UIBattleFormationView::OnTeamSettingClick);
    mMain->m_SuperRaid->m_Button_I->onClick.Add(this, &UIBattleFormationView::OnSuperRaidTipsClick);
    mMain->m_SuperRaid->m_ChooseButton->onChanged.Add(this, &UIBattleFormationView::OnSuperRaidChanged);
    mMain->m_SuperRaid->m_Mask->onClick.Add(this, &UIBattleFormationView::OnSuperRaidMaskClick);
}

void UIBattleFormationView::OnShow() {
    // On a first show without a level there is nothing to load yet; OnInitFormationProxyController
    // calls LoadSortType itself later.
    if (mFormationViewController) {
        mFormationViewController->Show();
        LoadSortType();
    }
    UpdateBattleButton();
    UpdateMultiBattleCount();
    Every(1000, &UIBattleFormationView::UpdateBattleButton);  // energy refills over time
}

void UIBattleFormationView::OnHide() {
    // The proxy keeps the formation before the view controller hides and cancels a running drag.
    mProxy->KeepFormation();
    if (mFormationViewController) mFormationViewController->Hide();
}

std::string UIBattleFormationView::GetShipSlotUrl() { return common::UI_Button_Ship_S::kUrl; }

// --- Teams

protocol::BattleModeType UIBattleFormationView::GetBattleModeType() const {
    using namespace protocol;
    // The order must match the pages of m_c2: page 2 means BattleModeSpecialAction. A new page
    // needs its mode at the same position.
    constexpr std::array kModeOfPage{BattleModeCampaign,  BattleModePvpRaid,        BattleModeSpecialAction,
                                     BattleModeDoomTower, BattleModeRookieCampaign, BattleModeFleetBoss,
                                     BattleModeNationWar, BattleModeFleetBattle};
    const auto page = static_cast<size_t>(mMain->m_c2->SelectedIndex());
    // The cast turns an index of -1 into a huge number, so one comparison catches both ends and
    // gives BattleModeNone.
    return page < kModeOfPage.size() ? kModeOfPage[page] : BattleModeNone;
}

void UIBattleFormationView::OnEnemyFormationSlotsUpdate(const FormationSlots& slots, uint32_t teamPower) {
    auto& side = *mMain->m_Formation_Enemy;
    side.m_c1->SetSelectedIndex(static_cast<int>(slots.size()));
    for (int index = 0; index < kMostSlots; ++index) {
        // Slots are found by their Index and not by their position in the container, so gaps are
        // allowed. With slots 0 and 2 filled, child "2" gets a null ship, which also clears what
        // an earlier level left there.
        const auto slot = std::ranges::find(slots, index, &FormationSlotModel::Index);
        auto& loader = dynamic_cast<ui::Loader&>(*side.GetChild(std::to_string(index + 1)));
        if (auto* card = ShowSlotCard(loader, slot == slots.end() ? nullptr : slot->Ship)) card->ShowFusionState(false);
    }
    ShowAuras(slots, GetBattleModeType(), *mMain->m_AuraList_Enemy, *mMain->m_AuraList_Enemy2);
    // A power of 0 means that none was supplied, so it is calculated from the ships.
    ShowPower(*mMain->m_EnemyTeamPower, teamPower != 0 ? teamPower : PowerOfSlots(slots, GetBattleModeType()));
}

void UIBattleFormationView::OnPlayerFormationSlotsUpdate(const FormationSlots& slots) {
    ShowAuras(slots, GetBattleModeType(), *mMain->m_AuraList_MyTeam, *mMain->m_AuraList_MyTeam2);
    ShowPower(*mMain->m_MyTeamPower, PowerOfSlots(slots, GetBattleModeType()));
}

void UIBattleFormationView::OnInitFormationProxyController(FormationProxyController& controller) {
    // Created once and kept for later levels; Init then points it at the new proxy controller.
    if (!mFormationViewController) mFormationViewController = std::make_unique<::FormationViewController>();
    mFormationViewController->Init(controller, *this, *mMain->m_Formation_Main_Transition_Bottom->m_Ship_List,
                                   *mMain->m_Formation_MyTeam);
    // Must come before LoadSortType, because the saved order is looked up by battle mode.
    mFormationViewController->SetBattleModel(Model().BattleModeType);
    // The pages count from one slot, so three slots select page 2. The enemy side uses the size
    // itself, as it also has a page for no slots.
    mMain->m_Formation_MyTeam->m_c1->SetSelectedIndex(static_cast<int>(controller.FormationSlots().size()) - 1);
    UpdateBattleButton();
    // Page 3 is the last one used, so higher star numbers share it.
    mMain->m_StarCondition->m_c1->SetSelectedIndex(std::min(Model().StarNum, 3));
    LoadSortType();
}

bool UIBattleFormationView::IsPlayerHasAura() const {
    // Reads the page that the aura widget shows now, so the answer is only as fresh as the last
    // slot update.
    return mMain->m_AuraList_MyTeam->m_c1->SelectedIndex() != static_cast<int>(AuraLook::none);
}

bool UIBattleFormationView::IsEnemyHasAura() const {
    return mMain->m_AuraList_Enemy->m_c1->SelectedIndex() != static_cast<int>(AuraLook::none);
}

void UIBattleFormationView::ShowAuraList(const FormationSlots& slots) const {
    UIWindowManager::Instance().ShowWindow<UIAuraListToastWindow>(Unguarded(
        [slots, mode = Model().BattleModeType](UIAuraListToastWindow* list) { list->InitAuraList(slots, mode); }));
}

void UIBattleFormationView::OnTeamSettingClick() {
    if (!mFormationViewController) return;
    UIWindowManager::Instance().ShowWindow<UIBattleTeamSettingWindow>(
        Guard(this, [this](UIBattleTeamSettingWindow* presets) {
            presets->SetProxyController(mFormationViewController->ProxyController());
        }));
}

// The model and the proxy are not touched; this sets only texts and pages. A turn limit below 1
// counts as unlimited, and a best turn count of 0 leaves its text empty.
void UIBattleFormationView::SetExpeditionItem(const novice_expedition_raw& level) {
    mMain->m_c2->SetSelectedPage(Layout::Page_c2::expedition);
    mMain->m_c4->SetSelectedPage(level.turn_limit < 1 ? Layout::Page_c4::unlimited : Layout::Page_c4::limited);
    mMain->m_RoundLimit->SetText(Loc("LOC_BATTLE_ROUND_LIMIT", level.turn_limit));
    const int fewestTurns = Service<ExpeditionService>().ExpeditionData().GetBestTurnCount();
    mMain->m_RoundNum->SetText(fewestTurns > 0 ? Loc("LOC_BATTLE_ROUND_NUM", fewestTurns) : "");
    const std::string tips = level.ship_limit_tips.empty() ? "" : Loc<l_ship_limit_raw>(level.ship_limit_tips);
    const bool hasEffect = level.level_battle_effect >= 1;
    const battle_effect_raw* effect = hasEffect ? battle_effect_raw::GetData(level.level_battle_effect) : nullptr;
    // Without an effect, the ship limit takes the effect's place. With an effect whose row is not
    // found, the text stays empty and the limit keeps its own line below. For effect 0 and a tip,
    // the tip appears here and m_ShipLimitTips is hidden.
    mMain->m_BattleEffect->SetText(effect ? Loc<l_ship_skills_raw>(effect->desc) : hasEffect ? "" : tips);
    mMain->m_ShipLimitTips->SetText(tips);
    mMain->m_ShipLimitTips->SetVisible(hasEffect && !tips.empty());
    mMain->m_c5->SetSelectedPage(hasEffect || !tips.empty() ? Layout::Page_c5::terms : Layout::Page_c5::none);
}

// --- Order of the list

Task<> UIBattleFormationView::LoadSortType() {
    // Execution returns to the caller while the order loads, so code after a call to LoadSortType
    // cannot count on a filled list.
    mCurrentSortType = co_await mFormationViewController->GetSortType();
    mFormationViewController->OnOrderShips(mCurrentSortType);
    // The callback is taken out before it runs, so loading again on a later show does not repeat
    // it. It comes after OnOrderShips so that its receiver finds the list filled.
    std::exchange(OnAllLoaded, {})();
}

void UIBattleFormationView::OnOrderButtonClick() {
    // Blocks further clicks until OnOrderChosen makes the button touchable again.
    mMain->m_Button_Order->SetTouchable(false);
    mMain->m_Button_Order->SetSelected(true);
    // Created at the first click and reused afterwards; only its data is set each time.
    if (!mShipOrderView) {
        mShipOrderView = &UIViewManager::Instance().CreateView<UIShipOrderView>(
            ui::CreateAs<ui::Component>(lobby::UI_OrderPanel_Main::kUrl));
        AddChild(*mShipOrderView, true);
        mShipOrderView->SetUIPos(*mMain->m_OrderPanel_Pos);
    }
    mShipOrderView->SetData(mCurrentSortType, Guard(this, &UIBattleFormationView::OnOrderChosen));
    mShipOrderView->SetVisible(true);
}

void UIBattleFormationView::OnOrderChosen(ShipsOrderType order) {
    // The button is released before the early return, so choosing the same order again does not
    // leave it blocked.
    mMain->m_Button_Order->SetSelected(false);
    mMain->m_Button_Order->SetTouchable(true);
    // The exchange stores the new order and yields the old one for the comparison. An unchanged
    // order is neither sorted nor saved again.
    if (!mFormationViewController || order == std::exchange(mCurrentSortType, order)) return;
    mFormationViewController->OnOrderShips(order);
    mFormationViewController->SaveSortTypeData(order);
}
