/*
 * Shows the current priority of a rarity or colour in a list and reports the one that is clicked.
 * Both panels share ShowPriority and add their type and old priority to the number it reports.
 */
#include "ui/common/widgets/filter_sort_panel.h"

#include "base/text.h"
#include "engine/ui/list.h"

namespace common {

namespace {

// The list items are named after their priorities, such as "1".
void ShowPriority(ui::List& list, int priority, const Callback<void(int)>& chosen) {
    // Found by name, so the items may stand in any order.
    list.SetSelectedIndex(list.GetChildIndex(list.GetChild(std::to_string(priority))));
    for (ui::Object* item : list.Children())
        item->onClick.Set(&list, [chosen, item] {
            if (const auto number = ToInt(item->Name())) chosen(*number);
        });
}

}  // namespace

void UI_Filter_SortPanel::InitData(RankUpFilterRarityType type, int priority, PriorityChanged changed) {
    // The old priority is fixed here: with 2 passed in, a click on "1" reports 2 and 1 until
    // InitData is called again.
    ShowPriority(*m_SortList, priority, Unguarded([=](int number) { changed(type, priority, number); }));
}

void UI_Filter_SortPanel_Small::InitData(RankUpFilterColorType type, int priority, PriorityChanged changed) {
    ShowPriority(*m_SortList, priority, Unguarded([=](int number) { changed(type, priority, number); }));
}

}  // namespace common
