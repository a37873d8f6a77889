/*
 * Shows the player's preset teams beside the ships, and hands the chosen preset to the formation.
 * Whenever the window is shown, LoadPresets fetches the presets into one shared object. Both lists
 * are drawn from that object, and taps edit it in place and then redraw them. The ship cards and
 * the row buttons work on the preset at mCurrentTeamIndex, so they need loaded presets. Hide
 * writes the object back, while UseChosen passes a filtered copy of the chosen preset to the proxy
 * controller.
 */
#include "ui/formation/team_setting_window.h"

#include "base/entries.h"
#include "config/system_config.h"
#include "services/hangar/mastery_service.h"
#include "services/hangar/ship_bag_service.h"
#include "services/service_manager.h"
#include "ui/common/items/ship_button_wrappers.h"
#include "ui/common/toast.h"
#include "ui/common/ui_loading.h"
#include "ui/formation/auto_skill_setting_window.h"
#include "ui/formation/formation_proxy_controller.h"
#include "ui/formation/ship_order_view.h"
#include "ui/formation/slot_card.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/hangar/upgrade/ship_use_questions.h"
#include "ui/lobby/UI_AutoBattleSetting_Team_Panel.h"
#include "ui/lobby/UI_Component_AutoSetting_Team.h"
#include "ui/lobby/UI_Formation_Slot.h"

void UIBattleTeamSettingWindow::Init() {
    UIWindow::Init();
    HideOnClick({mMain->m_team_panel->m_Button_Close});
    mMain->m_Button_Use->onClick.Add(this, [this] { UseChosen(); });
    mMain->m_ShipOrder->SetItems(NamesOfShipOrders());
    // The initial selection is made before the listener is added, so it cannot reach
    // SetShipSortType.
    mMain->m_ShipOrder->SetSelectedIndex(static_cast<int>(mShipSortType));
    mMain->m_ShipOrder->onChanged.Add(
        this, [this] { SetShipSortType(static_cast<ShipsOrderType>(mMain->m_ShipOrder->SelectedIndex())); });
    mMain->m_list_team->renderer = Guard(this, [this](int index, ui::Object& row) {
        RenderPreset(index, dynamic_cast<lobby::UI_Component_AutoSetting_Team&>(row));
    });
    mMain->m_list_team->onItemClick.Add(this, [this](ui::EventContext& context) {
        const int index = mMain->m_list_team->ItemIndexOf(std::any_cast<ui::Object*>(context.data));
        // std::exchange stores the new index and returns the old one, so a tap on the preset that
        // is already chosen redraws nothing.
        if (index != std::exchange(mCurrentTeamIndex, index)) Redraw();
    });
}

void UIBattleTeamSettingWindow::OnShow() {
    UIWindow::OnShow();
    LoadPresets();
}

Task<> UIBattleTeamSettingWindow::LoadPresets() {
    // Lives in the coroutine, so it lasts across the wait and ends on each way out, an exception
    // included.
    const BusyIndicator busy;
    mCurrentTeamSettingSerialization = co_await WaitFor<TeamPresets>([](auto done) { LoadTeamPresets(done); });
    // Must follow the load, because RenderShip reads the chosen preset.
    FillShips();
    Redraw();
}

// Saves the presets. Not called when a scene change or logout destroys the window.
void UIBattleTeamSettingWindow::Hide() {
    // The pointer is null if the window closes before its first load has finished; then there is
    // nothing to write back.
    if (mCurrentTeamSettingSerialization) SaveTeamPresets(mCurrentTeamSettingSerialization);
    UIWindow::Hide();
}

// Uses the chosen preset, without the ships that the level excludes or that the player leaves in training.
Task<> UIBattleTeamSettingWindow::UseChosen() {
    // The null test must stay first, because Chosen() dereferences the presets.
    if (!mCurrentTeamSettingSerialization || !mProxyController || Chosen().ships().empty()) co_return Hide();
    // Filters a copy, so that ships barred here stay in the saved preset. `team` starts empty.
    google::protobuf::RepeatedPtrField<protocol::ShipInfo> admitted = Chosen().ships(), team;
    const auto isBarred = [&](const protocol::ShipInfo& ship) {
        return std::ranges::none_of(mProxyController->AvailableShips(),
                                    [&](const auto& entry) { return entry.Ship->Id() == ship.id(); });
    };
    EraseEntriesIf(admitted, isBarred);
    if (admitted.empty()) co_return Toast::ShowLocId("LOC_PRESET_BARRED");
    // Read before the first question, because the controller may be gone when an answer arrives.
    const auto slots = std::ssize(mProxyController->FormationSlots());
    // The size is tested first, so that the player is not asked about a ship that has no slot
    // left. With 3 slots and 5 admitted ships of which the second is refused, the team is ships 1,
    // 3 and 4, and the fifth is skipped without a question.
    for (const protocol::ShipInfo& ship : admitted)
        if (team.size() < slots && co_await PlayerTakesOutOfTraining(ship.id())) *team.Add() = ship;
    if (mProxyController) mProxyController->SetShipFormationSetting(team, mCurrentTeamIndex);
    // If the player refuses every ship, the window stays open.
    if (!team.empty()) Hide();
}

void UIBattleTeamSettingWindow::SetProxyController(FormationProxyController* formation) {
    mProxyController = formation;
}

