// The main part of every formation window. formation_window.h explains how to use it for a mode.
#pragma once

#include "ui/formation/formation_proxy.h"
#include "ui/formation/formation_view_controller.h"
#include "ui/framework/ui_view.h"

class SuperRaidService;
class UIShipOrderView;
struct novice_expedition_raw;
struct special_action_level_raw;

namespace lobby {
class UI_Button_StartBattle;
class UI_Formation_Main;
}  // namespace lobby

class UIBattleFormationView : public ViewOf<lobby::UI_Formation_Main> {
public:
    Callback<void()> OnAllLoaded;  // called once, when the team and the list are loaded

    BattleFormationViewProxy& Proxy() const { return *mProxy; }
    // Null until a level is set.
    ::FormationViewController* FormationViewController() const { return mFormationViewController.get(); }

    // --- Call after filling the model
    void InitMultiBattleButton();
    void InitSuperRaidView();
    void SetExpeditionItem(const novice_expedition_raw& level);

    void PlayFadeIn(Callback<void()> onComplete) { PlayFadeInAnimation(std::move(onComplete)); }
    void PlayFadeOut(Callback<void()> onComplete) { PlayFadeOutAnimation(std::move(onComplete)); }

    // Whether the player's flagship has an aura.
    bool IsPlayerHasAura() const;
    bool IsEnemyHasAura() const;
    static std::string GetShipSlotUrl();

private:
    void Init() override;
    void OnShow() override;
    void OnHide() override;
    BattleFormationViewModel& Model() const { return mProxy->Model; }

    // --- Teams
    void OnEnemyFormationSlotsUpdate(const FormationSlots& slots, uint32_t teamPower);
    void OnPlayerFormationSlotsUpdate(const FormationSlots& slots);
    void OnInitFormationProxyController(FormationProxyController& controller);
    void ShowAuraList(const FormationSlots& slots) const;
    protocol::BattleModeType GetBattleModeType() const;  // the battle's mode, for calculating the teams' power
    void OnTeamSettingClick();

    // --- Order of the list
    Task<> LoadSortType();
    void OnOrderButtonClick();
    void OnOrderChosen(ShipsOrderType order);

    // --- Starting, in formation_start.cpp
    void UpdateBattleButton();
    void ShowTwoCosts(lobby::UI_Button_StartBattle& button, const special_action_level_raw& level);
    void OnStartBattle();
    void AfterTempBagCheck(Callback<void()> goOn);
    int MultiBattleCount() const;
    void UpdateMultiBattleCount();
    void OnMultiBattleClick();
    void OpenMultiBattleSetting(int count, int maximum);
    void OnSuperRaidChanged();
    void OnSuperRaidMaskClick();
    void OnSuperRaidTipsClick();

    BattleFormationViewProxy* mProxy = nullptr;
    SuperRaidService* mSuperRaidService = nullptr;
    std::unique_ptr<::FormationViewController> mFormationViewController;  // null until a level is set
    Ref<UIShipOrderView> mShipOrderView;
    ShipsOrderType mCurrentSortType = ShipsOrderType::RANK;
    std::optional<double> mLastStartClickTime;
    bool mSuperRaidUnlocked = false;
};
