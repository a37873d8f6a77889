// The lobby's pop-ups for tournaments: one has begun today, or a ranking has closed with the player among the best.
#pragma once

#include "services/tournaments/tournament_service.h"
#include "ui/framework/ui_window.h"

namespace lobby {
class UI_TournamentsStartFrame_Main;
class UI_Tournaments_GlobalRankEnd_Main;
class UI_Tournaments_GroupEnd_Main;
}  // namespace lobby

enum class TournamentPopUp { Start, GroupEnd, GlobalRankEnd };

// Shows each kind of pop-up at most once a day for each tournament.
void QueueTournamentPopUp(const TournamentService::Tour& tour, TournamentPopUp kind);

class UITournamentsStartPopWindow : public WindowOf<lobby::UI_TournamentsStartFrame_Main> {
public:
    void SetData(std::any tour) override;  // a TournamentService::Tour

private:
    void Init() override;
    void OnShow() override;
    void OnTimerUpdate();
    void OnGroupButtonClick();
    void OnGlobalRankButtonClick();

    TournamentService::Tour mTourInfo;
};

class UITournamentGroupEndPopWindow : public WindowOf<lobby::UI_Tournaments_GroupEnd_Main> {
public:
    void SetData(std::any tour) override;

private:
    void Init() override;
    void OnGoToGroupRank(ui::EventContext& context);

    TournamentService::Tour mTourInfo;
};

class UITournamentsGlobalRankEndPopWindow : public WindowOf<lobby::UI_Tournaments_GlobalRankEnd_Main> {
public:
    void SetData(std::any tour) override;

private:
    void Init() override;
    void OnGoToGlobalRank(ui::EventContext& context);

    TournamentService::Tour mTourInfo;
};
