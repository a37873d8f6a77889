// The raid window's log: attacks on the player, and the player's own attacks of the last day.
#pragma once

#include "ui/framework/ui_view.h"

namespace lobby {
class UI_Raid_Record_Main;
}

class UIPvpBattleRecordView : public ViewOf<lobby::UI_Raid_Record_Main> {
public:
    void RefreshList();

private:
    void Init() override;
    void OnShow() override;
    void ShowList(bool isDefenseRecord);

    bool mIsDefenseRecord = true;
};
