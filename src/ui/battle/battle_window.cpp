/*
 * Runs the main screen of a battle. Init builds the parts, such as the skill panel, the bars over
 * ships and the damage counters, and then subscribes to the battle's events, whose handlers pass
 * the news on to these parts. Clicks go the other way: they change the battle, and its own event
 * then updates the button. Before each draw, the bars are placed first and the texts after them.
 * The parts use the HUD, so it is set first in Init and dropped last in OnDestroy, and a null HUD
 * marks a window that is not in use.
 */
#include "ui/battle/battle_window.h"

#include "battle/battle.h"
#include "battle/records/battle_info.h"
#include "battle/rules/damage_info.h"
#include "config/l_ship_skills_raw.h"
#include "config/loc.h"
#include "engine/frame.h"
#include "engine/ui/stage.h"
#include "engine/ui/touches.h"
#include "framework/text/number_text.h"
#include "services/battle/multi_battle_service.h"
#include "services/service_manager.h"
#include "ui/battle/UI_BattleBanner_Transition.h"
#include "ui/battle/UI_Battle_Cutscene_UI.h"
#include "ui/battle/battle_info_window.h"
#include "ui/battle/battle_pause.h"
#include "ui/battle/over_the_sea.h"
#include "ui/battle/time_and_weather_toast_window.h"
#include "ui/chat/chat_box_view.h"
#include "ui/chat/chat_main_window.h"
#include "ui/common/toast.h"
#include "ui/framework/ui_view_manager.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/tutorial/tutorial_manager.h"

namespace {

void HideAll(std::initializer_list<ui::Object*> objects) {
    for (ui::Object* object : objects) object->SetVisible(false);
}

// Returns null pointers until the level has loaded.
std::pair<const time_info_raw*, const weather_info_raw*> TimeAndWeather() {
    const BattleWeatherController& sky = Battle().WeatherController();
    return {sky.CurrentDayTimeEffect() ? sky.CurrentDayTimeEffect()->DayTimeInfo : nullptr,
            sky.CurrentWeatherEffect() ? sky.CurrentWeatherEffect()->WeatherInfo : nullptr};
}

}  // namespace

// The window outlives being hidden, so its parts and listeners are released in OnDestroy and not
// in OnHide.
UIBattleWindow::UIBattleWindow() { mShouldDestroyOnHide = false; }

void UIBattleWindow::Init() {
    UIWindow::Init();
    Need(BattleManager::sInstance, "battle");
    mHud = mMain->m_Battle_MainUI;
    // Created before the skill panel, which borrows it below. A boss bar borrows it later too, so
    // there is one view for both.
    mSkillTipView = std::make_unique<UIBattleSkillTipView>(*mHud->m_SkillTipsPoint, *mHud->m_BossSkillTipsPoint);
    mSkillPanel = std::make_unique<UIBattleSkillPanel>(*mHud->m_ShipSkills_Panel);
    mSkillPanel->InitSkillTipView(*mSkillTipView);
    mShipOnHeadUICollectorPool = std::make_unique<UIShipOnHeadUICollectorPool>(*mHud->m_Shipbar);
    mBattleEntryCutscene.emplace(*mMain);
    mTotalDamage.emplace(*mHud->m_PlayerTotalDamage, *mHud->m_EnemyTotalDamage);
    mTextPlaces.emplace(*mHud);
    // Hidden until there is something to show: OnBattleRoundIndexChanged shows the round,
    // OnShipObjectLoaded sets up the boss bar, and OnWeatherChanged shows the weather button.
    HideAll({mHud->m_Round, mHud->m_BossBar, mHud->m_Btn_Weather});
    // Idle texts are stored under the same component as the ship bars.
    UIBattleInfoTextPool::sInitialize(*mHud->m_Shipbar);
    // The handlers use the parts without a check, so the parts above must exist by now.
    RegisterBattleEvents();
    InitializeForMode();
    mSpeedUnlockButton.emplace(protocol::SysBattleSpeed, mHud->m_Btn_Speed);
    mAutomaticUnlockButton.emplace(protocol::SysBattleAuto, mHud->m_Btn_Automatic);
    UIViewManager::Instance().CreateView<UIChatBoxView>(mHud->m_ChatMsgBox).SetParent(*this, true);
    mHud->m_ChatBtn->onClick.Add(this, [] { UIWindowManager::Instance().ShowWindow<UIChatMainWindow>(); });
    // Comes last, so that it can hide buttons that the steps above have set up.
    InitializeForTutorial();
}

