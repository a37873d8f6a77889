// A ship's stars in large: one for each rank, marked by ascension and blessing, and the one that is to come.
#pragma once

#include "ui/lobby/UI_ShipRankUpStarTips_Layout.h"

namespace lobby {

class UI_ShipRankUpStarTips : public UI_ShipRankUpStarTips_Layout {
public:
    void SetStars(int rank, int ascensionLevel);  // leaves the marks of the blessing
    void SetStars(int rank, int ascensionLevel, int blessingLv);

    void SetWaitingRankUp(bool waitingRankUp);
    // The new star comes after the delay; the callback as soon as it is on its way.
    void SetShowRankUpComplete(bool showRankUp, float animDelay, Callback<void()> callback);

    void SetWaitingBlessingUp(bool waitingBlessingUp, int curBlessingLv, int targetBlessingLv);  // those between blink

private:
    std::vector<common::UI_Star*> Stars() const;
};

}  // namespace lobby
