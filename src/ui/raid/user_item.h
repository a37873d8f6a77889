// Fills one row with an opponent, or with the record of a raid: who he is, his ships, and what there is to win.
#pragma once

#include "services/raid/pvp_save_data.h"

namespace lobby {
class UI_UserItem;
}

enum class PvpUserItemType { Enemy, RecordDefense, RecordAttack };

class PvpUserItem : public Tracked {
public:
    using Card = std::shared_ptr<PlayerCardInfoData>;

    // The row keeps it until it is filled again, so a card that comes late finds nobody.
    static PvpUserItem& Of(lobby::UI_UserItem& userItem);
    explicit PvpUserItem(lobby::UI_UserItem& userItem) : mUIUserItem(userItem) {}

    void SetOpponentData(std::shared_ptr<OpponentPlayerInfo> opponentInfo, Card playerCardInfo, int playerTotalCup);
    void SetBattleRecordData(const PvpRecordData& record, PvpUserItemType itemType);
    bool IsCostEnough() const { return mCostEnough; }

    static int GetWinScore(int opponentCup);
    void OnBattleClick();
    void OnUserIconClick();

private:
    void OnGetPlayerCardInfo(Card card);
    void ShowTeam(const PvpDefenceTeamData& team, int64_t foughtAt);
    void ShowPlayer(Card card, const std::string& cups);
    void AddGain(int itemId, const std::string& text);

    lobby::UI_UserItem& mUIUserItem;
    PvpUserItemType mItemType = PvpUserItemType::Enemy;
    Card mPlayerCardInfoData;
    std::shared_ptr<OpponentPlayerInfo> mOpponentPlayerInfo;
    PvpRecordData mPvpRecordData;
    bool mCostEnough = true;
};
