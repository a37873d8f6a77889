// The best raiders, and below them the player's own rank.
#pragma once

#include "ui/framework/ui_view.h"

struct PlayerCardInfoData;

namespace lobby {
class UI_Raid_Rank_Main;
}
namespace protocol {
class PvpListRankAckMsg;
}

class UIPvpLeaderBoardView : public ViewOf<lobby::UI_Raid_Rank_Main> {
    void Init() override;
    void OnShow() override;
    void OnPvpListRankUpdate(const protocol::PvpListRankAckMsg& answer);
    void OnPlayerCardInfoDataUpdate(std::shared_ptr<PlayerCardInfoData> card);
};
