// Tests a battle on its real stage: camera control, the way from wave to wave, and all ways to leave.
#include "battle/battle.h"
#include "battle/data/attack_effect_configs.h"
#include "battle/records/battle_info.h"
#include "battle/rules/battle_state_controller.h"
#include "battle/stage/battle_scene_stage.h"
#include "config/battle_npc_raw.h"
#include "config/campaign_level_raw.h"
#include "config/doomtower_level_raw.h"
#include "config/enemy_formation_raw.h"
#include "config/fleet_boss_raw.h"
#include "config/fleet_pvp_building_info_raw.h"
#include "config/maze_info_raw.h"
#include "config/nation_war_level_raw.h"
#include "config/novice_expedition_raw.h"
#include "config/raid_rank_info_raw.h"
#include "config/skill_info_raw.h"
#include "config/special_action_level_raw.h"
#include "engine/frame.h"
#include "engine/render/render_settings.h"
#include "engine/ui/stage.h"
#include "game_fixture.h"
#include "net/network_manager.h"
#include "protocol/battle/campaign_battle.pb.h"
#include "scenes/battle_scene_view.h"
#include "scenes/count_objects.h"
#include "scenes/lobby_scene_view.h"
#include "services/activities/activity_service.h"
#include "services/battle/battle_info_manager.h"
#include "services/campaign/campaign_service.h"
#include "ui/battle/battle_window.h"

namespace {

struct BattleStageTest : ClientTest {
    BattleStageTest() { Do("player admiral \n scene Port"); }

    static BattleSceneStage& Field() { return Need(BattleSceneStage::Current(), "stage"); }
    static SceneObject& Eye() { return Camera::Main()->Owner(); }
    static Vector3 Fleet(bool isPlayer) { return Field().PlayableController().GetGroupTrans(isPlayer)->Position(); }
    static bool HasEnded() { return Battle().Info().BattleResult->IsBattleEnd; }

