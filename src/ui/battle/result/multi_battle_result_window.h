// Shows the costs and rewards of a series of battles. Closing the window deletes the series.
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
    // An entry in the list of rewards: an item with its total amount, a ship, or a group of identical crews.
    struct Reward {
        CommonItemList copies;  // the items that this entry stands for; the first one is shown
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
