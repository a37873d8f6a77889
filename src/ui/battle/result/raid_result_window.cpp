/*
 * Shows the outcome of a raid before the server has answered, then corrects or completes it.
 * OnShow first applies the expected cup change to the player's own card and draws rank, captains
 * and statistics from it. It then finishes the battle, and the answer arrives in OnFinishAckMsg,
 * which takes the cups back if the report was lost, or lists the loot after a victory. The rank
 * from before the battle is kept in the window, because both the rank animation and the medal
 * reward depend on it.
 */
#include "ui/battle/result/raid_result_window.h"

#include "battle/battle.h"
#include "config/loc.h"
#include "config/localized_units.h"
#include "config/system_config.h"
#include "framework/text/number_text.h"
#include "framework/time_manager.h"
#include "items/ship_item_data.h"
#include "protocol/battle/boss_and_raid_battle.pb.h"
#include "services/battle/battle_info_manager.h"
#include "services/battle/team_power.h"
#include "services/profile/player_card_info_data.h"
#include "services/raid/pvp_service.h"
#include "services/service_manager.h"
#include "services/tasks/client_tasks.h"
#include "ui/battle/UI_Battle_Result_Raid.h"
#include "ui/battle/result/result_ship_cards.h"
#include "ui/common/items/common_item_view.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/raid/raid_window.h"
#include "ui/raid/rank_bonuses.h"

namespace {

void ShowCaptain(battle::UI_UserInfo_Team& side, const protocol::PlayerBriefInfo& brief) {
    side.m_PlayerName->SetText(brief.role_info().name());
    side.m_IconAndLv->SetData(brief);
}

// Null when the save data has not been loaded or the lookup finds no such opponent, so callers
// check the result.
PvpSaveDataInfoData::Opponent OfferOfEnemy(const PvpRaidBattleInfo& raid) {
    const auto& info = Service<PvpService>().PlayerSaveDataInfo;
    return info ? info->GetOpponentPlayerInfo(raid.OpponentPlayerInfo.pid()) : nullptr;
}

}  // namespace

void UIRaidBattleResultWindow::Init() {
    UIBattleResultWindow::Init();
    // The cast gives null if the latest battle was not a raid, which is why Need follows before
    // anything uses the pointer.
    mPvpRaidBattleInfo = std::dynamic_pointer_cast<PvpRaidBattleInfo>(BattleInfoManager::Instance().LatestBattleInfo);
    Need(mPvpRaidBattleInfo.get(), "raid");
    mMain->m_Button_Go_On->onClick.Add(this, &UIRaidBattleResultWindow::OnContinueClick);
    mMain->m_Button_BackToRaid->onClick.Add(this, &UIRaidBattleResultWindow::OnBackClick);
}

void UIRaidBattleResultWindow::OnShow() {
    UIBattleResultWindow::OnShow();
    InitializeBattleResult();
    // The callback is unguarded so that the task listener hears of the battle's end even when the
    // window has gone by then. Only the display part depends on `self`.
    BattleInfoManager::Instance().FinishLatestPvpRaidBattle(Unguarded([self = Ref<UIRaidBattleResultWindow>(this)] {
        ClientTasks::Instance().TaskEventListener().OnBattleEnd();
        if (self) self->OnFinishAckMsg();
    }));
    LoadOwnRaidInfo();
}

void UIRaidBattleResultWindow::InitializeBattleResult() {
    const BattleResultBase& result = *mPvpRaidBattleInfo->BattleResult;
    const bool won = result.IsPlayerVictory;
    // Both numbers are amounts without a sign. With 1200 cups before the battle, a loss of 15
    // shows "-15" and leaves 1185. A loss of 0 shows a plain "0", because the minus needs a
    // positive amount.
    const int cups = won ? Service<PvpService>().CurrentBattleWinCupNum : Service<PvpService>().CurrentBattleLoseCupNum;
    mMain->m_c1->SetSelectedIndex(!won);
    mMain->m_CupChange->SetText((won ? "+" : cups > 0 ? "-" : "") + std::to_string(cups));
    if (const auto opponent = OfferOfEnemy(*mPvpRaidBattleInfo); opponent && won) opponent->BeatedTime = ServerNow();

    ShowCaptains();  // must run before SetCupsOfOwnCard, which changes the ships' power
    PlayerCardInfoData& card = Need(OwnCard(), "player's card");
    // The order matters: the card first gets the total from before the battle, then its rank is
    // remembered, and then the new total is set. If the rank were read after SetCupsOfOwnCard,
    // ShowRank would find no difference and play no animation.
    card.SetBattleResultCupNum(Service<PvpService>().BeforeBattleTotalCupNum, Service<PvpService>().Top500Score());
    mBeforeRankInfoRaw = card.RaidRankInfoRaw;
    Service<PvpService>().SetCupsOfOwnCard(Service<PvpService>().BeforeBattleTotalCupNum + (won ? cups : -cups));
    ShowRank();
    mMain->m_LevelTimeText->SetText(
        Loc("LOC_PASS_TIME") + " " +
        HotfixUtils::TimeToLocString(static_cast<int>(result.BattleTime), TimeToStringType::HHMMSS_NO_UNIT));
    const auto& statistics = mPvpRaidBattleInfo->Statistics->BattleStatisticsInfoInfo();
    SetBattleData(*mMain->m_Myteam, *Battle().PlayerShipGroup(), statistics.PlayerTeamRecords);
    SetBattleData(*mMain->m_EnemyTeam, *Battle().CurrentEnemyGroup(), statistics.EnemyTeamRecords);
}

