// What the formation windows of all modes share. A mode's layout holds a Formation_Main; its window
//
// - embeds the view in Init,
// - begins the battles that its service has started, from OnShow on,
// - for each level that it gets in SetData, sets its terms, adds what is the mode's own to the model, and shows it.
//
// ui/campaign/campaign_formation_window.cpp is the one to copy. Also for a mode's windows: back_to_page.h,
// end_of_mode.h and keys_of_mode.h in ui/modes.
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

    // What the levels of all modes call alike.
    template <class Level>
    void SetTerms(protocol::BattleModeType mode, const Level& level, const std::string& keyOfTeam) {
        BattleFormationViewModel& model = Model();
        model.BattleModeType = mode;
        model.LevelId = level.id;
        model.PlayerFormationMaxNum = level.formation_num;
        model.ShowEnemyFormation = level.show_enemy_formation;
        model.FormationSaveConfigKey = keyOfTeam;
    }

    // With each answer to a start, also of a series, while the window is shown. A refusal is shown to the player.
    template <class Answer, class Level>
    void BeginBattlesOf(Event<const Answer&, const Level*>& answers,
                        void (BattleInfoManager::*begin)(const Answer&, const Level&)) {
        Listen(answers, [this, begin](const Answer& answer, const Level* level) {
            if (CommonMessageBoxData::TryShowServerErrorMessageBox<Answer>(RetCodeOf(answer), "LOC_ERROR")) return;
            (BattleInfoManager::Instance().*begin)(answer, Need(level, "level of a battle"));
            HideBehindBattle();
        });
    }
    Task<> HideBehindBattle();  // when the battle has covered the window

    void PlayFadeInAnimation(Callback<void()> callback) override { mBattleFormationView->PlayFadeIn(callback); }
    void PlayFadeOutAnimation(Callback<void()> callback) override { mBattleFormationView->PlayFadeOut(callback); }

    UIBattleFormationView* mBattleFormationView = nullptr;

private:
    LobbyCommonTopBar mTopBar;
};
