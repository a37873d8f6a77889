// A nation's marker on the map of the war.
#pragma once

#include "ui/lobby/UI_NationWar_Item_Layout.h"

class NationWarData;

namespace lobby {

class UI_NationWar_Item : public UI_NationWar_Item_Layout {
public:
    void SetData(const NationWarData& nation);
    void UpdateContDown();
    int64_t LeftCountDown() const;  // seconds until the countdown ends, then 0 until the next SetData

private:
    void UpdateUI(const NationWarData& nation);
    void UpdateEnergy(const NationWarData& nation);
    void UpdateStars(const NationWarData& nation);
    void OnClickNation();

    int mNationId = 0;
    int64_t mTargetServerTimeSec = 0;
};

}  // namespace lobby