void UIBattleWindow::InitializeForMode() {
    using Page = battle::UI_Battle_MainUI::Page_c1;
    const protocol::BattleModeType mode = Battle().Info().ModeType;
    mHud->m_c1->SetSelectedPage(mode == protocol::BattleModePvpRaid     ? Page::raid
                                : mode == protocol::BattleModeFleetBoss ? Page::fleet_boss
                                                                        : Page::plain);
    // Stands until the boss takes a turn; see OnBattleTurnShipChosen.
    mHud->m_FleetBoss_TotalDamage->m_RoundNum->SetText("0");
    mHud->m_FleetBoss_TotalDamage->m_c1->SetSelectedIndex(0);
}

// Has two levels. A tutorial that plays during a normal battle loses pause, chat and the info
// button. A tutorial battle also loses the automatic and speed buttons, the round and the timer.
void UIBattleWindow::InitializeForTutorial() {
    const bool isTutorialBattle = Battle().Info().IsTutorialMode();
    if (!isTutorialBattle && !TutorialManager::Instance().IsPlayingTutorial()) return;
    // OnShow applies this to the pause button. The device's back button depends on that button
    // being active, so it is disabled as well.
    mCanShowPauseButton = false;
    HideAll({mHud->m_ChatBtn, mHud->m_ChatMsgBox, mHud->m_Btn_I});
    if (isTutorialBattle) HideAll({mHud->m_Btn_Automatic, mHud->m_Btn_Speed, mHud->m_Round, mHud->m_Timer_Round});
}

void UIBattleWindow::OnShow() {
    UIWindow::OnShow();
    mHud->m_Btn_PauseGame->SetVisible(mCanShowPauseButton);
    mHud->m_MultiBattleInfo->SetVisible(Service<MultiBattleService>().IsPlayingMultiBattle());
    if (!Service<MultiBattleService>().IsPlayingMultiBattle()) return;
    mHud->m_MultiBattleInfo->m_Tips->SetText(
        Loc("LOC_MULTI_BATTLE_IN_BATTLE_TIPS", Service<MultiBattleService>().GetCompleteStateStr()));
    // A series of battles plays by itself. The check is needed because a toggle would switch
    // automatic play off if it were already on.
    if (!GamePlay().AutoPlayEnabled()) GamePlay().ToggleAutoPlay();
}

void UIBattleWindow::OnDestroy() {
    // Without a HUD, Init has not run or the window is already cleaned up.
    if (!mHud) return;
    // Comes first, so that no event reaches a part that is being taken down.
    UnregisterBattleEvents();
    std::exchange(mShipOnHeadUICollectorPool, nullptr)->Dispose();
    if (mBossBar) std::exchange(mBossBar, nullptr)->Dispose();
    // The panel still holds the tip view, so it is disposed of before the view is destroyed below.
    mSkillPanel->Dispose();
    mTotalDamage->Dispose();
    mSkillTipView = nullptr;
    mPveBattleBanner = nullptr;
    UIBattleInfoTextPool::sDispose();
    mSpeedUnlockButton.reset();
    mAutomaticUnlockButton.reset();
    mHud = nullptr;
}

