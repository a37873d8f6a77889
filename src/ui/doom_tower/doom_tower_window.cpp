/*
 * Runs the map of the tower, from the choice of difficulty to the click that opens a floor's
 * formation. The proxy turns the points of the scene into floor models and raises
 * OnInitDoomTowerItems, and the window answers by rebuilding its markers from three pools. The
 * chosen difficulty is kept in the service's DoomTowerData, so it has to be written there before
 * the proxy is asked to rebuild. The camera is moved after that, because it searches the new
 * models.
 */
#include "ui/doom_tower/doom_tower_window.h"

#include "config/doomtower_info_raw.h"
#include "config/l_levels_raw.h"
#include "engine/scene/scenes.h"
#include "framework/assets/asset_paths.h"
#include "scenes/battle_mode_map.h"
#include "services/doom_tower/doom_tower_service.h"
#include "services/service_manager.h"
#include "ui/common/toast.h"
#include "ui/doom_tower/boss_reward_window.h"
#include "ui/doom_tower/floor_energy.h"
#include "ui/doom_tower/formation_window.h"
#include "ui/doom_tower/rank_windows.h"
#include "ui/doom_tower/scene_changer.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/help/help_windows.h"
#include "ui/lobby/UI_ExpeditionBoss_Item.h"
#include "ui/lobby/UI_ExpeditionCommon_Item.h"
#include "ui/lobby/UI_ExpeditionSpecial_Item.h"
#include "ui/lobby/UI_Expedition_Main.h"
#include "ui/lobby/lobby_top_bar_window.h"
#include "ui/lobby/lobby_window.h"
#include "ui/modes/back_to_page.h"

namespace {

// Returns the service's own data, so a difficulty set through it is also seen by the proxy and the
// other tower windows.
DoomTowerData& Tower() { return Service<DoomTowerService>().DoomTowerData(); }

// Inactive children are searched too; otherwise a changer on a switched-off node would miss the
// new difficulty.
void ShowSceneryOf(EDoomTowerDifficulty difficulty) {
    for (const auto& scene : Scenes::Instance().All())
        for (const auto& root : scene->Roots())
            for (auto* changer : root->GetComponentsInChildren<UIDoomTowerSceneChanger>(Inactive::Include))
                changer->ChangeActiveNode(difficulty);
}

// The pointer to the first matching row becomes the answer, with null as false.
bool HasHardFloors() {
    return doomtower_level_raw::GetFirstDataIf([rotation = Tower().GetRotationOrder()](const auto& level) {
        return level.rotation == rotation && EDoomTowerDifficulty(level.difficulty) == EDoomTowerDifficulty::Hard;
    });
}

}  // namespace

void UIDoomTowerWindow::Show() { UIWindowManager::Instance().NavToShowWindow<UIDoomTowerWindow>(); }

void UIDoomTowerWindow::BackShow() { BackToPage<UIDoomTowerWindow>(); }

LobbyCommonTopBar UIDoomTowerWindow::TopBar() {
    // The rotation may have no config row, and the title is then empty.
    const auto* rotation = doomtower_info_raw::GetData(Tower().GetRotationOrder());
    return LobbyCommonTopBar().Set(rotation ? Loc<l_levels_raw>(rotation->name) : "",
                                   Guard(this, &UIDoomTowerWindow::Back));
}

std::string UIDoomTowerWindow::GetLoadSceneName() const { return GlobalDefine::DOOM_TOWER_SCENE_NAME; }

void UIDoomTowerWindow::Init() {
    UIMapWindow::Init();
    mMain->m_Points->takesOnlyTaps = true;
    // The pools need m_Points as their parent, which is why they are optional and filled here.
    // Code that uses them must run after Init.
    mDoomTowerInfoSpecialViewPool.emplace(lobby::UI_ExpeditionSpecial_Item::kUrl, mMain->m_Points);
    mDoomTowerInfoCommonViewPool.emplace(lobby::UI_ExpeditionCommon_Item::kUrl, mMain->m_Points);
    mDoomTowerInfoBossViewPool.emplace(lobby::UI_ExpeditionBoss_Item::kUrl, mMain->m_Points);
    mProxy = CreateProxy<DoomTowerWindowProxy>();
    // Connected before any call to InitDoomTower, since the markers are built only in answer to
    // this event.
    mProxy->OnInitDoomTowerItems.Add(this, &UIDoomTowerWindow::OnInitDoomTowerItems);

    UIWindowManager& windows = UIWindowManager::Instance();
    mMain->m_Superbattle->SetVisible(false);
    mMain->m_ChooseHard->onChanged.Add(this, &UIDoomTowerWindow::OnDifficultyChanged);
    mMain->m_Button_Base->onClick.Add(this, [&windows] { windows.NavBackToShowWindow<UILobbyWindow>(); });
    mMain->m_Button_Rank->onClick.Add(this, [&windows] { windows.ShowWindow<UIDoomTowerRankWindow>(); });
    // Init of the reward window does not fill its list, so RefreshPanel is passed along as the
    // step that does.
    mMain->m_Button_RewardInfo->onClick.Add(this, [&windows] {
        windows.ShowWindow<UIDoomTowerBossRewardWindow>(
            [](UIDoomTowerBossRewardWindow* rewards) { rewards->RefreshPanel(); });
    });
    UILobbyTopBarWindow::RegisterShowInfo(Url(),
                                          [] { UIWindowManager::Instance().ShowWindow<UIHelpDoomTowerWindow>(); });
}

