// The tower's rankings for the player's fleet and for all players.
#pragma once

#include "ui/framework/ui_window.h"

namespace lobby {
class UI_ExpeditionBestTeam_Main_Transition;
class UI_ExpeditionRank_Main_Transition;
}  // namespace lobby

template <class Layout>
class UIDoomTowerRanksWindow : public WindowOf<Layout> {
protected:
    enum Tab { OfFleet, OfAll };

    void Init() override;
    void OnShow() override;
    virtual void AskForRanks() = 0;
    virtual void AskForFleetRanks(bool isOtherFleet) = 0;
    virtual void ClearFleetRanks() = 0;
    virtual int FillRows(Tab tab) = 0;  // returns the number of rows

    template <class Answer>
    void OnRanks(const Answer& answer, Tab tab);

private:
    void ChooseTab(Tab tab);
    void SetFleet(int fleetId);
    void LoseFleet();
    void Redraw();

    Tab mTab = OfAll;
    int mFleetId = 0;  // the player's fleet at the last update; 0 without a fleet
};

class UIDoomTowerRankWindow : public UIDoomTowerRanksWindow<lobby::UI_ExpeditionRank_Main_Transition> {
    void OnShow() override;
    void AskForRanks() override;
    void AskForFleetRanks(bool isOtherFleet) override;
    void ClearFleetRanks() override;
    int FillRows(Tab tab) override;
};

class UIDoomTowerBestTeamWindow : public UIDoomTowerRanksWindow<lobby::UI_ExpeditionBestTeam_Main_Transition> {
    void OnShow() override;
    void AskForRanks() override;
    void AskForFleetRanks(bool isOtherFleet) override;
    void ClearFleetRanks() override;
    int FillRows(Tab tab) override;
};
