/*
 * Runs the overlay of the siege map: stage, countdown, fleet name, defence count and function
 * buttons. The view forwards clicks to callbacks that the controller assigns, and the controller
 * copies the service's data into the model and hands it to the view. Service events only mark the
 * data as dirty; a repeating pass then refreshes the defence count and checks whether the stage
 * has moved on from the one the map was opened with. Switching sides also drives the scene,
 * through two callbacks set by the window.
 */
#include "ui/siege/main_ui.h"

#include "config/fleet_pvp_route_raw.h"
#include "config/loc.h"
#include "config/localized_units.h"
#include "config/system_config.h"
#include "engine/audio/sound_group.h"
#include "engine/ui/transition.h"
#include "engine/waits.h"
#include "framework/time_manager.h"
#include "scenes/siege/fleet_siege_camera.h"
#include "services/audio/audio_manager.h"
#include "services/fleet/fleet_service.h"
#include "services/profile/user_service.h"
#include "services/service_manager.h"
#include "services/siege/fleet_siege_service.h"
#include "ui/common/common_message_box.h"
#include "ui/common/toast.h"
#include "ui/common/ui_loading.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/lobby/lobby_window.h"
#include "ui/siege/UI_Component_FleetSiege_Main.h"
#include "ui/siege/fleet_siege_window.h"
#include "ui/siege/help_window.h"
#include "ui/siege/rank_window.h"
#include "ui/siege/result_window.h"
#include "ui/siege/set_extra_team_window.h"
#include "ui/siege/siege_red_points.h"
#include "ui/siege/siege_state.h"
#include "ui/siege/siege_team.h"
#include "ui/siege/tips_windows.h"

namespace {

// Pause between two passes of KeepUpdating, and so roughly the longest time that a changed defence
// count stays unseen.
constexpr float kSecondsOfPass = 0.3f;

// Blocks touches until it is destroyed.
struct TouchesBlocked {
    TouchesBlocked() { UIWindowManager::Instance().SetTouchableEnable(false); }
    // A copy would unblock touches as soon as it was destroyed, while the original was still meant
    // to block them.
    TouchesBlocked(const TouchesBlocked&) = delete;
    ~TouchesBlocked() { UIWindowManager::Instance().SetTouchableEnable(true); }
};

void LeadToPort(const std::string& title, const std::string& message) {
    CommonMessageBoxData()
        .SetLocId(title, message, CommonMessageBoxType::Confirm, Unguarded([] {
                      // Pop-ups are closed first, since they would otherwise stay open above the
                      // lobby. The callback captures nothing, so it works even if the controller
                      // is gone by the time the player confirms.
                      UIWindowManager::Instance().HideAllPopWindows(UILayerOrder::POP);
                      UIWindowManager::Instance().NavBackToShowWindow<UILobbyWindow>();
                  }))
        .Show();
}

}  // namespace

// --- The view

FleetSiegeMainUIView::FleetSiegeMainUIView(siege::UI_Component_FleetSiege_Main& ui) : mUI(ui) {
    // The lambdas read the callback members at the time of the click, so the controller can assign
    // them after the view has been built.
    mUI.m_switchButton->onClick.Set(this, [this] { onSwitchButtonClick(); });
    mUI.m_infoButton->onClick.Set(this, [this] { onInfoButtonClick(); });
    mUI.m_defenceTag->onClick.Set(this, [this] { onDefenceTagClick(mUI.m_defenceTag); });
    const auto button = [&](const char* name) {
        // Gives null if the list has no fitting child of that name, so each function button is
        // optional below.
        return dynamic_cast<siege::UI_Button_FleetSiege_FunctionButton*>(mUI.m_funcButtonList->GetChild(name));
    };
    if (auto* extraTeam = button("ExtraTeam")) {
        extraTeam->onClick.Set(this, [this] { onExtraTeamButtonClick(); });
        mRedPoints.Add<RedPoint_FleetSiege_ExtraTeam>(extraTeam->m_redPoint);
    }
    if (auto* report = button("Report")) {
        report->onClick.Set(this, [this] { onReportButtonClick(); });
        mRedPoints.Add<RedPoint_FleetSiege_Result>(report->m_redPoint);
    }
    if (auto* rank = button("Rank")) rank->onClick.Set(this, [this] { onRankButtonClick(); });
}

// The widgets belong to the window and outlive the view, so the red points bound to them have to
// be removed here.
FleetSiegeMainUIView::~FleetSiegeMainUIView() { mRedPoints.Clear(); }