void UIBattleWindow::RegisterBattleEvents() {
    // Binds a handler to the life of mListening instead of the window's own, so that
    // UnregisterBattleEvents can end all these subscriptions in one step.
    const auto on = [this](auto& event, auto handler) {
        event.Append(&*mListening, [this, handler](auto&&... args) { CallOn(this, handler, args...); });
    };
    using Self = UIBattleWindow;
    BattleEventController& hub = Hub();

    on(GamePlay().OnShowSkillPanelListener, &Self::OnShowSkillPanel);
    on(GamePlay().OnLoadBattleConfigListener, &Self::OnLoadBattleConfig);
    // Despite its name, this handler reports a change of state. The click itself goes to
    // OnClickAutoPlay, and the speed button has the same pair.
    on(GamePlay().OnToggleAutoPlayListener, &Self::OnAutoPlayClicked);
    on(Battle().Timer().OnBattleSpeedChangedListener, &Self::OnSpeedUpBtnClicked);

    on(hub.OnBattleBeginListener, &Self::OnBattleBegin);
    on(hub.OnBattleStartListener, &Self::OnBattleStart);
    on(hub.OnBattleWillEndListener, &Self::OnBattleWillEnd);
    on(hub.OnBattleEndListener, &Self::OnBattleEnd);
    on(hub.OnBattleRoundBeginListener, &Self::OnRoundBegin);
    on(hub.OnBattleRoundIndexChangedListener, &Self::OnBattleRoundIndexChanged);
    on(hub.OnWeatherChangedListener, &Self::OnWeatherChanged);
    on(hub.OnFleetBossTotalDamageChangedListener, &Self::OnFleetBossTotalDamageChanged);

    on(hub.OnEntryCutsceneStartListener, &Self::OnEntryCutsceneStart);
    on(hub.OnEntryCutsceneEndListener, &Self::OnEntryCutsceneEnd);
    on(hub.OnCutsceneStartListener, &Self::OnCutsceneStart);
    on(hub.OnCutsceneEndListener, &Self::OnCutsceneEnd);
    on(hub.OnBattleCloseupStartListener, &Self::OnBattleCloseupStart);
    on(hub.OnBattleCloseupEndListener, &Self::OnBattleCloseupEnd);

    on(hub.OnBattleTurnShipChosenListener, &Self::OnBattleTurnShipChosen);
    on(hub.OnBattleTurnEndListener, &Self::OnBattleTurnEnd);
    on(hub.OnCurrentActingShipChangedListener, &Self::OnCurrentActingShipChanged);
    on(hub.OnUpdateSkillPossibleTargetsHintListener, &Self::OnUpdateSkillPossibleTargetsHint);
    on(hub.OnUpdateCombatItemPossibleTargetsHintListener, &Self::OnUpdateCombatItemPossibleTargetsHint);
    on(hub.OnUseSkillListener, &Self::OnShipUseSkill);

    on(hub.OnShipLoadedListener, &Self::OnShipObjectLoaded);
    on(hub.OnShipUnloadedListener, &Self::OnShipObjectUnloaded);
    on(hub.OnShipDeadListener, &Self::OnShipObjectDead);
    on(hub.OnShipReviveListener, &Self::OnShipRevive);
    on(hub.OnShipHpChangedListener, &Self::OnShipShipHpChanged);
    on(hub.OnShipSkillEffectHintListener, &Self::OnShipSkillEffectHint);
    on(hub.OnShipAddBuffListener, &Self::OnShipShipAddedBuff);
    on(hub.OnShipAddBuffFailedListener, &Self::OnShipShipAddedBuffFailed);

    // Place the bars after the cameras, which move after Update. Otherwise, they would be one frame late.
    on(Frame::Instance().OnBeforeDraw, &Self::UpdateShipHeadPosition);
    // Added after the bars, because it moves the texts out of the way of the places that the bars
    // have taken.
    on(Frame::Instance().OnBeforeDraw, &Self::PlaceTexts);

    on(mHud->m_Btn_PauseGame->onClick, &Self::OnPressPauseBtn);
    on(mHud->m_Btn_Speed->onClick, &Self::OnClickSpeedUpBtn);
    on(mHud->m_Btn_Automatic->onClick, &Self::OnClickAutoPlay);
    on(mHud->m_Btn_I->onClick, &Self::OnBattleInfoClick);
    on(mHud->m_Btn_Weather->onClick, &Self::OnClickWeather);
    // Stays on while the window listens; UnregisterBattleEvents switches it off.
    ui::Touches::Instance().SetSeveral(true);
}

void UIBattleWindow::UnregisterBattleEvents() {
    // Destroys the old object, which ends its subscriptions, and leaves a fresh one for a later
    // registration.
    mListening = std::make_unique<Tracked>();
    ui::Touches::Instance().SetSeveral(false);
}

// --- Updates in every frame

void UIBattleWindow::Update() {
    // The HUD exists only between Init and OnDestroy, and the steps below also need a running
    // battle.
    if (!mHud || !BattleManager::sInstance) return;
    UpdateBattleTime();
    UpdateShipHeadPosition();
    mTotalDamage->Update(static_cast<float>(Clock::Instance().frameTime));
}