    static void UntilShellsFly() {
        const Tracked gunner;
        bool hasFired = false;
        Do("start level 1101 \n wait for wave 1");
        Hub().OnUseSkillListener.Add(&gunner, [&] { hasFired = true; });
        GamePlay().ToggleAutoPlay();
        ASSERT_TRUE(RunUntil([&] { return hasFired; }));
        Step(0.9);
    }
};

TEST_F(BattleStageTest, FingersMoveTheCameraOnlyAfterTheWaveHasBegun) {
    const auto yaw = [] {
        return Field().CameraController().CameraRigController->UserRotationOffset->LocalEulerAngles().y;
    };
    Do("quickly start level 1101 \n wait for the entry \n quickly drag 700,300 by 300,0");
    EXPECT_EQ(yaw(), 0);
    Do("wait for the player's turn");
    const float distance = glm::distance(Eye().Position(), Fleet(false));
    Do("pinch 600,930 by 1.5");
    EXPECT_LT(glm::distance(Eye().Position(), Fleet(false)), distance - 10);
    Do("drag 500,130 by 1000,0");
    EXPECT_NEAR(yaw(), 50, 0.01f);
}

TEST_F(BattleStageTest, FleetsMoveWithoutVisibleJumps) {
    Do("start level 1101 \n wait for wave 1 \n sink the enemies \n let the fleet fight by itself");
    bool isPlaced = false;
    Hub().OnBattleRoundInitListener.Add(&listener, [&] { isPlaced = true; });
    for (int frame = 0; frame < 1200 && !isPlaced; ++frame) Frame::Instance().Step(1 / 60.0);
    ASSERT_TRUE(isPlaced);
    for (int frame = 0; frame < 60; ++frame) Frame::Instance().Step(1 / 60.0);  // until the screen is uncovered
    for (int frame = 0; frame < 70; ++frame) {
        const Vector3 before[] = {Fleet(true), Fleet(false), Eye().Position()};
        Frame::Instance().Step(1 / 60.0);
        const Vector3 now[] = {Fleet(true), Fleet(false), Eye().Position()};
        for (int i = 0; i < 3; ++i) ASSERT_LT(glm::distance(before[i], now[i]), 0.5f) << i << " in frame " << frame;
    }
    EXPECT_NEAR(Fleet(true).x, Fleet(false).x, 0.01f);
    EXPECT_GT(Fleet(true).x, 420);
}

TEST_F(BattleStageTest, ShipBarsKeepUpWithTheCamera) {
    UntilShellsFly();
    UIBattleWindow& hud = *BattleSceneView::Running()->UIBattleWindow();
    const ui::Object& anchor = *hud.GetUIShipClickArea(Battle().PlayerShipGroup()->GetShipAt(0))->Parent();
    for (int frame = 0; frame < 10; ++frame) {
        Frame::Instance().Step(0.1);
        const Vector2 drawn = anchor.Position();
        hud.UpdateShipHeadPosition();
        ASSERT_EQ(anchor.Position(), drawn);
    }
}

TEST_F(BattleStageTest, ATapOnATargetMarkerReachesThatMarker) {
    Do("start level 3108 \n wait for the player's turn \n wait 3");
    const UIBattleWindow& hud = *BattleSceneView::Running()->UIBattleWindow();
    const auto pins = [&] {
        std::vector<ui::Component*> found;
        for (const ShipObject* ship : GamePlay().AllShipsOnBattleField())
            if (hud.FloatsOver(ship)->IsTarget())
                found.push_back(
                    dynamic_cast<ui::Component*>(hud.FloatsOver(ship)->RootAnchor().GetChild("AtkColorHint")));
        return found;
    };
    ASSERT_GE(pins().size(), 3);
    for (int turned = 0; turned < 6; ++turned) {
        Do("drag 960,700 by 60,0 \n wait 0.5");
        for (const ui::Component* pin : pins()) {
            const ui::Object* hit = ui::Stage::Instance().Root().HitTest(pin->LocalToStage(Vector2(0, 0)));
            EXPECT_TRUE(hit && hit->Parent() == pin) << pin->Parent()->Name() << " after " << turned << " drags";
        }
    }
}

TEST_F(BattleStageTest, ABattleInLongFramesEndsAndCanBeReplayed) {
    Do("start level 1108 \n wait for the entry \n let the fleet fight by itself");
    for (const int speed : {0, 1}) {
        Battle().Timer().SetCurrentSpeedUpValueIndex(speed);
        Battle().Info().Level->round3_battle_scene = "Caldera";
        for (int frame = 0; frame < 3000 && !HasEnded(); ++frame) Frame::Instance().Step(0.33);
        ASSERT_TRUE(HasEnded());
        EXPECT_EQ(Scenes::Instance().Active().Name(), "Caldera");
        EXPECT_FALSE(Scenes::Instance().Find("GreyBanks"));

        Do("wait 3");
        BattleInfoManager::Instance().ReplayPveBattleLevel({}, nullptr, false);
        Do("wait for the entry \n let the fleet fight by itself");
        EXPECT_EQ(Scenes::Instance().Active().Name(), "GreyBanks");
        EXPECT_EQ(VirtualCamera::Live()->Owner().Name(), "MainVCam");
    }
}

TEST_F(BattleStageTest, LeavingDuringAnAttackRestoresThePort) {
    Do("wait 2");
    const int objects = CountObjects();
    const RenderSettings& look = RenderSettings::Instance();
    const auto before = std::tuple(look.fogColor, look.quality.shadowDistance, look.skybox);
    UntilShellsFly();
    Battle().Timer().PauseGame();
    Do("leave the battle \n wait 8 \n see Button_Mail");
    EXPECT_EQ(CountObjects(), objects);
    EXPECT_EQ(std::tuple(look.fogColor, look.quality.shadowDistance, look.skybox), before);
    EXPECT_EQ(Clock::Instance().timeScale, 1);
    EXPECT_EQ(Scenes::Instance().Active().Name(), "Port");
    EXPECT_EQ(Eye().Name(), "LobbyCamera");
    EXPECT_FALSE(ActivityService::IsInBattle);
}

TEST_F(BattleStageTest, ALogoutAtAnyMomentLeadsToTheLogin) {
    const std::function<void()> moments[] = {
        [] { Do("quickly start level 1101"), RunUntil([] { return ActivityService::IsInBattle; }); },
        [] {
            Do("quickly start level 1101"),
                RunUntil([] { return LobbySceneView::Current()->BattleAdditiveSceneLoadTask(); });
        },
        [] { Do("quickly start level 1101"), RunUntil([] { return BattleManager::sInstance; }); },
        UntilShellsFly,
        [] { Do("start level 1101 \n wait for wave 1"), GamePlay().PlayerSurrender(), Do("see Campaign_Result"); },
    };
    for (const auto& untilThen : moments) {
        untilThen();
        NetworkManager::Instance().StartLogout(true);
        Do("scene Login \n wait 2");
        EXPECT_EQ(Scenes::Instance().All().size(), 2u);
        EXPECT_FALSE(BattleManager::sInstance || SceneObject::Find("SceneGoRoot") || ActivityService::IsInBattle);
        EXPECT_EQ(Clock::Instance().timeScale, 1);
        Do("tap LoginStart \n scene Port \n wait 2");
        Do("tap BundleAdvertise_Main/Button_Close if there");  // an offer shown after a defeat
        Do("tap Button_Mail \n see Mail_Main \n back \n see no Mail_Main");
    }
}

TEST_F(BattleStageTest, ABrokenBattleShowsAnErrorAndReturnsToThePort) {
    Do("start level 1101 \n wait for wave 1");
    Field().LeaveBrokenBattle("a row is missing");
    ExpectBox("LOC_SYSTEM_ERROR_MSG");
    Do("tap Confirm \n see Button_Mail \n start level 1101 \n wait for wave 1");
}

TEST_F(BattleStageTest, ABattleContinuesWithoutConnectionAndEffects) {
    Do("wait 2");
    const int objects = CountObjects();
    AssetLoadKit kit;
    auto& gun = Need(kit.Load<AttackEffectConfigBase>(AttackEffectPath("MainGun")), "effect of the main guns");
    gun.MuzzleEffectPrefabPath = gun.HitShipEffectPrefabPath = "Assets/Lost.prefab";
    ExpectError("Lost");
    UntilShellsFly();
    Do("quickly cut the line \n wait for the end of the battle \n wait 3 \n leave the battle \n wait 8");
    EXPECT_EQ(CountObjects(), objects);
}

TEST_F(BattleStageTest, AnAttackCameraClipLastsUntilTheTurnEndsOrACloseupStarts) {
    Do("start level 1101 \n wait for the player's turn");
    BattlePlayableController& clips = Field().PlayableController();
    ShipObject &host = *Battle().PlayerShipGroup()->GetShipAt(0), &target = *Battle().CurrentEnemyGroup()->GetShipAt(0);
    const auto playing = [&] { return clips.PlayingClip() ? clips.PlayingClip()->Owner().Name() : ""; };
    for (const auto& [weapon, name] : {std::pair{AttackWeaponType::WeaponBomberPlane1, "AttackAirStrike"},
                                       {AttackWeaponType::WeaponMainGun, "AttackGun"}}) {
        clips.EndCurrentAttackCameraClip();
        clips.PlayNormalAttackCameraClip(weapon, host, target);
        clips.PlayRandomCriticalCameraClip(weapon, host, target, true);
        Step(3);
        EXPECT_EQ(playing(), name);
    }

    int ends = 0;
    const Callback<void()> countEnd = Guard(this, [&] { ++ends; });
    const std::string folder = GlobalDefine::BATTLE_CLOSEUP_PREFAB_PATH;
    clips.PlaySkillCloseupCameraClip(folder + "Tubes", host, nullptr, -1, countEnd);
    ASSERT_TRUE(RunUntil([&] { return playing().starts_with("Tubes"); }));
    clips.EndCurrentAttackCameraClip();
    EXPECT_EQ(ends, 0);
    Do("wait for the main camera \n wait 1");
    EXPECT_EQ(ends, 1);

    AllowError("Nowhere");
    clips.PlaySkillCloseupCameraClip(folder + "Nowhere", host, nullptr, -1, countEnd);
    Step(1);
    EXPECT_EQ(ends, 2);
}

TEST_F(BattleStageTest, ABattleRunsWithoutItsSceneFormationOrCutscene) {
    auto& level = *campaign_level_raw::GetData(1101);
    level.battle_scene = level.battle_formation = battle_npc_raw::GetData(110120)->cutscene = "Nowhere";
    AllowError("Nowhere");
    ExpectError("Formation file Nowhere does not exist!");
    Do("start level 1101 \n wait for wave 1 \n let the fleet fight by itself \n wait for the end of the battle");
}

TEST_F(BattleStageTest, TournamentScoresWaitWhilePausedAndAreNotShownInBattle) {
    LobbySceneView& port = *LobbySceneView::Current();
    port.PausePopTournamentScore();
    port.OnTourScoreChanged(3);
    port.OnTourScoreChanged(4);
    Do("wait 1 \n expect no ClaimItems");
    port.ResumeAndPopCacheTournamentScore();
    Do("quickly see ClaimItems/\"*7\" \n see no ClaimItems \n start level 1101 \n wait for wave 1");
    port.OnTourScoreChanged(5);
    Do("wait 0.5 \n expect no ClaimItems");
}

// --- The opera

TEST_F(BattleStageTest, ALevelWithoutAStarPlaysItsScriptedDialogOnce) {
    protocol::ChallengeCampaignFinishAckMsg wonTheOneBefore;  // so the player has no record of this level yet
    wonTheOneBefore.set_last_campaign_id(1103);
    auto& progress = const_cast<CampaignData&>(Service<CampaignService>().CampaignData());
    progress = {};
    progress.CampaignFinish(wonTheOneBefore);
    Do("quickly start level 1103 \n wait for wave 1 \n sink the enemies \n within 90 see Dialog_Main \n wait 4");
    Shot("opera_dialog");
    const BattleOperaController& opera = Field().OperaController();
    EXPECT_TRUE(opera.IsInAction());
    EXPECT_FALSE(Field().CameraController().AcceptUserControlCamera());
    for (int tap = 0; tap < 8 && !FindText("LOC_BATTLE_COLOR_RULE").empty(); ++tap) Do("tap 960,900 \n wait 1");
    EXPECT_FALSE(opera.IsInAction());
    EXPECT_TRUE(Field().CameraController().AcceptUserControlCamera());
    Do("expect no LOC_BATTLE_COLOR_RULE \n tap Btn_Automatic \n wait 10 \n expect no Dialog_Main");
}

TEST_F(BattleStageTest, ScriptedActionsRunOneAtATimeAndTheTutorialsFirst) {
    const auto read = [](const char* steps) {
        const auto text = fmt::format(
            "BattleOperaConfigAsset {{ OperaActionConfig = [ {{ TriggerTiming = BeforeBattleLost, StepConfigs = [ {} ] "
            "}} ] }}",
            steps);
        return std::static_pointer_cast<BattleOperaConfigAsset>(LoadTextAsset(text, "opera.asset"));
    };
    const auto tutorial = read(R"({ StepActionType = ChangeShipAttr, AttributeId = 1, AttrChangeValue = 5000 }
        { StepActionType = ForceClick, ClickActionType = EnemyShip, PositionIndex = 9 }
        { StepActionType = SyncFinishTutorial } { StepActionType = WaitTime, KeepWaitTime = 3 }
        { StepActionType = ChangeWeather, WeatherType = 3 }
        { StepActionType = ForceClick, ClickActionType = EnemyShip })");
    const auto level = read("{ StepActionType = DisablePlayerInput } { StepActionType = WaitTime, KeepWaitTime = 99 }");
    Do("start level 1101 \n wait for the player's turn");
    BattleOperaController& opera = Field().OperaController();
    opera.InitializeBattleOpera(*level);
    opera.InitializeBattleTutorial(*tutorial);
    const auto next = [&] { return opera.FindBattleOperaActionConfig(BattleOperaActionTriggerType::BeforeBattleLost); };
    const ShipObject& ship = *Battle().PlayerShipGroup()->GetShipAt(0);
    const float before = ship.GetShipAttribute(Attr(1));
    int ends = 0;
    const Callback<void()> countEnd = Guard(this, [&] { ++ends; });

    ASSERT_EQ(next(), &tutorial->OperaActionConfig[0]);
    opera.ExecuteOperaAction(*next(), countEnd);
    EXPECT_GE(ship.GetShipAttribute(Attr(1)), before + 5000);
    opera.ExecuteOperaAction(Need(next(), "action of the level"), countEnd);
    EXPECT_EQ(ends, 1);
    Step(1.9);  // the battle runs at 1.5 times the normal speed
    EXPECT_EQ(Battle().WeatherController().CurrentWeatherType(), BattleWeatherNormal);
    Step(0.3);
    EXPECT_EQ(Battle().WeatherController().CurrentWeatherType(), BattleWeatherRainstorm);
    Do("see Guide_Finger_Main");
    Shot("opera_finger_ship");
    const auto* hud = UIWindowManager::Instance().GetWindow<UIBattleWindow>();
    const ui::Object& plate = *hud->GetUIShipClickArea(Battle().CurrentEnemyGroup()->GetShipAt(0));
    const Vector2 name = plate.LocalToStage(Vector2(plate.Width() / 2, 10));
    Do(fmt::format("quickly tap {:.0f},{:.0f} \n see no Guide_Finger_Main", name.x, name.y));
    EXPECT_EQ(ends, 2);

    opera.ExecuteOperaAction(Need(next(), "action of the level"), countEnd);
    Do("leave the battle \n wait 8 \n tap Button_Mail \n see Mail_Main");  // the advice after a defeat is shown first
    EXPECT_EQ(ends, 2);
}

// --- Assets named in table rows

template <class T>
void ExpectPrefabWith(const std::string& folder, const std::string& name) {
    if (name.empty()) return;
    AssetLoadKit kit;
    const Prefab* prefab = kit.Load<Prefab>(folder + name + ".prefab");
    EXPECT_TRUE(prefab && prefab->root->GetComponent<T>()) << folder << name;
}

template <class Row>
void CollectStages(std::set<std::string>& scenes, std::set<std::string>& formations, std::set<std::string>& points) {
    for (const Row* row : Row::GetDataList()) {
        scenes.insert(row->battle_scene);
        if constexpr (requires { row->round3_battle_scene; }) scenes.insert(row->round3_battle_scene);
        if constexpr (requires { row->round_points; }) points.insert(row->round_points);
        if constexpr (requires { row->battle_formation; }) formations.insert(row->battle_formation);
        if constexpr (requires { row->player_formation; }) formations.insert(row->player_formation);
        if constexpr (requires { row->enemy_formation.empty(); }) formations.insert(row->enemy_formation);
    }
}

using BattleStageTablesTest = GameTest;

TEST_F(BattleStageTablesTest, EverySceneFormationAndClipNamedInTablesExists) {
    std::set<std::string> scenes, formations, points;
    [&]<class... Rows>(Rows*...) { (CollectStages<Rows>(scenes, formations, points), ...); }(
        campaign_level_raw::GetData(0), doomtower_level_raw::GetData(0), fleet_boss_raw::GetData(0),
        fleet_pvp_building_info_raw::GetData(0), maze_info_raw::GetData(0), nation_war_level_raw::GetData(0),
        novice_expedition_raw::GetData(0), raid_rank_info_raw::GetData(0), special_action_level_raw::GetData(0));
    for (const auto* row : enemy_formation_raw::GetDataList())
        formations.insert(row->formation_prefab.begin(), row->formation_prefab.end());
    scenes.erase("");

    AssetLoadKit kit;
    for (const std::string& name : scenes)
        EXPECT_TRUE(kit.Load<SceneFile>(fmt::format("{0}{1}/{1}.scene", GlobalDefine::BATTLE_SCENE_PATH, name)))
            << name;
    for (const auto& name : formations)
        ExpectPrefabWith<ShipGroupPositions>(GlobalDefine::SHIP_GROUP_POSITIONS_PATH_PREFIX, name);
    for (const auto& name : points) ExpectPrefabWith<RoundPoints>(GlobalDefine::ROUND_POINTS_PATH, name);
    for (const auto* skill : skill_info_raw::GetDataList())
        ExpectPrefabWith<BattleCameraClipController>(GlobalDefine::BATTLE_CLOSEUP_PREFAB_PATH, skill->skill_closeup);
    for (const auto* npc : battle_npc_raw::GetDataList())
        ExpectPrefabWith<BattleCameraClipController>(GlobalDefine::CUTSCENE_PREFAB_PATH, npc->cutscene);
}

}  // namespace
