/*
 * Keeps the star boxes and the box for all of them in step: a click on either kind updates the
 * other. The boxes themselves hold the selection.
 */
#include "ui/common/widgets/option_auto_sell.h"

#include <algorithm>

#include "ui/common/UI_CheckBox.h"

namespace common {

void UI_OptionAutoSell::Init(const std::vector<uint32_t>& rankList) {
    const auto stars = Stars();
    for (uint32_t i = 0; i < stars.size(); ++i) {
        // Index 0 is rank 1, so the list {1, 3} ticks the first and third boxes. Duplicates and
        // ranks above 6 make no difference.
        stars[i]->SetSelected(std::ranges::count(rankList, i + 1) > 0);
        stars[i]->onClick.Set(this, [this] { m_btn_all->SetSelected(GetSelectedList().size() == Stars().size()); });
    }
    m_btn_all->onClick.Set(this, [this] {
        for (UI_CheckBox* star : Stars()) star->SetSelected(m_btn_all->Selected());
    });
}

std::vector<uint32_t> UI_OptionAutoSell::GetSelectedList() const {
    std::vector<uint32_t> ranks;
    const auto stars = Stars();
    for (uint32_t i = 0; i < stars.size(); ++i)
        if (stars[i]->Selected()) ranks.push_back(i + 1);
    return ranks;
}

}  // namespace common