void FleetSiegeMainUIView::RefreshStage(protocol::FleetBattleStageType stage) {
    // The number of the stage is part of both keys: stage 2 reads LOC_FLEET_SIEGE_STAGE_2 and
    // LOC_SIEGE_MAP_TIP_2. A new stage therefore needs both texts.
    mUI.m_stage->SetText(Loc(fmt::format("LOC_FLEET_SIEGE_STAGE_{}", static_cast<int>(stage))));
    mUI.m_tips->SetText(Loc(fmt::format("LOC_SIEGE_MAP_TIP_{}", static_cast<int>(stage))));
}

void FleetSiegeMainUIView::RefreshSwitchButton(bool isOpponent, bool isShow) {
    // The flag serves as the page index: 0 is the player's own side, 1 the opponent's.
    mUI.m_switchButton->m_c_side->SetSelectedIndex(isOpponent);
    mUI.m_c_side->SetSelectedIndex(isOpponent);
    mUI.m_switchButton->SetVisible(isShow);
}

void FleetSiegeMainUIView::RefreshFleetFlag(bool isOpponent, const FleetSiegeMainUIModel::FleetInfo& fleetInfo) {
    mUI.m_fleetFlag->m_c_side->SetSelectedIndex(isOpponent);
    mUI.m_fleetFlag->m_fleetName->SetText(fleetInfo.fleetName);
    mUI.m_fleetFlag->m_fleetNameShort->SetText(fleetInfo.fleetNameShort);
}

void FleetSiegeMainUIView::RefreshCountDown(int64_t leftTime) {
    mUI.m_countDown->SetText(HotfixUtils::TimeToLocString(leftTime));
}

void FleetSiegeMainUIView::RefreshDefenceTag(const FleetSiegeMainUIModel::DefenceInfo& defenceInfo, bool isOpponent) {
    mUI.m_defenceTag->SetVisible(CanCountDefenders(isOpponent));
    mUI.m_defenceTag->SetText(fmt::format("{}/{}", defenceInfo.deployedSlotNum, defenceInfo.totalSlotNum));
}

// Ends when the transition has played, or at once if there is none of that name. The name is taken
// by value so that the coroutine owns it across the wait.
Task<> FleetSiegeMainUIView::PlayAnim(std::string name) {
    ui::Transition* transition = mUI.GetTransition(name);
    if (!transition) co_return;
    transition->Play();
    co_await Seconds(transition->Duration());
}

// --- The controller

FleetSiegeMainUIController::FleetSiegeMainUIController(std::unique_ptr<FleetSiegeMainUIModel> model,
                                                       std::unique_ptr<FleetSiegeMainUIView> view)
    : mModel(std::move(model)), mView(std::move(view)), mFleetSiegeService(Service<FleetSiegeService>()) {
    // The model and the first side are filled in before callbacks and events are connected, so
    // these find a complete model.
    mModel->extraTeam = GetExtraTeam();
    mView->RefreshStage(GetStage());
    ShowSide();

    mView->onSwitchButtonClick = Guard(this, [this] { SwitchSide(); });
    mView->onExtraTeamButtonClick = Guard(this, &FleetSiegeMainUIController::ShowExtraTeam);
    mView->onReportButtonClick = Guard(this, &FleetSiegeMainUIController::ShowBattleReport);
    mView->onRankButtonClick = Guard(this, &FleetSiegeMainUIController::ShowFleetRank);
    mView->onDefenceTagClick = Guard(this, &FleetSiegeMainUIController::ShowDefenceTagDesc);
    mView->onInfoButtonClick = Guard(this, &FleetSiegeMainUIController::ShowHelpWindow);

    mFleetSiegeService.onFleetBattleTimeInfoNtfMsg.Add(this, &FleetSiegeMainUIController::CheckBattleStage);
    Service<FleetService>().OnPlayerLeaveFleetNtfMsgRsp.Add(this, &FleetSiegeMainUIController::FleetKickNtf);
    // These messages can arrive in quick succession; since each one only sets a flag, several
    // within one pass cost a single refresh.
    for (Event<>* event : {&mFleetSiegeService.onUpdateFBPrepareStageRouteDefenceInfoNtfMsg,
                           &mFleetSiegeService.onLoadFBPrepareStageRouteDefenceInfosAckMsg,
                           &mFleetSiegeService.onUpdateFBBattleStageFleetMemberInfoNtfMsg,
                           &mFleetSiegeService.onUpdateFBBattleStageRouteBeAtkedInfoNtfMsg,
                           &mFleetSiegeService.onLoadFBBattleStageFleetInfoAckMsg})
        event->Add(this, &FleetSiegeMainUIController::SetDirty);
    // Neither loop ever ends, so they are started without being awaited.
    CountDown();
    KeepUpdating();
}

