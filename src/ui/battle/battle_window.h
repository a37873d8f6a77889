// The UI over a running battle: the ships' bars, the skill panel, the clock, and the player's controls. The battle's
// scene opens it when the BattleManager exists, and calls its Update after the manager's.
//
// At the end, this window hides and opens the result window (battle_window_end.cpp). A replay shows this window again.
#pragma once

#include <climits>
#include <optional>

#include "base/task.h"
#include "battle/rules/battle_event_controller.h"
#include "ui/battle/battle_entry_cutscene_ui.h"
#include "ui/battle/boss_state_bar.h"
#include "ui/battle/ship_on_head_ui_collector_pool.h"
#include "ui/battle/skill_panel.h"
#include "ui/battle/skill_tip_view.h"
#include "ui/battle/text_places.h"
#include "ui/battle/total_damage.h"
#include "ui/common/unlock_button_controller.h"
#include "ui/framework/ui_window.h"

namespace battle {
class UI_BattleBanner_Transition;
class UI_Battle_Cutscene_UI;
class UI_Battle_MainUI;
}  // namespace battle

class UIBattleWindow : public WindowOf<battle::UI_Battle_Cutscene_UI> {
public:
    UIBattleWindow();
    void SetShouldDestroyOnHide(bool destroy) { mShouldDestroyOnHide = destroy; }
    void OnClickDeviceBackButton() override;

    void Update();
    void UpdateShipHeadPosition();
    void PlaceTexts();
    void UpdateBattleTime();
    static void UpdateDamageHintPosition(ui::Object& hintGo, const ShipObject& targetShip,
                                         const Vector3& offsetToTargetShip);

    UIBattleSkillPanel& SkillPanel() const { return *mSkillPanel; }
    ui::Component* GetUIShipClickArea(const ShipObject* targetShip) const;    // returns null if there is none
    const UIShipOnHeadUICollector* FloatsOver(const ShipObject* ship) const;  // returns null if there is none
    void OnSelectedCombatItem(bool selected);
    void OnLoseClick() {}
    void OnWinClick() {}

    // --- Ways to leave. If the mode has closed, the battle cannot be repeated, and only the map is available.
    static const char* TextOfEnd();  // text key of the message "this mode has closed"; null while it is open
    static bool TellIfModeHasEnded();
    static void QuiteToNextLevel();
    static void QuiteToEditTeam();
    static Task<> Replay();
    static void BackToSelectLevel();
    static void BackToMap();
    static void BackToPvpRaidWindow();
    static void BackToFleetBoss();
    static Task<> BackToFleetSiegeWindow();
    static void BackToLobby();
    static void BackToShipsView();

private:
    void Init() override;
    void OnShow() override;
    void OnDestroy() override;
    void InitializeForMode();
    void InitializeForTutorial();
    void RegisterBattleEvents();
    void UnregisterBattleEvents();

    // --- Events of the battle
    void OnShowSkillPanel(bool isShow);
    void OnLoadBattleConfig();
    void OnAutoPlayClicked();
    void OnSpeedUpBtnClicked();
    void OnBattleBegin() { SetHudVisible(false); }
    void OnBattleStart();
    void OnBattleWillEnd();
    void OnEntryCutsceneStart() { mBattleEntryCutscene->StartCutsceneUI(); }
    void OnEntryCutsceneEnd() { mBattleEntryCutscene->StopCutsceneUI(); }
    void OnCutsceneStart() { SetHudVisible(false); }
    void OnCutsceneEnd() { SetHudVisible(true); }
    void OnBattleCloseupStart() { SetBarsVisible(false); }
    void OnBattleCloseupEnd() { SetBarsVisible(true); }
    void OnRoundBegin();
    void PlayBannerAnim();
    void OnBattleRoundIndexChanged();
    void OnWeatherChanged();
    void OnUpdateSkillPossibleTargetsHint(bool isShow, ShipObject* caster, const Ships& targetList);
    void OnUpdateCombatItemPossibleTargetsHint(bool isShow, ShipObject* caster, const Ships& targetList);
    void SetHudVisible(bool visible);
    void SetBarsVisible(bool visible);
    void OnBattleTurnShipChosen();
    void OnBattleTurnEnd();
    void OnCurrentActingShipChanged(ShipObject* currentShip);
    void OnShipShipHpChanged(ShipObject* damageSource, const DamageInfo& damageInfo, const Vector3& hitPosition,
                             bool showSkillStateHint);
    void OnShipUseSkill(ShipObject* skillCaster, BattleSkillData* battleSkillData, bool haveRealChange);
    void OnShipSkillEffectHint(ShipObject* targetShip, const std::string& key, BattleInfoTextColorType hintType);
    void OnShipObjectLoaded(ShipObject* shipObj);
    void OnShipObjectUnloaded(ShipObject* shipObj);
    void OnShipShipAddedBuff(ShipObject* hostShip, BattleBuff* battleBuff);
    void OnShipShipAddedBuffFailed(ShipObject* hostShip, bool isDebuff, bool isBlocked);
    void OnShipObjectDead(ShipObject* shipObj, ShipObject*) { mShipOnHeadUICollectorPool->OnShipDead(shipObj); }
    void OnShipRevive(ShipObject* shipObj);
    void OnFleetBossTotalDamageChanged(float totalDamage);
    void OnBattleEnd();
    void OnPveBattleReported();

    // --- Actions of the player
    void OnClickSpeedUpBtn();
    void OnClickAutoPlay();
    void OnPressPauseBtn();
    void OnBattleInfoClick();
    void OnClickWeather();

    std::unique_ptr<Tracked> mListening = std::make_unique<Tracked>();  // deleting it removes the listeners
    battle::UI_Battle_MainUI* mHud = nullptr;
    std::unique_ptr<UIBattleSkillTipView> mSkillTipView;
    std::unique_ptr<UIBattleSkillPanel> mSkillPanel;
    std::unique_ptr<UIShipOnHeadUICollectorPool> mShipOnHeadUICollectorPool;
    std::unique_ptr<UIBossStateBar> mBossBar;  // null until the first boss appears
    std::optional<UIBattleTotalDamage> mTotalDamage;
    std::optional<BattleTextPlaces> mTextPlaces;
    std::optional<BattleEntryCutsceneUI> mBattleEntryCutscene;
    std::optional<UnlockButtonController> mSpeedUnlockButton, mAutomaticUnlockButton;
    Ref<battle::UI_BattleBanner_Transition> mPveBattleBanner;
    int mCurrentBattleTimeSec = INT_MAX;
    bool mCanShowPauseButton = true;
};