void UIBattleTeamSettingWindow::SetShipSortType(ShipsOrderType order) {
    // The new order is stored even before the presets have arrived; LoadPresets then fills the
    // list with it.
    if (order != std::exchange(mShipSortType, order) && mCurrentTeamSettingSerialization) FillShips();
}

void UIBattleTeamSettingWindow::Redraw() {
    // RenderPreset reads teams(index) for each row, so the presets must hold at least this many
    // teams.
    mMain->m_list_team->SetItemCount(SystemConfig::TeamSettingLimitCount);
    mMain->m_list_ship->Refresh();
}

// --- Ships

void UIBattleTeamSettingWindow::FillShips() {
    mMain->m_list_ship->Fill<common::UI_Button_Ship_S_Multiply>(Service<ShipBagService>().GetAllShip(mShipSortType),
                                                                Guard(this, &UIBattleTeamSettingWindow::RenderShip));
}

void UIBattleTeamSettingWindow::RenderShip(common::UI_Button_Ship_S_Multiply& card,
                                           const std::shared_ptr<ShipItemData>& ship) {
    auto& hangar = Service<ShipBagService>();
    card.SetCommonItemData(ship);
    card.SetCommonItemTipsType(CommonItemTipsType::None);
    card.ShowFusionState(true);
    card.ShowLikeState(hangar.IsShipLiked(static_cast<uint32_t>(ship->Id())));
    const bool hasNews = IsShowShipMasteryHint(ship) || hangar.IsNewReceivedShip(ship->Id());
    const ItemStateType state = hasNews ? ItemStateType::New : ItemStateType::Normal;
    // Membership in the chosen preset outranks the news: a new ship shows as Received while it is
    // in the preset, and as New again once it is removed.
    card.SetStateType(IsInPreset(Chosen(), ship->Id()) ? ItemStateType::Received : state);
    card.SetSelected(false);
    // The listener holds the shared pointer, so the ship's data stays alive as long as the card
    // can be tapped.
    card.onClick.Add(this, [this, ship] { OnShipClick(*ship); });
}

void UIBattleTeamSettingWindow::OnShipClick(const ShipItemData& ship) {
    if (IsInPreset(Chosen(), ship.Id())) RemoveFromPreset(Chosen(), ship.Id());
    else AddToPreset(Chosen(), ship);
    Redraw();
}

// --- Presets

void UIBattleTeamSettingWindow::RenderPreset(int index, lobby::UI_Component_AutoSetting_Team& row) {
    using Look = lobby::UI_Component_AutoSetting_Team::Page_c1;
    const protocol::TeamSettingInfo& preset = mCurrentTeamSettingSerialization->teams(index);
    // Being chosen outranks being empty, so a chosen preset without ships has the look `chosen`.
    row.m_c1->SetSelectedPage(index == mCurrentTeamIndex ? Look::chosen
                              : preset.ships().empty()   ? Look::empty
                                                         : Look::filled);
    row.m_btn_toggle->SetSelected(index == mCurrentTeamIndex);
    row.m_team_name->SetText(NameOfPreset(preset, index));
    row.m_power_text->SetText(PowerTextOfPreset(preset));
    // This button and the next act on the chosen preset, not on `index`.
    row.m_Button_Delete->onClick.Add(this, &UIBattleTeamSettingWindow::OnDeleteClick);
    row.m_Button_SetSkill->onClick.Add(this, &UIBattleTeamSettingWindow::OnSetSkillClick);
    row.m_list->SetItemCount(kShipsOfPreset);
    for (int place = 0; place < kShipsOfPreset; ++place) {
        auto& slot = dynamic_cast<lobby::UI_Formation_Slot&>(*row.m_list->ItemAt(place));
        // Places past the end of the preset get id 0: with 3 ships, place 3 is the first of them.
        // The listener below copies the id instead of keeping `preset`, which points into an
        // object that the next load replaces.
        const uint32_t shipId = place < preset.ships_size() ? preset.ships(place).id() : 0;
        const auto ship = Service<ShipBagService>().GetShip(shipId);
        // The comparisons serve as page indexes: here 1 for the first place and 0 for the others,
        // and below 1 if the bag returns no ship.
        slot.m_c1->SetSelectedIndex(place == 0);
        slot.m_c2->SetSelectedIndex(!ship);
        ShowSlotCard(*slot.m_Ship, ship);
        slot.onClick.Add(this, [this, index, shipId] {  // the first tap on a preset only selects it
            if (index != mCurrentTeamIndex) return;
            RemoveFromPreset(Chosen(), shipId);
            Redraw();
        });
    }
}

// Removes the first ship until none is left, so it relies on RemoveFromPreset to shorten the list
// each time. The preset itself stays as an empty row.
void UIBattleTeamSettingWindow::OnDeleteClick() {
    while (!Chosen().ships().empty()) RemoveFromPreset(Chosen(), Chosen().ships(0).id());
    Redraw();
}

void UIBattleTeamSettingWindow::OnSetSkillClick() {
    using Skills = UIBattleTeamAutoSkillSettingWindow;
    UIWindowManager::Instance().ShowWindow<Skills>(Guard(this, [this](Skills* skills) {
        skills->SetOnShow(mCurrentTeamSettingSerialization, mCurrentTeamIndex);
        // Redraw reads the name from the presets, so the argument is not needed.
        skills->OnNameChanged = Guard(this, [this](const std::string&) { Redraw(); });
    }));
}

WINDOW(UIBattleTeamSettingWindow, .layer = UILayerOrder::POP)
