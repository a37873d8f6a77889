/*
 * Builds a help window from one introduction and one page per target of the event. Each target
 * selects a page layout and a table of points from the game's config. The two are joined by name:
 * a table is keyed by the names of the cells in its layout, so renaming a cell in the layout
 * leaves it blank unless the key here changes too.
 */
#include "ui/activities/ship_road_help_window.h"

#include <map>

#include "config/loc.h"
#include "config/ship_road_point_build_ship_raw.h"
#include "config/ship_road_point_equipment_levelup_raw.h"
#include "config/ship_road_point_gain_equipment_raw.h"
#include "config/ship_road_point_ship_levelup_raw.h"
#include "engine/ui/list.h"
#include "framework/text/number_text.h"
#include "items/common_item_data.h"
#include "protocol/activity/activity_types.pb.h"
#include "protocol/operator_data/road_and_pass_config.pb.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/lobby/UI_ShipRoad_Tips_Content0.h"
#include "ui/lobby/UI_ShipRoad_Tips_Content1.h"
#include "ui/lobby/UI_ShipRoad_Tips_Content2.h"
#include "ui/lobby/UI_ShipRoad_Tips_Content3.h"
#include "ui/lobby/UI_ShipRoad_Tips_Content4.h"
#include "ui/lobby/UI_ShipRoad_Tips_Main.h"
#include "ui/lobby/UI_ShipRoad_Tips_Point.h"

namespace {

// The points shown in each cell, by the cell's name.
using PointsOfCells = std::map<std::string, int>;

// Cells are named by rarity, then star: a row with rarity 3 and star 2 fills Point_3_2. If two
// rows share a name, emplace keeps the first.
PointsOfCells PointsOfGainedCrews() {
    PointsOfCells points;
    for (const auto* row : ship_road_point_gain_equipment_raw::GetDataList())
        points.emplace(fmt::format("Point_{}_{}", row->rarity, row->star), row->point);
    return points;
}

// Here the first number is the level, not the rarity.
PointsOfCells PointsOfCrewLevels() {
    PointsOfCells points;
    for (const auto* row : ship_road_point_equipment_levelup_raw::GetDataList())
        points.emplace(fmt::format("Point_{}_{}", row->level, row->star), row->point);
    return points;
}

PointsOfCells PointsOfSummons() {
    // The id of the row shown in the first cell: id 20 goes to Point_1 and id 23 to Point_4.
    constexpr int kFirstItem = 20;
    PointsOfCells points;
    for (const auto* row : ship_road_point_build_ship_raw::GetDataList())
        points.emplace(fmt::format("Point_{}", row->id - kFirstItem + 1), row->point);
    return points;
}

PointsOfCells PointsOfShips() {
    PointsOfCells points;
    for (const auto* row : ship_road_point_ship_levelup_raw::GetDataList()) {
        // Each row fills two cells, one for a level and one for a rank: id 5 gives Point_1_5 and
        // Point_2_5.
        points.emplace(fmt::format("Point_1_{}", row->id), row->level_up_point);
        points.emplace(fmt::format("Point_2_{}", row->id), row->rankup_point);
    }
    return points;
}

struct HelpPage {
    std::string url;
    PointsOfCells points;
};

HelpPage PageFor(uint32_t target) {
    switch (target) {
        case protocol::AsraptGainCrew: return {lobby::UI_ShipRoad_Tips_Content1::kUrl, PointsOfGainedCrews()};
        case protocol::AsraptCrewLvup: return {lobby::UI_ShipRoad_Tips_Content2::kUrl, PointsOfCrewLevels()};
        case protocol::AsraptGacha: return {lobby::UI_ShipRoad_Tips_Content3::kUrl, PointsOfSummons()};
        case protocol::AsraptShipTrain: return {lobby::UI_ShipRoad_Tips_Content4::kUrl, PointsOfShips()};
        // AddPage recognizes an unknown target by the empty url.
        default: return {};
    }
}

}  // namespace

void UIHelpShipRoadWindow::Init() {
    UIWindow::Init();
    HideOnClick({mMain->m_Bg, mMain->m_Panel->m_Button_Close});
}

void UIHelpShipRoadWindow::SetActivity(const protocol::ShipRoadActivityInfoConfig* activityConfig) {
    if (!activityConfig) return;
    // Removes the pages of an earlier call, which would otherwise stay above the new ones.
    mMain->m_List->RemoveChildrenToPool();
    auto& introduction = dynamic_cast<lobby::UI_ShipRoad_Tips_Content0&>(
        *mMain->m_List->AddItemFromPool(lobby::UI_ShipRoad_Tips_Content0::kUrl));
    const CommonItemData point(0, static_cast<int>(activityConfig->need_point_id()), 1);
    // An item from the pool can still carry its old text, so it is emptied before the return
    // below.
    introduction.m_Desc->SetText("");
    // Without a known point item there is neither a name nor an icon for the pages, so only the
    // empty introduction remains.
    if (!point.ItemBaseData()) return;
    introduction.m_Desc->SetText(Loc("LOC_SHIP_ROAD_DESC_0", point.LocalizationName()));
    for (const uint32_t target : activityConfig->target()) AddPage(target, point.IconPath());
}

void UIHelpShipRoadWindow::AddPage(uint32_t target, const std::string& icon) {
    const HelpPage help = PageFor(target);
    if (help.url.empty()) return LogError("ShipRoad Target {} is illegal!", target);
    auto& page = dynamic_cast<ui::Component&>(*mMain->m_List->AddItemFromPool(help.url));
    for (ui::Object* child : page.Children())
        if (auto* cell = dynamic_cast<lobby::UI_ShipRoad_Tips_Point*>(child)) {
            const auto points = help.points.find(cell->Name());
            // A cell without a row, or with 0 points, keeps its icon but shows no number.
            const bool hasPoints = points != help.points.end() && points->second != 0;
            cell->m_icon->SetUrl(icon);
            cell->m_title->SetText(hasPoints ? Utils::ToThousand(points->second) : "");
        }
}

WINDOW(UIHelpShipRoadWindow, .layer = UILayerOrder::POP, .blurred = true)
