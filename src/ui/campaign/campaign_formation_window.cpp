/*
 * Prepares the player's team for a campaign level and starts the battle. Show is the way in: it
 * tells the stories, fetches the saved team and only then navigates here with the level as data.
 * SetData fills the formation model from the level and the player's record of it, and the model's
 * start callback sends the request, whose answer reaches the listener from OnShow. The level
 * pointer kept by SetData also serves refreshing, the star window and the way back.
 */
#include "ui/campaign/campaign_formation_window.h"

#include "config/campaign_info_raw.h"
#include "config/campaign_level_raw.h"
#include "framework/storage/storage_keys.h"
#include "items/item_kinds.h"
#include "protocol/battle/campaign_battle.pb.h"
#include "services/account/custom_data_service.h"
#include "services/campaign/campaign_service.h"
#include "services/service_manager.h"
#include "ui/campaign/campaign_stories.h"
#include "ui/campaign/level_select_window.h"
#include "ui/campaign/star_level_window.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/lobby/UI_Campaign_Formation_Main.h"
#include "ui/modes/level_detail_window.h"

std::string KeyOfCampaignTeam(const campaign_level_raw& level) {
    // Levels with the same campaign and formation_num share a key and thus a saved team: two
    // levels of campaign 3 that both have formation_num 1 use the same one. Show and SetData must
    // build the key alike, or the fetched team would not be the one that the window uses.
    return Format(GlobalDefine::CAMPAIGN_FORMATION_KEY_FORMAT, level.campaign, level.formation_num);
}

Task<> UICampaignFormationWindow::Show(const campaign_level_raw* level) {
    co_await TellStoriesBefore(level->campaign);
    // Created after the stories, so that it doesn't overlap them, and kept until the coroutine
    // ends, which covers both the fetch and the navigation.
    const BusyIndicator busy;
    // The result is dropped on purpose. Awaiting the call only ensures that the request for this
    // key has finished before the window opens.
    co_await Service<CustomDataService>().TryGet<protocol::FormationSerialization>(KeyOfCampaignTeam(*level));
    UIWindowManager::Instance().NavToShowWindow<UICampaignFormationWindow>(level);
}

void UICampaignFormationWindow::Init() {
    UIFormationWindow::Init();
    mMain->m_Formation->m_c2->SetSelectedPage(lobby::UI_Formation_Main::Page_c2::campaign);
    EmbedFormationView(mMain->m_Formation);
    // Only the first tap can be meant for the preceding dialogue, so accept rapid taps after it.
    mMain->m_Formation->onClick.Add(this, [this] { mMain->m_Formation->needsRest = false; });
    mMain->m_Formation->m_n103->onClick.Add(this,
                                            [] { UIWindowManager::Instance().ShowWindow<UILevelDetailInfoWindow>(); });
    mMain->m_Formation->m_StarCondition->onClick.Add(this, &UICampaignFormationWindow::OnShowStarLevelWindow);
}

void UICampaignFormationWindow::OnShow() {
    UIFormationWindow::OnShow();
    BeginBattlesOf(Service<CampaignService>().OnCampaignBattleStartRsp, &BattleInfoManager::StartCampaignBattle);
}

void UICampaignFormationWindow::SetData(std::any data) {
    mCampaignLevelRaw = std::any_cast<const campaign_level_raw*>(data);
    const campaign_level_raw& level = *mCampaignLevelRaw;
    // Null for a level without a record, which then shows 0 stars and doesn't allow multiple
    // battles.
    const CampaignLevel* played = Service<CampaignService>().CampaignData().GetCampaignLevel(level.id);
    SetTerms(protocol::BattleModeCampaign, level, KeyOfCampaignTeam(level));
    BattleFormationViewModel& model = Model();
    model.LevelRawData = &level;
    model.NeedRes = std::make_shared<UniversalItemData>(level.energy_type, level.energy_cost);
    model.OnStartBattleClick = Guard(this, &UICampaignFormationWindow::OnStartBattleClick);
    model.StarNum = played ? static_cast<int>(played->StatisticsInfo.star()) : 0;
    // A record alone is not enough: with a best time of 0 multiple battles stay unavailable.
    model.CanUseMultiBattle = played && played->StatisticsInfo.best_time_sec() != 0;
    ShowLevel(level.LocName());
    // The callback sets needsRest, and the first click on the formation clears it through the
    // handler from Init.
    if (const campaign_info_raw* chapter = campaign_info_raw::GetData(level.campaign))
        ShowCampaignDialog(*chapter, Guard(this, [this] { mMain->m_Formation->needsRest = true; }));
}

void UICampaignFormationWindow::Refresh() {
    // Running SetData again rereads the player's record, so stars and multiple battles are brought
    // up to date. Before the first SetData there is no level to show.
    if (mCampaignLevelRaw) SetData(mCampaignLevelRaw);
}

// Sends the request to start the battle. The listener in OnShow handles the answer.
void UICampaignFormationWindow::OnStartBattleClick(const BattleFormationViewModel& model) {
    AskServer(Service<CampaignService>().SendCampaignBattleStart(*mCampaignLevelRaw, model.GetTeamInfo(), false),
              OnRefusal::Ignore);
}

void UICampaignFormationWindow::OnShowStarLevelWindow() {
    UIWindowManager::Instance().ShowWindow<UICampaignStarLevelWindow>(mCampaignLevelRaw);
}

std::string UICampaignFormationWindow::BackPageUrl() const {
    // Has to name the same window type that OnShowBackNavigationWindow casts to, or the level
    // selection would not receive its chapter.
    return UIWindowManager::Instance().GetUrl<UICampaignLevelSelectWindow>();
}

void UICampaignFormationWindow::OnShowBackNavigationWindow(UINavigationWindow* window) {
    auto* levels = dynamic_cast<UICampaignLevelSelectWindow*>(window);
    const auto* chapter = mCampaignLevelRaw ? campaign_info_raw::GetData(mCampaignLevelRaw->campaign) : nullptr;
    // Points the level selection at the difficulty and chapter of this level, whatever it showed
    // before. If the window is of another type or the chapter has no config, it is left alone.
    if (levels && chapter) levels->SetData(mCampaignLevelRaw->hard, *chapter);
}

WINDOW(UICampaignFormationWindow, .fullScreen = true, .needsPreload = true)
