/*
 * Shows the player's defence team as ships in basins and opens the window for changing it. Init
 * creates a fixed number of slots; UpdateAllShipSlot then fetches the kinds of ships in the team,
 * and ShowTeam fills the slots and the power. The flag mIsShowView keeps a second ShowView from
 * loading again and stops a late fetch from drawing after DisposeShipSlots. A team saved in the
 * other window comes back through OnDefenceTeamChange, which loads and draws everything anew.
 */
#include "ui/raid/defence_view.h"

#include <set>

#include "config/system_config.h"
#include "framework/text/number_text.h"
#include "items/ship_item_data.h"
#include "services/battle/team_power.h"
#include "services/raid/pvp_service.h"
#include "ui/common/assets_loading/fetch_ship.h"
#include "ui/formation/team_summary.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/lobby/UI_DefenceTeam_Item.h"
#include "ui/lobby/UI_Raid_DefenceFormation_Main.h"
#include "ui/raid/defence_team_window.h"

UIShipPvpRaidDefenceTeamSlot::UIShipPvpRaidDefenceTeamSlot(int slotIndex, lobby::UI_DefenceTeam_Item& uiItem)
    : UIShipBasinSlot(slotIndex, *uiItem.m_ShipHolder), mUIDefenceTeamItem(uiItem) {}

void UIShipPvpRaidDefenceTeamSlot::SetShipData(const FormationSlotModel* slotModel) {
    const Ship ship = slotModel ? slotModel->Ship : nullptr;
    lobby::UI_DefenceTeam_Item& item = mUIDefenceTeamItem;
    // Also called with null, so that the basin is told when its slot has become empty. The labels
    // below are set only for a real ship.
    ShowInBasin(ship);
    item.m_c1->SetSelectedIndex(ship != nullptr);
    if (!ship) return;
    item.m_c2->SetSelectedIndex(slotModel->IsLeader());
    item.m_ShipName->SetText(ship->LocalizationName());
    item.m_ShipPower->SetText(Utils::ToThousand(ship->TotalPowerInt()));
    item.m_Button_Ship_S->SetCommonItemTipsType(CommonItemTipsType::None);
    item.m_Button_Ship_S->SetCommonItemData(ship);
}

void UIPvpDefendFormationView::Init() {
    mMain->m_n127->onItemClick.Add(this, [this] {
        UIWindowManager::Instance().ShowWindow<UISetRaidDefenceTeamWindow>(
            Guard(this, [this](UISetRaidDefenceTeamWindow* window) {
                window->OnDefenceTeamChange = Guard(this, &UIPvpDefendFormationView::OnDefenceTeamChange);
            }));
    });
    for (int index = 0; index < SystemConfig::PvpFormationMaxMemberNum; ++index) {
        auto& item = dynamic_cast<lobby::UI_DefenceTeam_Item&>(*mMain->m_n127->AddItemFromPool());
        mDefenceShipSlotList.push_back(std::make_unique<UIShipPvpRaidDefenceTeamSlot>(index, item));
    }
}

void UIPvpDefendFormationView::ShowView() {
    // The old value is tested, so only the first call after creation or after DisposeShipSlots
    // loads the team. The flag must be set before the update, because ShowTeam can run at once and
    // returns if it is false.
    if (!std::exchange(mIsShowView, true)) UpdateAllShipSlot();
}

void UIPvpDefendFormationView::DisposeShipSlots() {
    mIsShowView = false;
    for (const auto& slot : mDefenceShipSlotList) slot->Hide();
}

void UIPvpDefendFormationView::UpdateAllShipSlot() {
    // A set, so that ships of the same kind are fetched once: ids 7, 7 and 9 give a request for 7
    // and 9.
    std::set<int> kinds;
    for (const FormationSlotModel& slot : OwnDefenceSlots())
        if (slot.Ship) kinds.insert(slot.Ship->ShipCfgId());
    // Without ships there is nothing to fetch, but the slots and the power must still be drawn to
    // replace an earlier team.
    if (kinds.empty()) ShowTeam();
    else FetchShips({kinds.begin(), kinds.end()}, Guard(this, &UIPvpDefendFormationView::ShowTeam));
}

void UIPvpDefendFormationView::ShowTeam() {
    if (!mIsShowView) return;
    for (int index = 0; index < std::ssize(mDefenceShipSlotList); ++index) UpdateSlot(index);
    ShowPower(*mMain->m_TeamPower, PowerOfSlots(OwnDefenceSlots(), protocol::BattleModePvpRaid));
}

void UIPvpDefendFormationView::UpdateSlot(int index) {
    if (index >= 0 && index < std::ssize(mDefenceShipSlotList))
        mDefenceShipSlotList[index]->SetShipData(&OwnDefenceSlots()[index]);
}
