// What the first victory in a level brings, as the lists of levels show it.
#pragma once

namespace ui {
class List;
}

struct FirstWinRewards {
    int packageId = 0;
    bool isTaken = false, isUnlocked = true;
};

bool ShowFirstWinRewards(ui::List& list, const FirstWinRewards& rewards);  // false: there are none
