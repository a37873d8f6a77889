/*
 * Shows a rank: 1 to 3 have a page each, higher ones share page 4, and 0 has no text.
 */
#include "ui/common/widgets/rank_num.h"

#include <algorithm>

#include "engine/ui/controller.h"
#include "engine/ui/text.h"

namespace common {

void UI_RankNum::SetRank(uint32_t rank) {
    m_c1->SetSelectedIndex(static_cast<int>(std::min(rank, 4u)));
    m_title->SetText(rank > 0 ? std::to_string(rank) : "");
}

}  // namespace common
