// The lobby's button for tournaments, with the player's rank and the time left in one of them.
#pragma once

#include "services/activities/activity_service.h"
#include "services/tournaments/tournament_service.h"
#include "ui/framework/ui_view.h"

namespace lobby {
class UI_Button_Tournaments;
}

class UITournamentsButtonView : public ViewOf<lobby::UI_Button_Tournaments> {
    void Init() override;
    void OnShow() override;
    void OnEventsButtonClick();
    void OnReloadActivityDataAckMsgRsp();
    void LoadOpened();
    void OnGetOpenedTourInfo(const TournamentService::Tours& tours);

    ActivityInfo* GetFirstActivityInfo() const;
    void RefreshFirstActivityInfo();
    void UpdateFirstActivityCountTime();
    void RefreshRedDot();

    Ref<ActivityInfo> mFirstActivityInfo;
};
