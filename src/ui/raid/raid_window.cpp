/*
 * Runs the tabbed raid window and holds the loading helpers it shares with the harbour window and
 * the tier tab. Init builds the tabs once; OnShow then subscribes to the service, draws what is
 * known and requests what is missing. Answers come back through the listeners, which update the
 * reward mark and offer a retry after a refusal. Tabs are addressed by PageTableType, whose values
 * serve as tab indexes.
 */
#include "ui/raid/raid_window.h"

#include "config/localized_units.h"
#include "protocol/raid/raid.pb.h"
#include "scenes/additive_scene_manager.h"
#include "services/profile/own_player.h"
#include "services/raid/pvp_service.h"
#include "services/service_manager.h"
#include "ui/common/common_message_box.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/help/help_windows.h"
#include "ui/lobby/UI_Raid_DefenceFormation_Main.h"
#include "ui/lobby/UI_Raid_Info_Main.h"
#include "ui/lobby/UI_Raid_Main_Layout.h"
#include "ui/lobby/UI_Raid_Rank_Main.h"
#include "ui/lobby/UI_Raid_Record_Main.h"
#include "ui/lobby/UI_Raid_Tier_Main.h"
#include "ui/lobby/lobby_top_bar_window.h"
#include "ui/lobby/lobby_window.h"
#include "ui/raid/defence_view.h"
#include "ui/raid/leaderboard_view.h"
#include "ui/raid/opponents_view.h"
#include "ui/raid/raid_scene_window.h"
#include "ui/raid/records_view.h"
#include "ui/raid/tier_view.h"
#include "ui/tutorial/tutorial_manager.h"

void LoadOwnRaidInfo() { Service<PvpService>().SendLoadPvpInfoReqMsg(OwnPlayerId()); }

void LoadRaidInfoOfEachSeason(WhileShown& window) {
    const auto isMissing = [] { return Service<PvpService>().NeedsLoad(); };
    // Tests the condition itself, because it is also called directly below, where the info may
    // already be there. In that case nothing is sent.
    const auto load = [isMissing] {
        if (isMissing()) LoadOwnRaidInfo();
    };
    window.Watch(isMissing, load);
    load();
}

// A retry sends the same request, so its answer reaches the same listeners and a second refusal
// offers the choice again.
void OfferToLoadRaidInfoAgain(const protocol::LoadPvpInfoAckMsg& answer) {
    CommonMessageBoxData::TryShowServerErrorMessageBox<protocol::LoadPvpInfoAckMsg>(
        static_cast<protocol::RetCode>(answer.ret()), "LOC_ERROR", "", CommonMessageBoxType::ConfirmOkAndCancel,
        LoadOwnRaidInfo, [] { UIWindowManager::Instance().NavBackToShowWindow<UILobbyWindow>(); }, "LOC_RETRY");
}

std::string SeasonLeftText() { return HotfixUtils::TimeToLocString(Service<PvpService>().GetSeasonLeftTime()); }

void UIPvpWindow::Open(PageTableType page) {
    // The page is selected in the callback because only there is the window at hand; SetPageTable
    // needs the tabs that Init creates. A null window is ignored.
    const auto onShown = Unguarded([page](UIPvpWindow* reached) {
        if (reached) reached->SetPageTable(page);
    });
    UIWindowManager::Instance().NavToShowWindow<UIPvpWindow>(onShown);
}

LobbyCommonTopBar UIPvpWindow::TopBar() {
    return LobbyCommonTopBar().SetLocId("LOC_MODE_RAID", Guard(this, &UIPvpWindow::Back));
}

std::string UIPvpWindow::BackPageUrl() const { return UIWindowManager::Instance().GetUrl<UIRaidSceneWindow>(); }

void UIPvpWindow::Init() {
    UINavigationWindow::Init();
    lobby::UI_Raid_Main& main = *mMain->m_Raid_Main;
    mTabs.emplace(*this, *main.m_Pages);
    // The order of these calls must match PageTableType, since SetPageTable and OnTabChanged cast
    // between the enum and the index. Tier, for example, has the value 3, so its view is added
    // fourth. Inserting a tab in one place only would open the wrong pages.
    mTabs->Add<UIPvpBattleView>(*main.m_BattleButton);
    mTabs->Add<UIPvpBattleRecordView>(*main.m_BattleRecordButton);
    mTabs->Add<UIPvpDefendFormationView>(*main.m_DefendFormationButton);
    mTabs->Add<UIPvpHonorView>(*main.m_TierButton);
    mTabs->Add<UIPvpLeaderBoardView>(*main.m_LeaderBoardButton);
    mTabs->onChanged.Add(this, &UIPvpWindow::OnTabChanged);
    SetPageTable(PageTableType::Battle);
    UILobbyTopBarWindow::RegisterShowInfo(Url(), [] { UIWindowManager::Instance().ShowWindow<UIHelpRaidWindow>(); });
}

void UIPvpWindow::OnShow() {
    UINavigationWindow::OnShow();
    AdditiveSceneManager::Instance().UnloadCurrentScene(true, true);
    Every(1000, [this] { mMain->m_Raid_Main->m_CountDown->m_title->SetText(SeasonLeftText()); });
    Listen(Service<PvpService>().OnTakePvpSeasonAwardAckMsgRsp, &UIPvpWindow::RefreshPvpRewardRedPoint);
    Listen(Service<PvpService>().OnLoadPvpInfoAckMsgRsp, [this](const protocol::LoadPvpInfoAckMsg& answer) {
        RefreshPvpRewardRedPoint();
        OfferToLoadRaidInfoAgain(answer);
    });
    RefreshPvpRewardRedPoint();
    LoadRaidInfoOfEachSeason(*this);
    // Opponents are requested here only if the own raid info is present. Otherwise the call above
    // has just asked for that info, and no search is sent from here.
    if (!Service<PvpService>().NeedsLoad() && Service<PvpService>().NeedRefreshOppList())
        Service<PvpService>().SendFindOpponentReqMsg(false);
}

void UIPvpWindow::OnHide() {
    UINavigationWindow::OnHide();
    // The ship slots are disposed of each time the window hides, not just when it is destroyed.
    // Find may yield no view, hence the check.
    if (auto* defence = mTabs->Find<UIPvpDefendFormationView>()) defence->DisposeShipSlots();
}

void UIPvpWindow::OnTabChanged(int index) {
    const auto page = static_cast<PageTableType>(index);
    if (page == PageTableType::BattleRecord) TutorialManager::Instance().TryStartTutorial(protocol::TutorialRaidRecord);
    if (page == PageTableType::Tier) TutorialManager::Instance().TryStartTutorial(protocol::TutorialRaidTier);
}

// Tests the same score as UIPvpHonorView::GetRewarRankInfo, so the mark on the tab and the
// highlighted chest in the list go together.
void UIPvpWindow::RefreshPvpRewardRedPoint() {
    mMain->m_Raid_Main->m_TierButton->m_Component_CanMakeTips->SetVisible(Service<PvpService>().SeasonEndScore > 0);
}

WINDOW(UIPvpWindow, .fullScreen = true)
