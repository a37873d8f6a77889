// What a series of battles has cost and brought. The series is forgotten when this closes.
#pragma once

#include <map>

#include "items/item_list.h"
#include "ui/framework/ui_window.h"

class MultiBattleService;

namespace battle {
class UI_MultiBattleResult_Transition;
}

namespace protocol {
class CrewSellAckMsg;
}

class UIMultiBattleResultWindow : public WindowOf<battle::UI_MultiBattleResult_Transition> {
public:
    // One view: an item with the amounts of its kind, a ship, or a crew and those that are just like it.
    struct Reward {
        CommonItemList copies;  // the first is shown
        int64_t amount = 0;
        bool isFirstWin = false;
    };

private:
    void Init() override;
    void OnShow() override;
    void OnHide() override;
    void ShowTotals();
    void ShowShips();
    void ShowRewards();
    void OnCrewSellAckMsgRsp(const protocol::CrewSellAckMsg& answer);
    CommonItemList AllLoot() const;
    void RemoveSold(const std::shared_ptr<CommonItemData>& crew);

    MultiBattleService* mSeries = nullptr;
    std::vector<Reward> mRewardList;
};