void FleetSiegeMainUIController::ShowSide() {
    const bool isOpponent = mModel->isOpponent;
    mModel->fleetInfo = GetFleetInfo(isOpponent);
    mModel->defenceInfo = GetDefenceInfo(isOpponent);
    // There is no opponent to switch to until preparation is over, so the button stays hidden up
    // to then.
    mView->RefreshSwitchButton(isOpponent, GetStage() > protocol::FbstPrepare);
    mView->RefreshFleetFlag(isOpponent, mModel->fleetInfo);
    mView->RefreshDefenceTag(mModel->defenceInfo, isOpponent);
}

protocol::FleetBattleStageType FleetSiegeMainUIController::GetStage() const { return StageOfSiege(); }

FleetSiegeMainUIModel::FleetInfo FleetSiegeMainUIController::GetFleetInfo(bool isOpponent) const {
    const auto infoOf = [](const protocol::FleetInfo& fleet) {
        return FleetSiegeMainUIModel::FleetInfo{fleet.name(), fleet.tag()};
    };
    const auto& own = Service<UserService>().Data().FleetInfo;
    const auto& siege = mFleetSiegeService.Data();
    if (isOpponent) {
        if (siege && siege->OpponentFleet) return infoOf(siege->OpponentFleet->FleetProto());
        return {};
    }
    // After preparation, the fleet as recorded in the siege is preferred; before that, or if the
    // siege has none, the player's profile supplies the name.
    if (GetStage() > protocol::FbstPrepare && siege && siege->AllyFleet) return infoOf(siege->AllyFleet->FleetProto());
    return own ? infoOf(*own) : FleetSiegeMainUIModel::FleetInfo();
}

int64_t FleetSiegeMainUIController::GetStageLeftTime() const {
    // Limited to 0 because the stage may already be over on the server's clock: an end at 1000 and
    // a present time of 1500 would give -500.
    return std::max<int64_t>(EndOfStage() - ServerNow(), 0);
}

FleetSiegeMainUIModel::DefenceInfo FleetSiegeMainUIController::GetDefenceInfo(bool isOpponent) const {
    FleetSiegeMainUIModel::DefenceInfo info;
    if (const auto& siege = mFleetSiegeService.Data()) {
        const auto& defences = isOpponent ? siege->OpponentTowerDefInfoList : siege->AllyTowerDefInfoList;
        if (defences) info.deployedSlotNum = defences->GetDeployedDefenceTeamCount();
    }
    // The total comes from the map's configuration, so it is known even without siege data. Three
    // buildings with 3, 3 and 4 teams give 10, and with 5 teams deployed the tag reads "5/10".
    for (const auto& [id, tower] : TowersOfMap(MapOfSiege()))
        if (const auto* building = tower->Building_Ref()) info.totalSlotNum += building->team_num;
    return info;
}

ShipItemList FleetSiegeMainUIController::GetExtraTeam() const {
    const auto& siege = mFleetSiegeService.Data();
    return ShipsOfTeam(siege && siege->ExtraTeam ? siege->ExtraTeam->Team() : FleetBattleTeams(),
                       CrewsOfTeam::AsInstalled);
}

Task<> FleetSiegeMainUIController::SwitchSide() {
    // Held until the coroutine ends, so a second tap cannot start another switch while the model
    // and the scene are changing.
    const TouchesBlocked blocked;
    Sounds::Instance().Play("ClickSwitch");
    onBeforeSwitchSide();
    // Not awaited, so the overlay fades out while the clouds are playing.
    mView->PlayAnim("out");
    AudioManager::Instance().PlayCloudInOut();
    if (FleetSiegeCameraRoot* camera = FleetSiegeCameraRoot::Instance()) co_await camera->PlayCloud(false);
    // The side changes between the two cloud animations, and the model goes first because ShowSide
    // reads the new side from it.
    mModel->isOpponent = !mModel->isOpponent;
    ShowSide();
    onSwitchSide();
    // The camera is looked up again because it may have disappeared during the wait above.
    if (FleetSiegeCameraRoot* camera = FleetSiegeCameraRoot::Instance()) co_await camera->PlayCloud(true);
    co_await mView->PlayAnim("in");
}

