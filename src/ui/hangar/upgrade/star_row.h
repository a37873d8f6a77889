// A ship's stars, with marks for ascension and blessing.
#pragma once

#include "ui/lobby/UI_ShipRankUpStarTips_Layout.h"

namespace lobby {

class UI_ShipRankUpStarTips : public UI_ShipRankUpStarTips_Layout {
public:
    void SetStars(int rank, int ascensionLevel);
    void SetStars(int rank, int ascensionLevel, int blessingLv);

    void SetWaitingRankUp(bool waitingRankUp);
    // Calls back when the new star's animation starts.
    void SetShowRankUpComplete(bool showRankUp, float animDelay, Callback<void()> callback);

    void SetWaitingBlessingUp(bool waitingBlessingUp, int curBlessingLv, int targetBlessingLv);

private:
    std::vector<common::UI_Star*> Stars() const;
};

}  // namespace lobby