void UIBattleWindow::UpdateShipHeadPosition() {
    const bool hasBoss = mBossBar && mBossBar->IsValid() && mBossBar->Visible();
    // An empty Rect means that no boss bar is in the way.
    mShipOnHeadUICollectorPool->UpdatePosition(hasBoss ? mHud->m_BossBar->Place() : Rect{});
}

// Moves texts away from bars and controls, and hides damage counters that a bar covers.
void UIBattleWindow::PlaceTexts() {
    const std::vector<Rect> bars = mShipOnHeadUICollectorPool->BarPlaces();
    // The ship bar layer is left out, because its bars are passed on one by one and the layer also
    // holds the texts. The banner loader does not count as an obstacle either.
    std::vector<Rect> controls;
    for (const ui::Object* part : mHud->Children())
        if (part->IsShownInParent() && part != mHud->m_Shipbar && part != mHud->m_RoundBannerLoader)
            controls.push_back(part->Place());
    mTextPlaces->Update(mShipOnHeadUICollectorPool->ShownTexts(), bars, controls);
    for (const auto* counter : {mHud->m_PlayerTotalDamage, mHud->m_EnemyTotalDamage}) {
        // Bars in a hidden layer still have places, but they cover nothing.
        const bool isCovered = mHud->m_Shipbar->Visible() && std::ranges::any_of(bars, [&](const Rect& bar) {
                                   return !bar.Intersection(counter->Place()).IsEmpty();
                               });
        constexpr float kComesBack = 4;  // opacity per second with which a hidden counter appears again
        // A covered counter vanishes at once but returns gradually: from 0 to 1 takes 0.25
        // seconds, or about 15 frames at 60 frames per second. Real time keeps this independent of
        // the battle's speed.
        const float alpha = counter->m_All->Alpha() + kComesBack * Frame::Instance().realDeltaTime;
        counter->m_All->SetAlpha(isCovered ? 0 : std::min(alpha, 1.0f));
    }
}

void UIBattleWindow::UpdateBattleTime() {
    const int seconds = static_cast<int>(Battle().Timer().RealTimeSinceBattleStart());
    // Stores the new second and stops if it is the same as before, so the text is set once per
    // second instead of in each frame. 125 seconds show as "02:05", and an hour as "60:00", since
    // minutes are not carried over.
    if (std::exchange(mCurrentBattleTimeSec, seconds) == seconds) return;
    mHud->m_Timer_Round->m_roundtime->SetText(fmt::format("{:02}:{:02}", seconds / 60, seconds % 60));
}

void UIBattleWindow::UpdateDamageHintPosition(ui::Object& hintGo, const ShipObject& targetShip,
                                              const Vector3& offsetToTargetShip) {
    // The offset leads from the hint to the ship and is therefore subtracted: an offset of -3 in y
    // puts the hint 3 above the ship.
    PlaceOver(hintGo, targetShip.View().Position() - offsetToTargetShip);
}

// --- Waves and cameras

void UIBattleWindow::OnBattleStart() {
    SetHudVisible(true);
    // Time and weather are unknown until the level has loaded, so the button is brought up to date
    // here.
    OnWeatherChanged();
}

// This also stops the device's back button from opening the pause window.
void UIBattleWindow::OnBattleWillEnd() { mHud->m_Btn_PauseGame->SetVisible(false); }

// Page 0 of the layout is without the HUD and page 1 with it, so the bool serves as the index.
void UIBattleWindow::SetHudVisible(bool visible) { mMain->m_c1->SetSelectedIndex(visible); }

void UIBattleWindow::SetBarsVisible(bool visible) {
    mHud->m_Shipbar->SetVisible(visible);
    // The boss bar is not part of the ship bar layer and has to be switched separately.
    if (mBossBar && mBossBar->IsValid()) mBossBar->SetVisible(visible);
}

void UIBattleWindow::OnRoundBegin() {
    if (!Battle().Info().IsPveMode()) return;
    // The banner is loaded in the first round that needs it and then reused.
    if (!mPveBattleBanner) {
        ui::Loader& loader = *mHud->m_RoundBannerLoader;
        loader.SetUrl(battle::UI_BattleBanner_Transition::kUrl);
        auto& banner = dynamic_cast<battle::UI_BattleBanner_Transition&>(Need(loader.Content(), "banner"));
        for (ui::Transition* move : {banner.m_FadeIn, banner.m_FadeOut, banner.m_BattleBanner->m_BossTransition})
            move->followsGameTime = true;
        banner.SetSize(loader.Size());
        mPveBattleBanner = &banner;
    }
    PlayBannerAnim();
}

