// The bags that the gacha scene shows, by the type of the item that pays for the summon.
#pragma once

#include <map>

#include "protocol/item/item_types.pb.h"

namespace GlobalDefine {

// Ids of the bags, by the type of the item that pays for the summon. Other items have no bag, so at() throws for them.
inline const std::map<protocol::ITEM_SUB_TYPE, int> GACHA_ITEM_TO_BAG_ID_MAP = {
    {protocol::ItemSubMysteryShard, 0}, {protocol::ItemSubAncientShard, 1}, {protocol::ItemSubVoidShard, 2},
    {protocol::ItemSubSacredShard, 3},  {protocol::ItemSubWelfareShard, 4}, {protocol::ItemSubColorfulShard, 5},
    {protocol::ItemSubGold, 6},
};

}  // namespace GlobalDefine
