#pragma once

#include "ui/common/UI_RankNum_Layout.h"

namespace common {

class UI_RankNum : public UI_RankNum_Layout {
public:
    void SetRank(uint32_t rank);  // 0 if the player has no rank
};

}  // namespace common
