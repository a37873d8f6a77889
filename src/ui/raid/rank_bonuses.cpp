/*
 * Fills a list with one row per known bonus of a rank, and can be called again for the same list
 * because it empties it first.
 */
#include "ui/raid/rank_bonuses.h"

#include <fmt/format.h>

#include "config/attribute_text.h"
#include "config/change_attributes_raw.h"
#include "config/raid_rank_info_raw.h"
#include "engine/ui/list.h"
#include "ui/common/UI_RankBonus.h"

void ShowRankBonuses(const raid_rank_info_raw& rank, ui::List& rows) {
    rows.RemoveChildrenToPool();
    for (const int id : rank.rank_bonuses) {
        const change_attributes_raw* bonus = change_attributes_raw::GetData(id);
        if (!bonus) continue;
        auto& row = dynamic_cast<common::UI_RankBonus&>(*rows.AddItemFromPool());
        row.m_AttrName->SetText(HotfixUtils::GetAttrLocName(bonus->ShipAttrType()));
        // A nonzero type marks a fraction shown as a percentage: 0.05 becomes "+5%". With type 0,
        // a value of 12 becomes "+12".
        row.m_Num->SetText(bonus->type != 0 ? fmt::format("+{:g}%", bonus->value * 100)
                                            : fmt::format("+{:g}", bonus->value));
    }
}
