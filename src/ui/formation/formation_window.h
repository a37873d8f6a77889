// Base of all modes' formation windows. A mode's layout contains a Formation_Main; its window must
//
// - call EmbedFormationView in Init,
// - call BeginBattlesOf in OnShow, so that a battle starts when the server has accepted the request,
// - for each level passed to SetData, call SetTerms, add the mode's own data to the model, and call ShowLevel.
//
// Use ui/campaign/campaign_formation_window.cpp as a template. back_to_page.h, end_of_mode.h and keys_of_mode.h in
// ui/modes also help with a mode's windows.
#pragma once

#include "services/battle/battle_info_manager.h"
#include "ui/common/ask_server.h"
#include "ui/formation/formation_view.h"
#include "ui/framework/ui_navigation_window.h"
#include "ui/lobby/common_top_bar.h"

class UIFormationWindow : public UINavigationWindow, public ICommonTopBar {
public:
    using UINavigationWindow::UINavigationWindow;
    LobbyCommonTopBar TopBar() override { return mTopBar; }

protected:
    void EmbedFormationView(ui::Component* formation);
    BattleFormationViewModel& Model() const { return mBattleFormationView->Proxy().Model; }
    void ShowLevel(const std::string& title);

    template <class Level>
    void SetTerms(protocol::BattleModeType mode, const Level& level, const std::string& keyOfTeam) {
        BattleFormationViewModel& model = Model();
        model.BattleModeType = mode;
        model.LevelId = level.id;
        model.PlayerFormationMaxNum = level.formation_num;
        model.ShowEnemyFormation = level.show_enemy_formation;
        model.FormationSaveConfigKey = keyOfTeam;
    }

    template <class Answer, class Level>
    void BeginBattlesOf(Event<const Answer&, const Level*>& answers,
                        void (BattleInfoManager::*begin)(const Answer&, const Level&)) {
        Listen(answers, [this, begin](const Answer& answer, const Level* level) {
            if (CommonMessageBoxData::TryShowServerErrorMessageBox<Answer>(RetCodeOf(answer), "LOC_ERROR")) return;
            (BattleInfoManager::Instance().*begin)(answer, Need(level, "level of a battle"));
            HideBehindBattle();
        });
    }
    Task<> HideBehindBattle();

    void PlayFadeInAnimation(Callback<void()> callback) override { mBattleFormationView->PlayFadeIn(callback); }
    void PlayFadeOutAnimation(Callback<void()> callback) override { mBattleFormationView->PlayFadeOut(callback); }

    UIBattleFormationView* mBattleFormationView = nullptr;

private:
    LobbyCommonTopBar mTopBar;
};
