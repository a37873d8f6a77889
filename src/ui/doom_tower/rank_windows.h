// The tower's rankings, of the player's fleet and of everybody: who has climbed highest in a difficulty, and who has
// won a floor in the fewest turns with which ships.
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
    virtual int FillRows(Tab tab) = 0;  // gives how many there are

    template <class Answer>
    void OnRanks(const Answer& answer, Tab tab);

private:
    void ChooseTab(Tab tab);
    void SetFleet(int fleetId);
    void LoseFleet();
    void Redraw();

    Tab mTab = OfAll;
    int mFleetId = 0;  // at the last look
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
