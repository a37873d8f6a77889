// A row with an opponent or the record of a raid.
#pragma once

#include "services/raid/pvp_save_data.h"

namespace lobby {
class UI_UserItem;
}

enum class PvpUserItemType { Enemy, RecordDefense, RecordAttack };

class PvpUserItem : public Tracked {
public:
    using Card = std::shared_ptr<PlayerCardInfoData>;

    // Creates the PvpUserItem for a row of the list, which owns it. The row's previous PvpUserItem is destroyed, so
    // late answers to its requests are ignored.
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