// Fades the banner in, waits for one game second, fades it out and hides it. The steps are built
// in reverse, because each one needs the next as its callback.
void UIBattleWindow::PlayBannerAnim() {
    battle::UI_BattleBanner_Transition* const banner = mPveBattleBanner;
    if (!banner) return;
    const int round = Battle().CurrentRoundIndex();
    banner->m_BattleBanner->m_WaveCounter->SetText(fmt::format("{} / {}", round, Battle().LastRoundIndex()));
    // Without a PvE level, this is index 0, the same as for a round without a boss.
    banner->m_EnemyTypeTransition->SetSelectedIndex(Battle().PveLevel() && Battle().PveLevel()->IsBossRound(round));
    banner->SetVisible(true);
    // A fade-out may still be running from the previous round and would work against the new
    // fade-in.
    banner->m_FadeOut->Stop();
    // Guarded by the banner, so a step that is still waiting does not touch a banner that is gone.
    const auto hide = Guard(banner, [banner] { banner->SetVisible(false); });
    const auto fadeOut = Guard(banner, [banner, hide] { banner->m_FadeOut->Play(hide); });
    banner->m_FadeIn->Play(Unguarded([fadeOut] { Clock::Instance().game.After(1, fadeOut); }));
}

void UIBattleWindow::OnBattleRoundIndexChanged() {
    // A tutorial battle keeps the round hidden, though its text is still updated.
    if (!Battle().Info().IsTutorialMode()) mHud->m_Round->SetVisible(true);
    mHud->m_Round->m_RoundText->SetText(fmt::format("{}/{}", Battle().CurrentRoundIndex(), Battle().LastRoundIndex()));
}

void UIBattleWindow::OnWeatherChanged() {
    const auto [time, weather] = TimeAndWeather();
    battle::UI_Btn_Weather& button = *mHud->m_Btn_Weather;
    button.SetVisible(time && weather && !Battle().Info().IsTutorialMode());
    // Stands for the condition above: past this line, time and weather are both known and can be
    // dereferenced.
    if (!button.Visible()) return;
    button.m_Time->SetUrl(UITimeAndWeatherToastWindow::IconOf(*time));
    button.m_Weather->SetUrl(UITimeAndWeatherToastWindow::IconOf(*weather));
}

// --- A turn

void UIBattleWindow::OnBattleTurnShipChosen() {
    const ShipObject* actor = GamePlay().CurrentActingShip();
    // Only a ship of type Sw in a fleet boss battle changes the number. During other turns, the
    // last one stays.
    const bool isFleetBoss = Battle().Info().ModeType == protocol::BattleModeFleetBoss && actor &&
                             ShipType(actor->Row().ship_type) == ShipType::Sw;
    if (isFleetBoss)
        mHud->m_FleetBoss_TotalDamage->m_RoundNum->SetText(std::to_string(actor->Data().CurrentActionTurnCount));
}

void UIBattleWindow::OnCurrentActingShipChanged(ShipObject* currentShip) {
    // On an enemy's turn, the panel keeps the skills of the player's last ship.
    if (currentShip && currentShip->IsPlayerSide()) mSkillPanel->LoadCurrentShipSkills(*currentShip);
}

void UIBattleWindow::OnShowSkillPanel(bool isShow) {
    if (isShow) mSkillPanel->ShowSkillPanel();
    else mSkillPanel->HideSkillPanel();
}

void UIBattleWindow::OnSelectedCombatItem(bool selected) {
    // A skill gives way while a combat item is selected and is selected again afterwards.
    if (selected) mSkillPanel->UnselectSkill();
    else mSkillPanel->ReselectSkill();
}

void UIBattleWindow::OnUpdateSkillPossibleTargetsHint(bool isShow, ShipObject* caster, const Ships& targetList) {
    UIShipOnHeadUICollectorPool& ships = *mShipOnHeadUICollectorPool;
    // Runs in both cases, so a call with isShow false just clears the hints.
    ships.HideAllColorHints();
    if (!isShow) return;
    ships.HideAllCombatItemHints();
    // The numbers follow the order of the list: three targets get 1, 2 and 3. Ships on the
    // player's side get the strong colour whatever the caster is, and enemies get the result of
    // the caster's colour against theirs.
    for (int number = 1; const ShipObject* target : targetList) {
        const auto effect =
            target->IsPlayerSide() ? ShipColorAgainstEffectType::ColorEffectStrong : caster->ColorAgainst(*target);
        ships.ShowShipColorHint(target, effect, number++);
    }
}

