/*
 * Builds the two tables that explain how a nation month gives points: one for levels, one for
 * numbers of ships. RulesOf picks the config rows of one kind, LinesOfLevels and LinesOfShips turn
 * them into lines below a header, and ShowLines writes each line into a row of two cells. No state
 * is kept, so each refresh builds both tables anew.
 */
#include "ui/activities/nation_month_rules.h"

#include <set>

#include "config/activity_points_nation_month_raw.h"
#include "config/l_levels_raw.h"
#include "config/loc.h"
#include "config/special_action_level_raw.h"
#include "engine/ui/list.h"
#include "framework/text/number_text.h"
#include "protocol/activity/activity_types.pb.h"
#include "ui/lobby/UI_EventDescPanel_NationMonth.h"
#include "ui/lobby/UI_EventDescPanel_NationMonth_Item.h"
#include "ui/lobby/UI_EventDescPanel_NationMonth_ItemGroup.h"

namespace {

using Cell = lobby::UI_EventDescPanel_NationMonth_Item;
using Group = lobby::UI_EventDescPanel_NationMonth_ItemGroup;
using Kind = Cell::Page_c_type;

struct Line {
    // Header lines set only their texts and so keep 1. The rule at index 0 gets 0, which sets it
    // apart from the header.
    int stripe = 1;
    std::string first, second;
    Kind firstKind = Kind::text, secondKind = Kind::text;
};

void Show(Cell& cell, int stripe, Kind kind, const std::string& text) {
    cell.m_c_bg_color->SetSelectedIndex(stripe);
    cell.m_c_type->SetSelectedPage(kind);
    cell.m_c_rarity->SetSelectedIndex(0);
    cell.m_title->SetText(text);
}

void ShowLines(ui::List& list, const std::vector<Line>& lines) {
    list.Fill<Group>(lines, Unguarded([](Group& row, const Line& line) {
                         Show(*row.m_item1, line.stripe, line.firstKind, line.first);
                         Show(*row.m_item2, line.stripe, line.secondKind, line.second);
                     }));
    list.ResizeToFit();
}

// A rule has two parameters: a level's id and its points, or a number of ships and their bonus in percent.
std::vector<const activity_points_nation_month_raw*> RulesOf(protocol::ActivityNationMonthAddPointsCfgType type) {
    std::vector<const activity_points_nation_month_raw*> rules;
    // Rows with fewer than two parameters are dropped, so callers can read at(0) and at(1) without
    // an exception.
    for (const auto* row : activity_points_nation_month_raw::GetDataList())
        if (row->cfg_type == type && row->param_list.size() >= 2) rules.push_back(row);
    return rules;
}

// Lists the points that each level of the mode "special action" gives.
std::vector<Line> LinesOfLevels() {
    std::vector<Line> lines{
        {.first = Loc("LOC_NATION_MONTH_TAB_TITLE_1"), .second = Loc("LOC_NATION_MONTH_TAB_TITLE_2")}};
    // Different rules can lead to the same level number, and the first one wins. If two ids both
    // have level 3 and give 50 and 80 points, only the line with 50 appears.
    std::set<int> listed;
    const auto rules = RulesOf(protocol::AnmapctBase);
    for (int i = 0; i < std::ssize(rules); ++i) {
        const auto* level = special_action_level_raw::GetData(rules[i]->param_list.at(0));
        // The null test must come first: a rule with an unknown level id gets no line and must not
        // reach the insert.
        if (level && listed.insert(level->level).second)
            lines.push_back({i % 2, Loc<l_levels_raw>(level->name), Utils::ToThousand(rules[i]->param_list.at(1)),
                             Kind::text, Kind::points});
    }
    return lines;
}

std::vector<Line> LinesOfShips() {
    std::vector<Line> lines{
        {.first = Loc("LOC_NATION_MONTH_TAB_TITLE_3"), .second = Loc("LOC_NATION_MONTH_TAB_TITLE_4")}};
    const auto rules = RulesOf(protocol::AnmapctNationShipCnt);
    // The parameters {3, 20} become the cells "3" and "20%". The remainder of the index alternates
    // the stripe from line to line.
    for (int i = 0; i < std::ssize(rules); ++i)
        lines.push_back({i % 2, std::to_string(rules[i]->param_list.at(0)),
                         Utils::ToThousand(rules[i]->param_list.at(1)) + "%", Kind::stars, Kind::percent});
    return lines;
}

}  // namespace

void RefreshNationMonthInfo(lobby::UI_EventDescPanel_NationMonth& panel) {
    ShowLines(*panel.m_n72, LinesOfLevels());
    ShowLines(*panel.m_n73, LinesOfShips());
    // This list gets no lines here, so whatever it holds is removed.
    panel.m_n74->RemoveChildrenToPool();
}
