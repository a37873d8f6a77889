/*
 * Fills one row of the raid lists, either with an opponent to attack or with the record of a past
 * raid. Opponents are drawn at once, as their player card is handed in. Records show the team
 * first, then request the card, and complete the row in OnGetPlayerCardInfo. Both paths share
 * ShowTeam, ShowPlayer and AddGain. A click on the attack button passes several checks before the
 * formation window opens.
 */
#include "ui/raid/user_item.h"

#include "config/localized_units.h"
#include "config/system_config.h"
#include "framework/text/number_text.h"
#include "framework/time_manager.h"
#include "items/item_kinds.h"
#include "items/ship_item_data.h"
#include "services/profile/local_cache_service.h"
#include "services/raid/pvp_service.h"
#include "services/service_manager.h"
#include "ui/bag/supply_tips_window.h"
#include "ui/common/items/button_ship_s.h"
#include "ui/common/toast.h"
#include "ui/fleet/fleet_texts.h"
#include "ui/formation/team_summary.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/lobby/UI_RaidReward_Item.h"
#include "ui/lobby/UI_UserItem.h"
#include "ui/profile/check_user_info_window.h"
#include "ui/raid/raid_formation_window.h"

using Outcome = lobby::UI_UserItem::Page_c2;

namespace {

// A defeat counts as negative whichever sign was stored: 20 and -20 both give -20. A win keeps its
// stored value.
int ChangeOfCups(const PvpRecordData& record) { return record.Win ? record.CupChanged : -std::abs(record.CupChanged); }

// Returns the player's cups before this raid, by subtracting all changes since then.
int OwnCupsBefore(const PvpRecordData& raid) {
    // Needs PlayerSaveDataInfo, which the caller checks. The raid itself is subtracted too,
    // because of the >= below. With 1200 cups now, a raid won for 30 and a later defence lost for
    // 20, the result is 1200 - 30 + 20 = 1190.
    const PvpService& raids = Service<PvpService>();
    int cups = OwnCups();
    for (const auto* records : {&raids.PvpAttackRecordList, &raids.PlayerSaveDataInfo->PvpDefenseRecords})
        for (const PvpRecordData& record : *records)
            if (record.Timestamp >= raid.Timestamp) cups -= ChangeOfCups(record);
    return cups;
}

}  // namespace

PvpUserItem& PvpUserItem::Of(lobby::UI_UserItem& userItem) {
    const auto item = std::make_shared<PvpUserItem>(userItem);
    userItem.data = item;
    // AddGain only appends, so gains left in a reused row must go first. The player's part stays
    // hidden until ShowPlayer has a card to fill it with.
    userItem.m_n117->RemoveChildrenToPool();
    userItem.m_Score->SetVisible(false);
    return *item;
}

void PvpUserItem::SetOpponentData(std::shared_ptr<OpponentPlayerInfo> opponentInfo, Card playerCardInfo,
                                  int playerTotalCup) {
    mOpponentPlayerInfo = std::move(opponentInfo);
    const OpponentPlayerInfo& opponent = *mOpponentPlayerInfo;
    mUIUserItem.m_c1->SetSelectedIndex(static_cast<int>(mItemType));
    mUIUserItem.m_c2->SetSelectedPage(opponent.BeatedTime > 0 ? Outcome::won : Outcome::open);
    // Only an opponent not yet beaten gets a working attack button. Whether the cost can be paid
    // is determined here and remembered for the click.
    if (opponent.BeatedTime <= 0) {
        auto& attack = *mUIUserItem.m_Button_Combat;
        attack.SetUniversalItem(CostOfRaid());
        mCostEnough = attack.CheckUniversalItemEnough();
        attack.SetUseCustomButtonClick(true);
        attack.onClick.Add(this, &PvpUserItem::OnBattleClick);
    }
    ShowTeam(opponent.DefenceTeamData, opponent.BeatedTime);
    // These are the gains to expect from a win, so the material is a range. If no rank fits the
    // score, no gains are shown, not even the cups.
    if (const auto* rank = raid_rank_info_raw::GetDataByCupScore(playerTotalCup)) {
        AddGain(rank->drop_medal, fmt::format("+{}", rank->drop_medal_num));
        AddGain(kCupItem, fmt::format("+{}", GetWinScore(opponent.Cup())));
        AddGain(rank->drop_metiral, fmt::format("+{}-{}", rank->drop_metiral_min, rank->drop_metiral_max));
    }
    ShowPlayer(std::move(playerCardInfo), Utils::ToThousand(opponent.Cup()));
}

void PvpUserItem::SetBattleRecordData(const PvpRecordData& record, PvpUserItemType itemType) {
    mItemType = itemType;
    // Keeps a copy, because the rest of the row is drawn only when the player card arrives.
    mPvpRecordData = record;
    mUIUserItem.m_c1->SetSelectedIndex(static_cast<int>(mItemType));
    mUIUserItem.m_c2->SetSelectedPage(record.Win ? Outcome::won : Outcome::lost);
    ShowTeam(record.DefenceTeamData, record.Timestamp);
    Service<LocalCacheService>().SendLoadPlayerCardReqMsg(record.OpponentId,
                                                          Guard(this, &PvpUserItem::OnGetPlayerCardInfo));
}

