#pragma once

namespace ui {
class List;
}

struct FirstWinRewards {
    int packageId = 0;
    bool isTaken = false, isUnlocked = true;
};

bool ShowFirstWinRewards(ui::List& list, const FirstWinRewards& rewards);  // returns false if there are no rewards
