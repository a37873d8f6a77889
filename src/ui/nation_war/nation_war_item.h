// The marker of a nation on the map of the war: whether she can be fought today and for how long, what energy is left
// there, and the stars that the player has won.
#pragma once

#include "ui/lobby/UI_NationWar_Item_Layout.h"

class NationWarData;

namespace lobby {

class UI_NationWar_Item : public UI_NationWar_Item_Layout {
public:
    void SetData(const NationWarData& nation);
    void UpdateContDown();
    int64_t LeftCountDown() const;  // seconds; it stays at 0 until the marker gets its data anew

private:
    void UpdateUI(const NationWarData& nation);
    void UpdateEnergy(const NationWarData& nation);
    void UpdateStars(const NationWarData& nation);
    void OnClickNation();

    int mNationId = 0;
    int64_t mTargetServerTimeSec = 0;
};

}  // namespace lobby
