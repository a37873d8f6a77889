// The one-time reward for downloading all ships to the device, which only the client can check.
#include "config/assetes_loading_reward_raw.h"
#include "items/common_item_data.h"
#include "items/item_list.h"
#include "protocol/activity/activity.pb.h"
#include "sandbox/books/books.h"
#include "sandbox/handlers.h"

namespace sandbox {
namespace {

void TakeDownloadReward(Player& player, const protocol::TakeAssetsLoadingRewardReqMsg&,
                        protocol::TakeAssetsLoadingRewardAckMsg&) {
    auto& state = *player.Assets().mutable_activity_infos();
    if (state.has_taked_assets_loading_reward()) Refuse(protocol::RcAlready, "the player has taken it");
    state.set_has_taked_assets_loading_reward(true);
    Items reward;
    for (const auto* row : assetes_loading_reward_raw::GetDataList())
        for (const auto& item : ParseItemList(row->reward)) reward.push_back(ToItem(*item));
    Grant(player, reward, protocol::IcsTakeAssetsLoadingReward);
}

GATHERED(Handlers& handlers) { handlers.Add(TakeDownloadReward); }

}  // namespace
}  // namespace sandbox