void PvpUserItem::OnGetPlayerCardInfo(Card card) {
    // The saved data is checked here on behalf of OwnCupsBefore, which dereferences it.
    if (!card || !Service<PvpService>().PlayerSaveDataInfo) return;
    // Read before the card is moved away in the next statement, which leaves the pointer empty.
    const int cups = card->CardInfo.brief().cup();
    ShowPlayer(std::move(card), std::to_string(cups));
    const PvpRecordData& record = mPvpRecordData;
    const raid_rank_info_raw* rank = nullptr;  // the rank before the raid; null unless the player attacked and won
    // Medals depend on the rank held when the raid began, and later results may have changed it,
    // so the old score is worked out first. The material needs no such step, as its number is in
    // the record.
    if (record.Win && mItemType == PvpUserItemType::RecordAttack)
        rank = raid_rank_info_raw::GetDataByCupScore(OwnCupsBefore(record));
    if (rank) AddGain(rank->drop_medal, fmt::format("+{}", rank->drop_medal_num));
    const int change = ChangeOfCups(record);
    // The sign format would print zero as "+0", hence the separate case. Other values come out as
    // "+30" or "-20".
    AddGain(kCupItem, change == 0 ? "0" : fmt::format("{:+}", change));
    if (rank) AddGain(rank->drop_metiral, fmt::format("+{}", record.DropMaterialNum));
}

void PvpUserItem::ShowTeam(const PvpDefenceTeamData& team, int64_t foughtAt) {
    // Shows the time passed since the fight by the server's clock. A time of 0 means no fight yet,
    // and the text is not set.
    if (foughtAt > 0) mUIUserItem.m_CombatTime->SetText(HotfixUtils::TimeToLocString(ServerNow() - foughtAt));
    ShowPower(*mUIUserItem.m_n119, team.TeamPower);
    mUIUserItem.m_FormationInfo->RemoveChildrenToPool();
    for (const FormationSlotModel& slot : team.BattleFormation) {
        if (!slot.Ship) continue;
        auto& card = dynamic_cast<common::UI_Button_Ship_S&>(*mUIUserItem.m_FormationInfo->AddItemFromPool());
        card.SetCommonItemData(slot.Ship);
        card.SetCommonItemTipsType(CommonItemTipsType::None);
    }
}

// The card must not be null. It is stored before its data is read, so the references below point
// into the stored card, which a click on the icon uses later.
void PvpUserItem::ShowPlayer(Card card, const std::string& cups) {
    mPlayerCardInfoData = std::move(card);
    const protocol::PlayerBriefInfo& brief = mPlayerCardInfoData->CardInfo.brief();
    lobby::UI_UserInfo_Pvp& player = *mUIUserItem.m_Score;
    player.SetVisible(true);
    player.m_Name->SetText(brief.role_info().name());
    player.m_Fleet->SetText(FleetTexts::Tag(brief.fleet_tag()));
    player.m_Score->SetText(cups);
    player.m_IconAndLv->SetData(brief);
    player.m_IconAndLv->onClick.Add(this, &PvpUserItem::OnUserIconClick);
}

void PvpUserItem::AddGain(int itemId, const std::string& text) {
    auto& gain = dynamic_cast<lobby::UI_RaidReward_Item&>(*mUIUserItem.m_n117->AddItemFromPool());
    gain.m_Icon->SetUrl(CommonItemData(0, itemId, 1).SmallIconPath());
    gain.m_Num->SetText(text);
}

int PvpUserItem::GetWinScore(int opponentCup) { return CupsForWin(OwnCups(), opponentCup); }

void PvpUserItem::OnBattleClick() {
    // Also protects the checks below, which dereference the own card.
    if (Service<PvpService>().IsWaitingPvpInfo() || !Service<PvpService>().PlayerSaveDataInfo || !OwnCard())
        return UIToast::ShowWarningLocId("LOC_PVP_INFO_NOT_PREPARED");
    // Uses the result from when the row was filled, not a fresh count of the player's items.
    if (!mCostEnough) {
        const auto orders = CostOfRaid();
        if (UISupplyTipsWindow::IsPointItem(orders->ItemSubType()))
            UISupplyTipsWindow::ShowFor(Need(item_raw::GetData(SystemConfig::PvpConsumeItemId), "raid orders"));
        return;
    }
    // The player must have set up a defence team before attacking others.
    if (OwnCard()->DefenceTeamData.IsFormationNull()) return UIToast::ShowLocId("LOC_RAID_SET_DEFEND_TEAM_TIPS");
    // Hands over the opponent stored by SetOpponentData, which is also where this click handler is
    // attached, so it is set by then.
    UIWindowManager::Instance().NavToShowWindow<UIPvpFormationWindow>(mOpponentPlayerInfo);
}

void PvpUserItem::OnUserIconClick() { UICheckUserInfoWindow::ShowPlayerInfo(mPlayerCardInfoData); }
