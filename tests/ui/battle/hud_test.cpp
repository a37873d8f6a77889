// The battle's windows, over a battle without a scene that the test controls.
#include "battle/level_battles.h"
#include "battle/rules/damage_info.h"
#include "engine/ui/stage.h"
#include "framework/assets/asset_load_kit.h"
#include "game_fixture.h"
#include "services/battle/battle_info_manager.h"
#include "services/lobby/system_unlock_service.h"
#include "ui/battle/UI_AtkColorHint.h"
#include "ui/battle/UI_Battle_Cutscene_UI.h"
#include "ui/battle/UI_ShipBar.h"
#include "ui/battle/UI_ShipBuff.h"
#include "ui/battle/UI_Weapon_Hit_Tips.h"
#include "ui/battle/battle_scene_loading.h"
#include "ui/battle/battle_window.h"
#include "ui/battle/loading_tips_window.h"
#include "ui/battle/skill_icon.h"

namespace {

using Words = std::vector<std::string>;

struct StageWithCameraLock : BattleStage {
    Asset* LoadData(const std::string& path) override { return kit.Load<Asset>(path); }
    bool AcceptUserControlCamera() const override { return isFree; }
    void SetAcceptUserControlCamera(bool accept) override { isFree = accept; }

    AssetLoadKit kit;
    bool isFree = true;
};

struct BattleHud : GameTest {
    static constexpr int kThunderhead = 10302, kAttackUp = 1, kBulwark = 12;

    ~BattleHud() override {
        UIWindowManager::Instance().UnloadPackageWindows("Battle");
        BattleManager::Release();
    }

    // Runs until the player has to choose a skill.
    void Fight(int level = 3101, std::vector<int> kinds = {103}) {
        EnterGame("admiral");
        const auto info = std::make_shared<CampaignPveBattleInfo>(*campaign_level_raw::GetData(level));
        beforeTheBattle(*info);
        for (const int kind : kinds)
            info->PlayerShips.push_back(level_battles::MakeShip(kind, {.level = 60, .rank = 6}));
        BattleInfoManager::Instance().LatestBattleInfo = info;
        BattleManager::Initialize(info, stage);
        window = Show<UIBattleWindow>();
        hud = window->GetComponent<battle::UI_Battle_Cutscene_UI>()->m_Battle_MainUI;
        ui::Stage::Instance().onUpdate.Add(this, [this] {
            if (BattleManager::sInstance) Battle().Update();
            if (window) window->Update();
        });
        Battle().PostInitialize();
        ASSERT_TRUE(RunUntil([&] { return window->SkillPanel().IsVisible(); }));
        Pass(8);  // until the messages of the first turns have disappeared
    }

    static void Pass(double gameSeconds) { Step(gameSeconds / Clock::Instance().timeScale); }
    static ShipObject& Own() { return *Battle().PlayerShipGroup()->ShipObjectsOnBattleField()[0]; }
    static ShipObject& Foe(int index = 0) { return *Own().RivalSide()[index]; }
    battle::UI_ShipBar& BarOf(const ShipObject& ship) const {
        return dynamic_cast<battle::UI_ShipBar&>(*window->GetUIShipClickArea(&ship));
    }
    battle::UI_AtkColorHint& PinOf(const ShipObject& ship) const {
        return dynamic_cast<battle::UI_AtkColorHint&>(*BarOf(ship).Parent()->GetChild("AtkColorHint"));
    }
    Words TextsOver(const ShipObject& ship) const {
        Words texts;
        for (ui::Object* child : BarOf(ship).Parent()->Children())
            if (child->Name() == "BattleDamage" && child->Visible())
                texts.push_back(static_cast<ui::Component*>(child)->GetChild("damage")->GetText());
        return texts;
    }
    static void Report(ShipObject& target, float damage, DamageInfo hit = {.IsHit = true}) {
        hit.Target = &target;
        hit.SetDamage(damage);
        Hub().OnShipHpChanged(&Own(), hit, true);
    }
    static void SetHull(ShipObject& ship, float most, float now) {
        ship.Data().SetShipBasicAttribute(
            Attr::HP, most * ship.Data().GetShipBasicAttribute(Attr::HP) / ship.GetShipAttribute(Attr::HP));
        ship.SetCurrentHp(now);
    }

