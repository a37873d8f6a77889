#include "ui/hangar/upgrade/ship_change_rows.h"

#include <cmath>
#include <limits>

#include "config/attribute_raw.h"
#include "config/attribute_text.h"
#include "config/loc.h"
#include "config/ship_info_raw.h"
#include "engine/ui/controller.h"
#include "engine/ui/graph.h"
#include "engine/ui/text.h"
#include "items/ship_item_data.h"
#include "ui/common/list_transition_controller.h"
#include "ui/common/ui_effect.h"
#include "ui/lobby/UI_ShipAttrChangeItem.h"
#include "ui/lobby/UI_ShipLvChangeItem.h"

namespace {

void AddIfChanged(std::vector<ShipChange>& changes, EnumShipInfoAttr type, const attribute_raw& row,
                  const ShipItemData& beforeShip, const ShipItemData& afterShip) {
    const float before = beforeShip.GetShipBaseAttribute(type), now = afterShip.GetShipBaseAttribute(type);
    const float tolerance =
        std::max(1e-6f * std::max(std::abs(before), std::abs(now)), 8 * std::numeric_limits<float>::denorm_min());
    if (std::abs(now - before) < tolerance) return;
    changes.push_back({HotfixUtils::GetAttrLocName(type), HotfixUtils::GetAttrValueText(before, row.show_type, true),
                       HotfixUtils::GetAttrValueText(now, row.show_type, true), now < before});
}

template <class Row>
void AddChangeRow(ui::List& list, const ShipChange& change, ListTransitionController* transitions) {
    const auto sparkle = [](ui::Object& row) {
        ui::Graph* holder = dynamic_cast<Row&>(row).m_Holder;
        ShowUIEffect(*holder, "Ships_Propertypromotion",
                     Guard(holder, [holder](SceneObject&) { holder->SetVisible(true); }));
    };
    auto& row = dynamic_cast<Row&>(transitions ? *transitions->AddItemFromPool(Row::kUrl, Unguarded(sparkle))
                                               : *list.AddItemFromPool(Row::kUrl));
    if (!transitions) row.m_Holder->SetVisible(false);
    row.m_IsDecrease->SetSelectedIndex(change.isDecrease);
    row.m_AttrName->SetText(change.name);
    row.m_NumBefore->SetText(change.before);
    row.m_NumNow->SetText(change.now);
}

}  // namespace

ShipChange LevelChange(int before, int now) {
    return {Loc("LOC_LEVEL"), std::to_string(before), std::to_string(now), now < before};
}

std::vector<ShipChange> ChangedAttributes(const ShipItemData& before, const ShipItemData& after) {
    std::vector<ShipChange> changes;
    for (const ShipUpgradeAttrInfo& info : after.ShipInfoRaw()->GetUpgradeAttrInfoList())
        AddIfChanged(changes, info.AttrType, *info.AttributeRaw, before, after);
    return changes;
}

std::vector<ShipChange> ChangedBasicAttributes(const ShipItemData& before, const ShipItemData& after) {
    constexpr int kIdOfFirstAttribute = 1000;
    std::vector<ShipChange> changes;
    for (const attribute_raw* row : attribute_raw::GetBasicAttrRawList())
        AddIfChanged(changes, static_cast<EnumShipInfoAttr>(row->id - kIdOfFirstAttribute), *row, before, after);
    return changes;
}

void ShowShipChanges(ui::List& list, const std::optional<ShipChange>& level, const std::vector<ShipChange>& attributes,
                     ListTransitionController* transitions) {
    if (transitions) transitions->RemoveChildrenToPool();
    else list.RemoveChildrenToPool();
    if (level) AddChangeRow<lobby::UI_ShipLvChangeItem>(list, *level, transitions);
    for (const ShipChange& change : attributes) AddChangeRow<lobby::UI_ShipAttrChangeItem>(list, change, transitions);
    list.ResizeToFit();
}