void UIBattleWindow::OnUpdateCombatItemPossibleTargetsHint(bool isShow, ShipObject*, const Ships& targetList) {
    UIShipOnHeadUICollectorPool& ships = *mShipOnHeadUICollectorPool;
    ships.HideAllCombatItemHints();
    if (!isShow) return;
    // Skill hints and combat item hints replace each other, so showing one kind clears the other.
    ships.HideAllColorHints();
    for (const ShipObject* target : targetList) ships.ShowShipCombatItemHint(target);
}

void UIBattleWindow::OnShipUseSkill(ShipObject* skillCaster, BattleSkillData* battleSkillData, bool haveRealChange) {
    // Default skills, and uses that change nothing, are not announced over the ship.
    if (!battleSkillData->IsDefaultSkill && haveRealChange)
        mShipOnHeadUICollectorPool->ShowBattleInfoHint(*battleSkillData);
    if (skillCaster == GamePlay().CurrentActingShip()) {
        if (mSkillPanel->IsVisible()) mSkillPanel->UpdateSkillCd(battleSkillData);
        // For the acting ship, the boss bar normally waits for OnBattleTurnEnd. Only a skill for
        // which IsCount holds goes on to update it now.
        if (!battleSkillData->IsCount()) return;
    }
    // The bar may show another ship or be hidden, and then this skill does not concern it.
    if (mBossBar && mBossBar->IsValid() && mBossBar->Visible() && mBossBar->HostShip() == skillCaster)
        mBossBar->UpdateSkillState();
}

void UIBattleWindow::OnBattleTurnEnd() {
    mTotalDamage->EndAction();
    if (mBossBar && mBossBar->Visible()) mBossBar->UpdateSkillState();
}

// --- Ships

void UIBattleWindow::OnShipObjectLoaded(ShipObject* shipObj) {
    const bool isBoss = shipObj->Data().IsBoss();
    mShipOnHeadUICollectorPool->OnShipLoaded(*shipObj, isBoss);
    if (!isBoss) return;
    // Made for the first boss. Later bosses reuse the bar, and Initialize binds it to the new
    // ship.
    if (!mBossBar) mBossBar = std::make_unique<UIBossStateBar>(*mHud->m_BossBar);
    mBossBar->Initialize(*shipObj);
    mBossBar->InitSkillTipView(*mSkillTipView);
}

void UIBattleWindow::OnShipObjectUnloaded(ShipObject* shipObj) {
    mShipOnHeadUICollectorPool->OnShipUnloaded(shipObj);
    // The bar may already show the next wave's boss.
    if (mBossBar && mBossBar->HostShip() == shipObj) mBossBar->ClearOnRecycle();
}

void UIBattleWindow::OnShipRevive(ShipObject* shipObj) {
    mShipOnHeadUICollectorPool->OnShipRevive(shipObj);
    OnShipSkillEffectHint(shipObj, "LOC_BATTLELOG_REVIVE", kGoodHint);
}

void UIBattleWindow::OnShipShipHpChanged(ShipObject* damageSource, const DamageInfo& damageInfo, const Vector3&,
                                         bool showSkillStateHint) {
    // A heal of 0.4 gets no text and is not counted, while damage below 1 still passes.
    if (damageInfo.IsHeal && damageInfo.RealDamage < 1) return;
    mShipOnHeadUICollectorPool->ShowBattleInfoHint(damageInfo, showSkillStateHint, damageSource);
    // The side is that of the one who deals the damage: a hit on an enemy passes true and counts
    // for the player.
    if (damageInfo.IsHit && damageInfo.Target) mTotalDamage->AddDamage(!damageInfo.Target->IsPlayerSide(), damageInfo);
}

void UIBattleWindow::OnFleetBossTotalDamageChanged(float totalDamage) {
    mHud->m_FleetBoss_TotalDamage->m_DamageNum->SetText(Utils::ToThousand(totalDamage));
}