void FleetSiegeMainUIController::ShowExtraTeam() {
    UIWindowManager::Instance().ShowWindow<FleetSiegeSetExtraTeamWindow>(FleetSiegeSetExtraTeamWindowParam{
        .teamList = mModel->extraTeam,
        .onCommit = Guard(this, [this](ShipItemList team) { OnCommitSetExtraTeam(std::move(team)); })});
}

Task<> FleetSiegeMainUIController::OnCommitSetExtraTeam(ShipItemList teamList) {
    const auto& siege = mFleetSiegeService.Data();
    // If this check succeeds, the player only gets a toast and no request is sent.
    if (siege && siege->ExtraTeam && siege->ExtraTeam->CheckDoubleDismiss(teamList)) {
        Toast::ShowLocId("LOC_TEAM_NOT_CHANGED");
        co_return;
    }
    const BusyIndicator busy;
    // Chosen before the request, because the list is moved into it and can't be examined
    // afterwards.
    const char* done = HasNoShip(teamList) ? "LOC_SIEGE_TEAM_DISMISSED" : "LOC_SET_EXTRA_TEAM_SUCCESS";
    if (co_await mFleetSiegeService.RequestSetExtraTeam(std::move(teamList)) == protocol::RcOk) Toast::ShowLocId(done);
    // Read back from the service whatever the answer was, so after a failure the model shows the
    // team that the service holds.
    mModel->extraTeam = GetExtraTeam();
    mView->RefreshRedPoints();
}

void FleetSiegeMainUIController::ShowBattleReport() {
    UIWindowManager::Instance().ShowWindow<UIFleetSiegeResultWindow>();
}

void FleetSiegeMainUIController::ShowFleetRank() { UIWindowManager::Instance().ShowWindow<UIFleetSiegeRankWindow>(); }

void FleetSiegeMainUIController::ShowHelpWindow() { UIWindowManager::Instance().ShowWindow<UIFleetSiegeHelpWindow>(); }

void FleetSiegeMainUIController::ShowDefenceTagDesc(ui::Object* target) {
    const auto& [deployed, total] = mModel->defenceInfo;
    const int needed = SystemConfig::FleetSiegeEnterPlayerNum;
    // The number is coloured once enough teams are deployed: if 10 are needed, 9 stays plain and
    // 10 is highlighted.
    const std::string number =
        deployed >= needed ? fmt::format("[color=good]{}[/color]", deployed) : std::to_string(deployed);
    UIWindowManager::Instance().ShowWindow<UIFleetSiegeTagTipsWindow>(
        UIFleetSiegeTagTipsWindowParam{.title = Loc("LOC_SIEGE_DEFENCE_TEAM_NUM_TITLE"),
                                       .desc = Loc("LOC_SIEGE_DEFENCE_TEAM_NUM", number, total),
                                       .desc2 = Loc("LOC_SIEGE_DEFENCE_TEAM_DESC", needed),
                                       .target = target});
}

void FleetSiegeMainUIController::CheckBattleStage() {
    const auto& siege = mFleetSiegeService.Data();
    // Compares the service's present stage with the stage of the open map. The flag keeps the
    // repeated passes from opening a new message box each time.
    if (mShowingTip || !siege || !siege->Battle || siege->Battle->Stage() == StageOfSiege()) return;
    mShowingTip = true;
    LeadToPort("LOC_BATTLE_STAGE_CHANGED_TITLE", "LOC_BATTLE_STAGE_CHANGED");
}

void FleetSiegeMainUIController::FleetKickNtf() { LeadToPort("LOC_FLEET_KICK_TITLE", "LOC_FLEET_KICK"); }

Task<> FleetSiegeMainUIController::CountDown() {
    // The wait stands in the loop's step, so the first time is shown before any waiting.
    for (;; co_await NextFixedStep()) {
        mModel->leftTime = GetStageLeftTime();
        mView->RefreshCountDown(mModel->leftTime);
    }
}

Task<> FleetSiegeMainUIController::KeepUpdating() {
    for (;; co_await Seconds(kSecondsOfPass)) Update();
}

void FleetSiegeMainUIController::Update() {
    if (mIsDirty) RefreshUI();
    CheckBattleStage();
}

void FleetSiegeMainUIController::RefreshUI() {
    // Cleared before the data is read, so a message that arrives later marks it again and isn't
    // lost.
    mIsDirty = false;
    mModel->defenceInfo = GetDefenceInfo(mModel->isOpponent);
    mView->RefreshDefenceTag(mModel->defenceInfo, mModel->isOpponent);
}
