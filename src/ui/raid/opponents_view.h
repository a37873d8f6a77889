// The raid window's first tab: the opponents, and the progress to the next rank.
#pragma once

#include "base/task.h"
#include "ui/framework/ui_view.h"

struct PlayerCardInfoData;

namespace lobby {
class UI_Raid_Info_Main;
class UI_UserItem;
}  // namespace lobby
namespace protocol {
class ItemChgNtfMsg;
}

class UIPvpBattleView : public ViewOf<lobby::UI_Raid_Info_Main> {
public:
    Task<> RefreshOpponentInfo();

private:
    using Card = std::shared_ptr<PlayerCardInfoData>;

    void Init() override;
    void OnShow() override;
    void ShowOpponents(std::vector<Card> cards);
    void RenderOpponent(lobby::UI_UserItem& row, const Card& card);
    void WatchAttackCost();
    void OnItemsChanged(const protocol::ItemChgNtfMsg& notice);
    void SetCup();
    void ShowRefreshButton();
    void OnRefreshClick();
};
