/*
 * Declares the list row for one blessing level, whose action and attribute lines are built anew on
 * each call of Show.
 */
#pragma once

#include "ui/lobby/UI_BlessingLevelRow_Layout.h"

struct ship_blessing_attrs_raw;

namespace lobby {

class UI_BlessingLevelRow : public UI_BlessingLevelRow_Layout {
public:
    void Show(int blessingId, int level, bool isReached, int shipRarity);

private:
    void AddAction(const std::string& text, bool isReached);
    void AddAttribute(const ship_blessing_attrs_raw& gain, bool isReached, int shipRarity);
};

}  // namespace lobby
