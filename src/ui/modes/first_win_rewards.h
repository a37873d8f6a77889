// The rewards for the first victory in a level, as shown in the lists of levels.
#pragma once

namespace ui {
class List;
}

struct FirstWinRewards {
    int packageId = 0;
    bool isTaken = false, isUnlocked = true;
};

bool ShowFirstWinRewards(ui::List& list, const FirstWinRewards& rewards);  // false if there are none