void UIRaidBattleResultWindow::ShowRank() {
    const raid_rank_info_raw& rank = Need(OwnCard()->RaidRankInfoRaw, "raid rank");
    const raid_rank_info_raw& next = *OwnCard()->NextRaidRankInfoRaw;
    for (ui::Loader* icon : {mMain->m_NewRank, mMain->m_CurrentRank, mMain->m_CurrentRank_1})
        icon->SetUrl(rank.RankIconUrl());
    // Below the top rank the goal is the next rank's threshold: 1050 cups between 1000 and 1200
    // fill a quarter of the bar. If the next rank is the top one, the goal is the Top500 score,
    // and once that is reached the bar is simply full and the text drops the goal.
    const int cups = OwnCups(), goal = next.IsTopRank() ? Service<PvpService>().Top500Score() : next.cup_num;
    const bool isAtTop = next.IsTopRank() && cups >= goal;
    auto& bar = *mMain->m_ProgressBar_Yellow;
    bar.SetMin(static_cast<float>(isAtTop ? 0 : rank.cup_num));
    bar.SetMax(static_cast<float>(isAtTop ? 100 : goal));
    bar.SetValue(static_cast<float>(isAtTop ? 100 : cups));
    mMain->m_ProgressNum->SetText(Utils::ToThousand(cups) + (isAtTop ? "" : "/" + Utils::ToThousand(goal)));
    ShowRankBonuses(rank, *mMain->m_RankAddList);
    mMain->m_NoBonus->SetVisible(mMain->m_RankAddList->ItemCount() == 0);
    // Ids are compared as an order, so a higher id counts as a promotion. Without a remembered
    // rank nothing plays.
    if (mBeforeRankInfoRaw && rank.id != mBeforeRankInfoRaw->id)
        (rank.id > mBeforeRankInfoRaw->id ? mMain->m_RankUp : mMain->m_RankDown)->Play();
}

// The player's power is computed from the ships that fought, the enemy's comes from the opponent's
// stored defence team. If that opponent is not found, the enemy's power text is left as it is.
void UIRaidBattleResultWindow::ShowCaptains() {
    const uint32_t power = PowerOfTeam(mPvpRaidBattleInfo->PlayerShips, protocol::BattleModePvpRaid);
    ShowCaptain(*mMain->m_Myself, OwnCard()->CardInfo.brief());
    mMain->m_Myself->m_TeamPower->SetText(Utils::ToThousand(power));
    ShowCaptain(*mMain->m_Enemy, mPvpRaidBattleInfo->EnemyPlayerInfo->CardInfo.brief());
    if (const auto opponent = OfferOfEnemy(*mPvpRaidBattleInfo))
        mMain->m_Enemy->m_TeamPower->SetText(Utils::ToThousand(opponent->DefenceTeamData.TeamPower));
}

// The answer may come after the window was hidden, and then there is nothing to update. For a lost
// report, the cups return to the total from before the battle and ShowRank runs again, because it
// reads the rank from the card.
void UIRaidBattleResultWindow::OnFinishAckMsg() {
    if (!IsActiveInHierarchy()) return;
    if (mPvpRaidBattleInfo->BattleResult->IsReportLost) {
        mMain->m_CupChange->SetText("0");
        mMain->m_Change->SetSelectedPage(Layout::Page_Change::none);
        Service<PvpService>().SetCupsOfOwnCard(Service<PvpService>().BeforeBattleTotalCupNum);
        ShowRank();
    } else if (mPvpRaidBattleInfo->BattleResult->IsPlayerVictory) ShowRewardItems();
}

void UIRaidBattleResultWindow::ShowRewardItems() {
    mMain->m_RewardsList->RemoveChildrenToPool();
    // An id without an item row adds nothing to the list, so callers need not check the ids first.
    const auto add = [this](int itemId, int64_t amount) {
        if (item_raw* row = item_raw::GetData(itemId))
            dynamic_cast<ICommonItemView&>(*mMain->m_RewardsList->AddItemFromPool())
                .SetCommonItemData(CommonItemData::CreateCommonItemData(row, static_cast<int>(amount)));
    };
    // The medal belongs to the rank held before the battle, even if this victory has just raised
    // it.
    if (mBeforeRankInfoRaw) add(mBeforeRankInfoRaw->drop_medal, mBeforeRankInfoRaw->drop_medal_num);
    add(static_cast<int>(Service<PvpService>().CurrentBattleDropMaterials.cfg_id()),
        Service<PvpService>().CurrentBattleDropMaterials.cnt());
    add(kCupItem, Service<PvpService>().CurrentBattleWinCupNum);
    add(static_cast<int>(Service<PvpService>().TournamentDropItems.cfg_id()),
        Service<PvpService>().TournamentDropItems.cnt());
}

void UIRaidBattleResultWindow::OnContinueClick() {
    // Stays disabled, so a second tap cannot start the transition again.
    mMain->m_Button_Go_On->SetTouchable(false);
    mMain->m_NextPage->Play(Guard(this, [this] { mMain->m_c2->SetSelectedPage(Layout::Page_c2::rank); }));
}

void UIRaidBattleResultWindow::OnBackClick() {
    mMain->m_Button_BackToRaid->SetTouchable(false);
    const Callback<void()> back = OnClickBack;  // a copy, because Hide may destroy this window
    Hide();
    back();
}

WINDOW(UIRaidBattleResultWindow)
