// Selects the star ranks, from 1 to 6, of crews that are sold as soon as they drop in a series of battles.
#pragma once

#include <array>
#include <cstdint>
#include <vector>

#include "ui/common/UI_OptionAutoSell_Layout.h"

namespace common {

class UI_OptionAutoSell : public UI_OptionAutoSell_Layout {
public:
    void Init(const std::vector<uint32_t>& rankList);
    std::vector<uint32_t> GetSelectedList() const;

private:
    std::array<UI_CheckBox*, 6> Stars() const { return {m_star1, m_star2, m_star3, m_star4, m_star5, m_star6}; }
};

}  // namespace common