    std::shared_ptr<StageWithCameraLock> stage = std::make_shared<StageWithCameraLock>();
    std::function<void(BattleInfoBase&)> beforeTheBattle = [](BattleInfoBase&) {};
    Ref<UIBattleWindow> window;
    battle::UI_Battle_MainUI* hud = nullptr;
};

TEST_F(BattleHud, AShipBarShowsHullShieldAndRecentDamage) {
    Fight();
    const battle::UI_ShipBar& bar = BarOf(Foe());
    for (const auto& [hull, marks] : {std::pair(1000.f, 4), {2450.f, 6}, {10'000.f, 15}}) {
        SetHull(Foe(), hull, hull);
        EXPECT_EQ(bar.m_LineList->ChildCount(), marks);
    }
    EXPECT_EQ(bar.m_LineList->GetChildAt(5)->Url(), UIStateBarBase::SplitterThick);
    EXPECT_EQ(bar.m_LineList->GetChildAt(6)->Url(), UIStateBarBase::SplitterThin);

    SetHull(Foe(), 1000, 1000);
    const ui::ProgressBar &hull = *bar.m_HPbarEnemy, &drain = *bar.m_HPbar_HP_Pre_increase_Enemy;
    Foe().SetCurrentHp(500);
    EXPECT_NEAR(hull.Value(), 50, 0.1);
    EXPECT_NEAR(drain.Value(), 100, 0.1);
    Step(0.5);
    EXPECT_GT(drain.Value(), 52);
    Step(0.6);
    EXPECT_NEAR(drain.Value(), 50, 0.1);
    Foe().SetCurrentHp(1000);
    EXPECT_NEAR(drain.Value(), 100, 0.1);

    Foe().BuffManager().AddBuff(&Foe(), &Foe(), kBulwark, 3, 250);
    Foe().OnShipShieldModified();
    EXPECT_NEAR(hull.Value(), 80, 0.1);
    EXPECT_NEAR(bar.m_HPbarArmor->Value(), 100, 0.1);

    Foe().DecreaseMaxHp(395);
    EXPECT_EQ(hull.Width(), 84);  // of 140
    EXPECT_EQ(bar.m_HpLimit->Place().x, hull.Place().End().x);
    EXPECT_EQ(bar.m_HpLimit->Width(), 56);
}

TEST_F(BattleHud, ARecycledShipBarShowsNothingOfTheLastShip) {
    Fight();
    ShipObject &last = Foe(0), &next = Foe(1);
    const battle::UI_ShipBar& bar = BarOf(last);
    last.BuffManager().ClearAllBuff();
    next.BuffManager().ClearAllBuff();
    last.BuffManager().AddBuff(&last, &last, kAttackUp, 3);
    GamePlay().UpdateToNextTurn();
    last.BuffManager().UpdateBuffDuration();
    ASSERT_EQ(bar.m_List_buff->ChildCount(), 1);
    EXPECT_EQ(dynamic_cast<battle::UI_ShipBuff&>(*bar.m_List_buff->GetChildAt(0)).m_title->GetText(), "2");

    last.SetCurrentHp(1);
    next.SetCurrentHp(next.GetRealMaxHp());
    Hub().OnShipUnloaded(&last);
    Hub().OnShipUnloaded(&next);
    Hub().OnShipLoaded(&next);
    ASSERT_EQ(&BarOf(next), &bar);
    last.SetCurrentHp(2);
    Step(1.2);
    EXPECT_EQ(bar.m_HPbarEnemy->Value(), 100);
    EXPECT_EQ(bar.m_HPbar_HP_Pre_increase_Enemy->Value(), 100);
    EXPECT_EQ(bar.m_List_buff->ChildCount(), 0);
}

TEST_F(BattleHud, DamageTextsOfAShipAppearHalfASecondApart) {
    Fight();
    const auto burst = [&] {
        Report(Foe(0), 1200, {.SkillState = BattleSkillStateOnTarget::Weak, .IsHit = true});
        Report(Foe(0), 0, {});
        Report(Foe(1), 0, {.IsHeal = true});  // the ship was undamaged
        Report(Foe(1), 30, {.IsHeal = true});
    };
    burst();
    EXPECT_EQ(TextsOver(Foe(0)), Words{"1,200"});
    EXPECT_EQ(TextsOver(Foe(1)), Words{"+30"});
    Pass(0.6);
    EXPECT_EQ(TextsOver(Foe(0)), (Words{"1,200", "Weak hit"}));
    Pass(1.6);
    EXPECT_EQ(TextsOver(Foe(0)), (Words{"Miss", "Weak hit"}));  // a number reserves its text before it is shown
    Pass(1);
    EXPECT_EQ(TextsOver(Foe(0)), Words{});

    const int objects = hud->m_Shipbar->ChildCount();
    burst();
    Pass(3.2);
    EXPECT_EQ(hud->m_Shipbar->ChildCount(), objects);

    Hub().OnShipAddBattleBuffFailed(&Foe(0), true, false);
    Hub().OnShipAddBattleBuffFailed(&Foe(0), true, true);
    Foe(0).BuffManager().AddBuff(&Foe(0), &Foe(0), kAttackUp, 3);
    Foe(0).BuffManager().ClearAllBuff();
    Foe(0).BuffManager().ReleaseBuffInGC();
    Pass(1.2);
    EXPECT_EQ(TextsOver(Foe(0)), (Words{"Resisted", "Hindrance blocked"}));
}

TEST_F(BattleHud, TheDamageTotalCountsHitsByWeaponAndRestartsWithEachAction) {
    Fight();
    const battle::UI_TotalDamage& total = *hud->m_PlayerTotalDamage;
    for (int i = 0; i < 3; ++i) Report(Foe(), 500, {.AttackType = AttackType::AtGun, .IsHit = true});
    Report(Foe(), 1500, {.AttackType = AttackType::AtTorpedo, .IsHit = true, .IsTargetKilled = true});
    Report(Foe(), 999, {.IsHit = true, .IsFromBuff = true});
    Pass(0.6);
    EXPECT_EQ(total.m_damage->GetText(), "3,000");
    Words ribbons;
    for (ui::Object* child : total.m_weapon_tips_list->Children()) {
        const auto& ribbon = dynamic_cast<battle::UI_Weapon_Hit_Tips&>(*child);
        ribbons.push_back(ribbon.m_ribbon->GetUrl().substr(std::strlen(RibbonInfo::RIBBON_ROOT_PATH)) + " " +
                          ribbon.m_hit_count->GetText());
    }
    EXPECT_EQ(ribbons, (Words{"01 3", "02 1", "10 1"}));

    Hub().OnBattleTurnEnd();
    Report(Foe(), 70);
    Pass(1.2);
    EXPECT_EQ(total.m_damage->GetText(), "70");
    Hub().OnBattleTurnEnd();
    Pass(0.6);
    EXPECT_FALSE(total.Visible());
}

TEST_F(BattleHud, TheDamageTotalIsHiddenWhileAShipBarIsInItsPlace) {
    Fight();
    battle::UI_TotalDamage& total = *hud->m_PlayerTotalDamage;
    const Vector2 corner = total.Position();
    const ui::Component& bar = BarOf(Foe());
    total.SetPosition(bar.TransformRect(bar.Bounds(), *hud).Center());
    Step();
    EXPECT_EQ(total.m_All->Alpha(), 0);
    total.SetPosition(corner);
    Step(0.5);
    EXPECT_EQ(total.m_All->Alpha(), 1);
}

TEST_F(BattleHud, OnlyReadySkillsCanBeChosenAndUsedOnMarkedShips) {
    Fight();
    UIBattleSkillPanel& panel = window->SkillPanel();
    const auto chosen = [] { return Own().SkillManager().CurrentSelectedSkill(); };
    battle::UI_ShipSkill_lcon &first = *panel.GetSkillButtonAt(-3), &second = *panel.GetSkillButtonAt(1);
    BattleSkillData& heavy = *panel.GetSkillAt(1);
    ASSERT_EQ(heavy.Id(), kThunderhead);
    EXPECT_EQ(panel.GetSkillAt(99), nullptr);
    EXPECT_EQ(first.m_selected->SelectedIndex(), 1);

    heavy.CurrentCD = 3;
    panel.UpdateSkillCds();
    EXPECT_EQ(second.m_Shipskillcd->m_n0->Amount(), 0.75f);
    Tap(second);
    Tap(*panel.GetSkillButtonAt(99));  // a passive one
    EXPECT_EQ(chosen(), panel.GetSkillAt(0));

    Do("hold list_shipskill/-1 \n see ShipSkillTips/\"Falling Glass\" \n tap 400,500 \n see no ShipSkillTips");

    heavy.CurrentCD = 0;
    Tap(second);
    EXPECT_EQ(chosen(), &heavy);
    window->OnSelectedCombatItem(true);
    EXPECT_EQ(second.m_selected->SelectedIndex(), 0);
    window->OnSelectedCombatItem(false);
    EXPECT_EQ(first.m_selected->SelectedIndex(), 0);
    EXPECT_EQ(second.m_selected->SelectedIndex(), 1);

    EXPECT_FALSE(PinOf(Own()).Visible());
    ASSERT_TRUE(PinOf(Foe(1)).Visible());
    EXPECT_EQ(PinOf(Foe(1)).m_ShipIndex->GetText(), "2");
    PinOf(Foe(1)).m_TouchArea->FireClick();
    EXPECT_TRUE(RunUntil([&] { return heavy.WasUsed(); }));
    EXPECT_FALSE(panel.IsVisible());
    EXPECT_FALSE(PinOf(Foe(1)).Visible());
}

TEST_F(BattleHud, ThePauseStopsTheClockAndKeepsTheSpeed) {
    Fight();
    Do("tap Btn_Speed \n expect Btn_Speed reads \"x2\" \n tap Btn_PauseGame \n see LOC_BATTLE_STAR_3");
    const std::string clock = hud->m_Timer_Round->m_roundtime->GetText();
    EXPECT_EQ(Clock::Instance().timeScale, 0);
    Step(2);
    EXPECT_EQ(hud->m_Timer_Round->m_roundtime->GetText(), clock);
    Do("tap btn_continue \n wait 2");
    EXPECT_FLOAT_EQ(Clock::Instance().timeScale, 2.7f);
    EXPECT_NE(hud->m_Timer_Round->m_roundtime->GetText(), clock);
}

TEST_F(BattleHud, TheBackKeyPausesOnlyWhileThePauseButtonIsThere) {
    const auto pauses = [] {
        UIWindowManager::Instance().OnClickDeviceBackButton();
        Step();
        return Clock::Instance().timeScale == 0;
    };
    Fight();
    EXPECT_TRUE(pauses());
    Do("tap btn_endgame \n see LOC_BATTLE_QUIT_DESC");
    EXPECT_TRUE(pauses());  // only the question was closed
    Do("see no LOC_BATTLE_QUIT_DESC");
    EXPECT_FALSE(pauses());

    Hub().OnCutsceneStart();
    EXPECT_FALSE(pauses());
    Hub().OnCutsceneEnd();
    Hub().OnBattleWillEnd();
    EXPECT_FALSE(pauses());
    EXPECT_TRUE(window->Visible());
}

TEST_F(BattleHud, LockedSpeedAndAutoBattleButtonsOnlySayWhenTheyUnlock) {
    beforeTheBattle = [](BattleInfoBase&) { Service<SystemUnlockService>().ClearOnLogout(); };
    Fight();
    Do("quickly tap Btn_Speed \n quickly see LOC_SPECIAL_ACTION_UNLOCK_TIPS");
    Shot("battle_locked");
    Do("tap Btn_Automatic \n expect Btn_Speed reads \"x1\"");
    EXPECT_FALSE(GamePlay().AutoPlayEnabled());
}

TEST_F(BattleHud, ASummonedShipHasItsOwnShortBar) {
    Fight();
    const auto* summoned = battle_npc_raw::GetFirstDataIf([](const auto& npc) { return npc.IsSummonShip(); });
    ASSERT_TRUE(summoned);
    const battle::UI_ShipBar& full = BarOf(Foe(0));
    Hub().OnShipUnloaded(&Foe(0));
    Foe(0).Data().SetPveEnemyShipInfo({summoned});
    Hub().OnShipLoaded(&Foe(0));
    Step();
    EXPECT_FALSE(window->GetUIShipClickArea(&Foe(0)));
    const ui::Component& anchor = window->FloatsOver(&Foe(0))->RootAnchor();
    EXPECT_EQ(anchor.GetChild("ShipBarShort")->Position().y, 30);
    EXPECT_EQ(anchor.GetChild("AtkColorHint")->Position().y, -70);

    Hub().OnShipUnloaded(&Foe(0));
    Hub().OnShipUnloaded(&Foe(1));
    Hub().OnShipLoaded(&Foe(1));
    EXPECT_EQ(&BarOf(Foe(1)), &full);
}

TEST_F(BattleHud, TheFleetListShowsBuffsAndSunkShips) {
    Fight();
    Do("tap Btn_I \n see Battle_Info_Main \n expect no LOC_BATTLE_SUNK");
    EXPECT_FALSE(stage->isFree);
    Own().BuffManager().AddBuff(&Own(), &Own(), kAttackUp, 3);
    Foe(1).InstantKill();
    Do("see BuffInfo_Item/\"+*%\" \n see LOC_BATTLE_SUNK");
    Shot("battle_fleets");
    Own().BuffManager().ClearAllBuff();
    Do("expect no BuffInfo_Item/\"+*%\"");
    Do("tap Battle_Info_Main/Button_Close \n see no Battle_Info_Main");
    EXPECT_TRUE(stage->isFree);
}

TEST_F(BattleHud, TheBossBarIsNeverEmptyWhileTheBossLives) {
    Fight();
    const auto isBoss = [](const battle_npc_raw& npc) {
        return CampaignEnemyShipInfo{&npc}.ClassType() == EnemyClass::Boss;
    };
    Hub().OnShipUnloaded(&Foe());
    Foe().Data().SetPveEnemyShipInfo({battle_npc_raw::GetFirstDataIf(isBoss)});
    Hub().OnShipLoaded(&Foe());
    EXPECT_FALSE(BarOf(Foe()).Visible());
    Do("see Boss_Bar \n hold List_Skill/1 \n see ShipSkillTips_Battle");

    const ui::ProgressBar& hull = *hud->m_BossBar->m_Boss_Hp->m_Img_BossBar_Hp;
    Foe().SetCurrentHp(Foe().GetRealMaxHp() / 1000);
    EXPECT_EQ(hull.Value(), 1);  // the boss is still alive
    Foe().Data().IsFleetBoss = true;
    Foe().SetCurrentHp(Foe().GetRealMaxHp() / 50);
    EXPECT_EQ(hull.Value(), 5);

    Hub().OnBattleCloseupStart();
    EXPECT_FALSE(hud->m_BossBar->Visible());
    Hub().OnBattleCloseupEnd();
    EXPECT_TRUE(hud->m_BossBar->Visible());
    Hub().OnShipUnloaded(&Foe());
    Hub().OnBattleCloseupEnd();
    Do("expect no Boss_Bar \n expect no ShipSkillTips_Battle");
}

TEST_F(BattleHud, TheBattleIntroOnlyShowsActiveAuras) {
    Fight(3101, {103, 105});  // each has an aura as the flagship
    auto& root = *window->GetComponent<battle::UI_Battle_Cutscene_UI>();
    BattleEntryCutsceneUI entry(root);
    for (int time = 0; time < 2; ++time) entry.InitAuraAnimList(Own().OwnSide(), true);
    ASSERT_EQ(root.m_AuraList_Myteam->ChildCount(), 1);
    const auto& card = dynamic_cast<ui::Component&>(*root.m_AuraList_Myteam->GetChildAt(0));
    EXPECT_EQ(card.GetChild("ShipName")->GetText(), Own().Data().LocShipName());
}

TEST_F(BattleHud, TheLoadingScreenShowsADownloadAndContinuesAt80Percent) {
    EnterGame("admiral");
    UILoadingTipsWindow* tips = nullptr;
    UILoadingTipsWindow::PreLoadOnShow(Unguarded([&](UILoadingTipsWindow* shown) { tips = shown; }));
    ASSERT_TRUE(RunUntil([&] { return tips; }));
    AssetsLoadingService& downloads = Service<AssetsLoadingService>();
    tips->ChangeToAssetsLoadingState({0, 2048, 0, 4});
    downloads.OnOnDemandDownloadUpdated.Raise({1024, 2048, 3, 4});
    Do("see \"50%\" \n see \"3/4\"");
    Shot("battle_loading_download");
    downloads.OnOnDemandDownloadCompleted.Raise();
    downloads.OnOnDemandDownloadUpdated.Raise({0, 2048, 0, 4});
    Do("see \"80%\" \n expect no FileNum");
}

TEST_F(BattleHud, TheBattleLoadingScreenVariesBetweenThreePictures) {
    Random::Instance().Seed(1);
    std::set<std::string> pictures;
    for (int time = 0; time < 12; ++time) {
        UIBattleSceneLoading& screen = *Show<UIBattleSceneLoading>();
        pictures.insert(screen.GetComponent()->GetChild("ImageLoader")->GetIcon());
        screen.OnUpdateProgress(0.5f);
        Do("see \"50%\"");
        screen.Hide();
    }
    EXPECT_EQ(pictures.size(), 3u);
}

}  // namespace