void UIBattleWindow::OnShipShipAddedBuff(ShipObject* hostShip, BattleBuff* battleBuff) {
    // For a success, UIBattleInfoTextPool takes the text from the buff and does not look at the
    // last two arguments.
    mShipOnHeadUICollectorPool->ShowBattleInfoHint(hostShip, battleBuff, true, true, false);
}

void UIBattleWindow::OnShipShipAddedBuffFailed(ShipObject* hostShip, bool isDebuff, bool isBlocked) {
    // There is no buff to pass on. The two flags alone choose the text.
    mShipOnHeadUICollectorPool->ShowBattleInfoHint(hostShip, nullptr, false, isDebuff, isBlocked);
}

void UIBattleWindow::OnShipSkillEffectHint(ShipObject* targetShip, const std::string& key,
                                           BattleInfoTextColorType hintType) {
    // The key is looked up in the texts of ship skills, not in the general ones that plain Loc
    // uses.
    mShipOnHeadUICollectorPool->ShowBattleInfoHint(targetShip, Loc<l_ship_skills_raw>(key), hintType);
}

ui::Component* UIBattleWindow::GetUIShipClickArea(const ShipObject* targetShip) const {
    // The pool is null before Init and after OnDestroy, so a caller must expect a null result.
    return mShipOnHeadUICollectorPool ? mShipOnHeadUICollectorPool->GetUIShipClickArea(targetShip) : nullptr;
}

const UIShipOnHeadUICollector* UIBattleWindow::FloatsOver(const ShipObject* ship) const {
    return mShipOnHeadUICollectorPool ? mShipOnHeadUICollectorPool->Find(ship) : nullptr;
}

// --- Controls

void UIBattleWindow::OnLoadBattleConfig() {
    // The loaded settings can differ from what the buttons show, so both are drawn again from the
    // battle's state.
    OnAutoPlayClicked();
    OnSpeedUpBtnClicked();
}

void UIBattleWindow::OnClickSpeedUpBtn() {
    // Does not touch the button. The timer reports the new speed, and OnSpeedUpBtnClicked then
    // sets the text.
    if (mSpeedUnlockButton->IsUnlock()) Battle().Timer().ToggleSpeedUp();
}

void UIBattleWindow::OnSpeedUpBtnClicked() { mHud->m_Btn_Speed->SetText(Battle().Timer().CurrentSpeedUpStr()); }

void UIBattleWindow::OnClickAutoPlay() {
    // Checked before the unlock, because a series depends on automatic play and must not let the
    // player switch it off.
    if (Service<MultiBattleService>().IsPlayingMultiBattle()) Toast::ShowLocId("LOC_MULTI_BATTLE_AUTO_PLAY_TIPS");
    else if (mAutomaticUnlockButton->IsUnlock()) GamePlay().ToggleAutoPlay();
}

void UIBattleWindow::OnAutoPlayClicked() {
    battle::UI_Btn_Auto& button = *mHud->m_Btn_Automatic;
    button.m_running->SetSelectedIndex(GamePlay().AutoPlayEnabled());
    // The gear turns until the Stop below, so each change of state must come through here.
    if (GamePlay().AutoPlayEnabled()) button.m_gearrotate->Play(ui::Transition::kForever, 0);
    else button.m_gearrotate->Stop();
}

// The window itself pauses the timer when it is shown.
void UIBattleWindow::OnPressPauseBtn() { UIWindowManager::Instance().ShowWindow<UIBattlePause>(); }

void UIBattleWindow::OnClickDeviceBackButton() {
    // The back button works only while the pause button could be pressed, so it follows the
    // tutorial and the end of the battle without checks of its own.
    if (CanUseDeviceBackButton() && mHud && mHud->m_Btn_PauseGame->IsActiveInHierarchy()) OnPressPauseBtn();
}

void UIBattleWindow::OnBattleInfoClick() { UIWindowManager::Instance().ShowWindow<UIBattleInfoWindow>(); }

void UIBattleWindow::OnClickWeather() {
    // Time and weather are read at the click. Both dereferences rely on OnWeatherChanged, which
    // shows this button only when both are known.
    UIWindowManager::Instance().ShowWindow<UITimeAndWeatherToastWindow>(Unguarded(
        [sky = TimeAndWeather()](UITimeAndWeatherToastWindow* toast) { toast->Set(*sky.first, *sky.second); }));
}

WINDOW(UIBattleWindow)
