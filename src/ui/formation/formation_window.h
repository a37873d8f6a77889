// What the formation windows of all modes share. A mode's layout holds a Formation_Main; its window embeds the view in
// Init, fills the model for each level and calls ShowLevel, and hands the service's start answers to OnStartAnswer.
// ui/campaign/campaign_formation_window.cpp is the one to copy.
#pragma once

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

    // A refusal is shown. Else the battle begins, and the window goes when that has covered it.
    template <class Answer>
    void OnStartAnswer(const Answer& answer, const Callback<void()>& beginBattle) {
        if (CommonMessageBoxData::TryShowServerErrorMessageBox<Answer>(RetCodeOf(answer), "LOC_ERROR")) return;
        beginBattle();
        HideBehindBattle();
    }

    void PlayFadeInAnimation(Callback<void()> callback) override { mBattleFormationView->PlayFadeIn(callback); }
    void PlayFadeOutAnimation(Callback<void()> callback) override { mBattleFormationView->PlayFadeOut(callback); }

    UIBattleFormationView* mBattleFormationView = nullptr;

private:
    Task<> HideBehindBattle();

    LobbyCommonTopBar mTopBar;
};
