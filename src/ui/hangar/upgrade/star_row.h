// A ship's stars, drawn large: one for each rank, with marks for ascension and blessing, and the next star.
#pragma once

#include "ui/lobby/UI_ShipRankUpStarTips_Layout.h"

namespace lobby {

class UI_ShipRankUpStarTips : public UI_ShipRankUpStarTips_Layout {
public:
    void SetStars(int rank, int ascensionLevel);  // does not change the marks for the blessing
    void SetStars(int rank, int ascensionLevel, int blessingLv);

    void SetWaitingRankUp(bool waitingRankUp);
    // Shows the new star after the delay, and calls back when its animation starts.
    void SetShowRankUpComplete(bool showRankUp, float animDelay, Callback<void()> callback);

    // Makes the stars between the two levels blink.
    void SetWaitingBlessingUp(bool waitingBlessingUp, int curBlessingLv, int targetBlessingLv);

private:
    std::vector<common::UI_Star*> Stars() const;
};

}  // namespace lobby
