// The banner for a new rank in a tournament.
#pragma once

#include <optional>

#include "services/tournaments/tournament_service.h"
#include "ui/framework/ui_window.h"
#include "ui/pop_tips/tips_controller.h"

namespace common {
class UI_TouranmentNewRankTips;
}

class UITournamentNewRankTipsWindow : public WindowOf<common::UI_TouranmentNewRankTips>, public ITipsWindow {
public:
    // Accepts only TOURNAMENT_RANK events that carry TournamentNewRankTipsData.
    void SetData(const TipsEvent& tipsEvent) override;
    using UIWindow::SetData;

private:
    void Init() override;
    void OnTipsClick();

    // Empty until SetData has accepted an event; until then a tap does nothing.
    std::optional<TournamentNewRankTipsData> mTipsData;
};