void UIDoomTowerWindow::OnShow() {
    // The hard difficulty may still be selected from the previous tower.
    if (!HasHardFloors()) Tower().CurDoomTowerDifficulty = EDoomTowerDifficulty::Normal;
    mMain->m_ChooseHard->SetItems({Loc("LOC_CAMPAIGN_HARD_1"), Loc("LOC_CAMPAIGN_HARD_2")});
    // The list counts from 0 and the difficulties from 1, so difficulty 2 selects index 1. The
    // reset above must come first, or the list could select a difficulty that this tower lacks.
    mMain->m_ChooseHard->SetSelectedIndex(static_cast<int>(Tower().CurDoomTowerDifficulty) - 1);
    // Index 0 stands for a tower with hard floors and 1 for a tower without them.
    mMain->m_c1->SetSelectedIndex(!HasHardFloors());
    mMain->m_c2->SetSelectedIndex(0);
    UIMapWindow::OnShow();
    const auto leave = Guard(this, [this] {
        Toast::ShowLocId("LOC_DOOM_TOWER_FINISHED");
        Back();
    });
    // The floors on the map belong to the tower that is ending, so the player is told and taken
    // back when the time runs out.
    CountDown(*mMain->m_CountDown->m_title, {.until = Tower().EndTime(), .onOver = leave});
    // Brings the floor states up to date on each return to the window. While the scene has no
    // collector of points, this only clears the markers.
    mProxy->InitDoomTower();
}

void UIDoomTowerWindow::BuildMarkers() {
    ShowSceneryOf(Tower().CurDoomTowerDifficulty);
    mProxy->InitDoomTower();
    // The exchange makes the remembered floor count once; a later build without a new click looks
    // at the current floor. The models must be rebuilt before this, because the floor is searched
    // among them.
    LookAtFloor(std::exchange(mOtherFloor, nullptr));
}

// Null shows the next floor to climb.
void UIDoomTowerWindow::LookAtFloor(const doomtower_level_raw* floor) const {
    const auto& floors = mProxy->DoomTowerItemModels();
    // The proxy stores no null level, so a null floor is never found here and the search falls
    // through to the current one. The same happens to a floor of the other difficulty. If no floor
    // is current either, the camera stays where it is.
    auto shown = std::ranges::find(floors, floor, &DoomTowerItemModel::levelInfoRaw);
    if (shown == floors.end()) shown = std::ranges::find(floors, EDoomTowerState::Current, &DoomTowerItemModel::State);
    auto* camera = BattleModeCameraController::GetCameraController(GetLoadSceneName());
    if (camera && shown != floors.end()) camera->Show(shown->PointConfig->Owner());
}

void UIDoomTowerWindow::OnDifficultyChanged() {
    // Reverses the shift made in OnShow: index 0 is difficulty 1.
    const auto difficulty = EDoomTowerDifficulty(mMain->m_ChooseHard->SelectedIndex() + 1);
    // Must precede InitDoomTower, which reads the difficulty from this data to choose the levels.
    Tower().CurDoomTowerDifficulty = difficulty;
    ShowSceneryOf(difficulty);
    mProxy->InitDoomTower();
    LookAtFloor(nullptr);
}

void UIDoomTowerWindow::PlaceMarkers() {
    for (IDoomTowerInfoView* marker : mUpdateOrderedViews) marker->LateUpdate();
}

// --- Floors

template <class View>
void UIDoomTowerWindow::AddMarker(std::optional<UIViewComponentPool<View>>& pool, const DoomTowerItemModel& floor) {
    View& marker = *pool->Get();
    marker.SetData(floor);
    marker.OnClick = Guard(this, &UIDoomTowerWindow::OnFloorClick);
    // The list only borrows the marker, which still belongs to its pool.
    mUpdateOrderedViews.push_back(&marker);
}

void UIDoomTowerWindow::OnInitDoomTowerItems(const std::vector<DoomTowerItemModel>& floors) {
    mDoomTowerInfoSpecialViewPool->ReturnAll();
    mDoomTowerInfoCommonViewPool->ReturnAll();
    mDoomTowerInfoBossViewPool->ReturnAll();
    // The views have just gone back to their pools, so pointers to them must not stay in the list
    // that PlaceMarkers walks.
    mUpdateOrderedViews.clear();
    // A level type other than the three below gets no marker.
    for (auto floor = floors.rbegin(); floor != floors.rend(); ++floor)
        switch (static_cast<EDoomTowerLevelType>(floor->levelInfoRaw->level_type)) {
            case EDoomTowerLevelType::Normal: AddMarker(mDoomTowerInfoCommonViewPool, *floor); break;
            case EDoomTowerLevelType::Boss: AddMarker(mDoomTowerInfoBossViewPool, *floor); break;
            case EDoomTowerLevelType::Special: AddMarker(mDoomTowerInfoSpecialViewPool, *floor); break;
        }
    // The models follow the order of the points on the map, which need not be the order of the
    // floors. Ids 101, 103 and 102 become 103, 102 and 101.
    std::ranges::sort(mUpdateOrderedViews, std::greater(),
                      [](const IDoomTowerInfoView* marker) { return marker->LevelModel().levelInfoRaw->id; });
}

void UIDoomTowerWindow::OnFloorClick(const DoomTowerItemModel& floor) {
    // The current floor is stored as null rather than by its level. After a victory the map then
    // moves on to the new current floor instead of staying at the one just beaten.
    mOtherFloor = floor.State == EDoomTowerState::Current ? nullptr : floor.levelInfoRaw;
    // The check shows its own toast, so nothing more is needed when the floor costs too much.
    if (!TellIfFloorCostsTooMuch(*floor.levelInfoRaw)) UIDoomTowerFormationWindow::Show(*floor.levelInfoRaw);
}

WINDOW(UIDoomTowerWindow)
