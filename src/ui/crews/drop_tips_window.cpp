/*
 * Fills a popup with the crews or accessories that match one set, slot and rarity within a star
 * range. SetData starts from a campaign level and SetAccessoryGenerate from a generation rule;
 * both set the page and title, then go through SetCrewItemList or SetAccessoryItemList to
 * ShowKinds, which fills the list and fits the panel to it. A row shows values at level 0 and at
 * the highest level, read from two items built just for display. Init must have stored the panel
 * before data is set.
 */
#include "ui/crews/drop_tips_window.h"

#include <algorithm>

#include "config/campaign_info_raw.h"
#include "config/campaign_level_raw.h"
#include "config/crew_generation_raw.h"
#include "config/crews_info_raw.h"
#include "config/l_levels_raw.h"
#include "config/loc.h"
#include "config/special_action_info_raw.h"
#include "config/special_action_level_raw.h"
#include "items/crew_item_data.h"
#include "items/item_kinds.h"
#include "protocol/ship/ship.pb.h"
#include "ui/campaign/level_select_proxy.h"
#include "ui/common/items/button_utils.h"
#include "ui/crews/crew_texts.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/lobby/UI_DropTips_AttrItem.h"
#include "ui/lobby/UI_DropTips_CrewItem.h"
#include "ui/lobby/UI_DropTips_Main_Transition.h"

namespace {

using DropMode = lobby::UI_DropTips_Main::Page_c1;

constexpr int kMostRows = 4;  // above this, the list scrolls

// Both star limits are inclusive: with 3 and 5, kinds of 3, 4 and 5 stars stay. The result is in
// ascending star order, which SetAccessoryItemList depends on to remove duplicates.
std::vector<crews_info_raw*> KindsThatDrop(int setType, int slot, int rarity, int minStar, int maxStar) {
    std::vector<crews_info_raw*> kinds = crews_info_raw::GetCrewsListBySet(setType);
    std::erase_if(kinds, [=](const crews_info_raw* kind) {
        return kind->slot != slot || kind->rarity != rarity || kind->star < minStar || kind->star > maxStar;
    });
    std::ranges::stable_sort(kinds, {}, &crews_info_raw::star);
    return kinds;
}

// Gives the item each main attribute type that its kind lists, so that a row can show the full
// choice.
std::shared_ptr<CrewItemData> WithAllMainAttributes(const crews_info_raw& kind, int level) {
    protocol::CrewInfo info;
    info.set_cfg_id(kind.id);
    info.set_lv(level);
    for (const int type : kind.main_attr_type) info.add_main_attrs_type(type);
    return std::make_shared<CrewItemData>(info);
}

void ShowDropRow(lobby::UI_DropTips_CrewItem& row, const crews_info_raw& kind, bool isAccessory) {
    const auto first = WithAllMainAttributes(kind, 0), last = WithAllMainAttributes(kind, kind.level_max);
    row.m_kind->SetSelectedIndex(isAccessory);
    if (isAccessory) {
        // Accessory slots are numbered after the crew slots, so slot CrewSlotCount + 1 selects
        // page 0 and CrewSlotCount + 2 selects page 1.
        row.m_Badge->m_slot->SetSelectedIndex(kind.slot - crews_info_raw::CrewSlotCount - 1);
        UI_Button_Utils::ShowStars(*row.m_Badge->m_Star, *row.m_Badge, kind.star);
    } else {
        row.m_Crew->SetCommonItemData(first);
        row.m_Crew->SetCommonItemTipsType(CommonItemTipsType::None);
    }
    const int count = static_cast<int>(first->MainAttrList().size());
    row.m_attributes->SetSelectedIndex(count < 2);
    row.m_AttrList->SetItemCount(count);
    for (int i = 0; i < count; ++i) {
        const CrewAttribute& attribute = first->MainAttrList()[i];
        auto& line = dynamic_cast<lobby::UI_DropTips_AttrItem&>(*row.m_AttrList->GetChildAt(i));
        std::string name = attribute.GetAttrTitle();
        if (attribute.IsPercentAttrAddValue()) name += '%';
        line.m_Name->SetText(name);
        line.m_MaxLevel->SetText(Loc("LOC_LVL", kind.level_max));
        line.m_Value->SetText(attribute.GetAttrValueText());
        // Both items were built from the same type list, so index i is expected to mean the same
        // attribute in each; at() throws if the second list is shorter.
        line.m_MaxValue->SetText(last->MainAttrList().at(i).GetAttrValueText());
        line.m_shade->SetSelectedIndex(i % 2);
    }
}

}  // namespace

void UIDropTipsMainWindow::Init() {
    UIWindow::Init();
    EnableTouchableOnPlayTransition = true;
    mPanel = mMain->m_DropTips_Main;
    mMain->onClick.Add(this, &UIDropTipsMainWindow::OnWindowClick);
    HideOnClick({mMain->m_Bg, mPanel->m_Frame->m_Button_Close});
}

void UIDropTipsMainWindow::OnWindowClick(ui::EventContext& context) {
    if (!mPanel->Contains(context.position)) Hide();
}

void UIDropTipsMainWindow::SetData(std::any data) {
    // The pointer form of any_cast gives null for another type instead of throwing, so such data
    // leaves the window as it was.
    const auto* model = std::any_cast<CampaignLevelItemModel>(&data);
    if (!model) return;
    const campaign_level_raw& level = *model->CampaignLevelRaw;
    const auto& chapter = Need(campaign_info_raw::GetData(level.campaign), "chapter of a level");
    const crews_info_raw& shown = *dynamic_cast<CrewItemData&>(*model->CrewItemData).CrewsInfoRaw();
    mPanel->m_c1->SetSelectedPage(DropMode::crews);
    mPanel->m_Frame->m_title->SetText(Loc("LOC_CAMPAIGN_DROP_TIPS_TITLE", chapter.LocName(), level.LocName()));
    SetCrewItemList(shown.set_type, shown.slot, shown.rarity, level.rarity_min, level.rarity_max);
}

void UIDropTipsMainWindow::SetAccessoryGenerate(const special_action_level_raw* level,
                                                const GenerationCrewItemData& generation) {
    const crew_generation_raw& rule = Need(generation.CrewGenerationRaw(), "rule of a random accessory");
    mPanel->m_c1->SetSelectedPage(level ? DropMode::accessoriesOfLevel : DropMode::accessories);
    if (level) {
        const auto& action = Need(special_action_info_raw::GetData(level->campaign), "action of a level");
        mPanel->m_Frame->m_title->SetText(
            Loc("LOC_CAMPAIGN_DROP_TIPS_TITLE", Loc<l_levels_raw>(action.name), Loc<l_levels_raw>(level->name)));
    } else {
        mPanel->m_Frame->m_title->SetText(Loc("LOC_ACCESSORY_DROP_TIPS_LEFT_TITLE"));
    }
    // The first and last entries serve as the limits, so the rule's stars must be in ascending
    // order: 3, 4, 6 gives 3 to 6. An empty list gives 0 for both.
    const int minStar = rule.star.empty() ? 0 : rule.star.front(), maxStar = rule.star.empty() ? 0 : rule.star.back();
    mPanel->m_star6->SetText(std::to_string(minStar));
    SetAccessoryItemList(rule.set_type.at(0), rule.slot.at(0), rule.rarity.at(0), minStar, maxStar);
}

void UIDropTipsMainWindow::SetCrewItemList(int setType, int slot, int rarity, int minStar, int maxStar) {
    mPanel->m_SetIcon->SetUrl(CrewSetIconUrl(setType));
    mPanel->m_SetName->SetText(CrewSetName(setType));
    ShowKinds(KindsThatDrop(setType, slot, rarity, minStar, maxStar), false, slot, minStar, maxStar);
}

// Shows only one accessory per star rank, because those of different nations look the same in this window.
void UIDropTipsMainWindow::SetAccessoryItemList(int setType, int slot, int rarity, int minStar, int maxStar) {
    std::vector<crews_info_raw*> kinds = KindsThatDrop(setType, slot, rarity, minStar, maxStar);
    // Going backwards, std::unique keeps the last kind of each star rank and packs the survivors
    // at the end of the vector, so the front is what gets erased. Kinds A3, B3, C4, D4 leave B3,
    // D4. Equal ranks must be adjacent, which the sort guarantees.
    kinds.erase(kinds.begin(), std::unique(kinds.rbegin(), kinds.rend(), [](const auto* a, const auto* b) {
                                   return a->star == b->star;
                               }).base());
    ShowKinds(kinds, true, slot, minStar, maxStar);
}

void UIDropTipsMainWindow::ShowKinds(const std::vector<crews_info_raw*>& kinds, bool areAccessories, int slot,
                                     int minStar, int maxStar) {
    mPanel->m_Rarity_Min->SetText(std::to_string(minStar));
    mPanel->m_Rarity_Max->SetText(std::to_string(maxStar));
    mPanel->m_SlotName->SetText(CrewSlotName(slot));
    ui::List& list = *mPanel->m_DropList;
    // Height of the panel apart from the list, measured before the list is resized. With a panel
    // of 500 and a list of 300 it is 200, so a list resized to 150 gives a panel of 350.
    const float around = mPanel->Height() - list.Height();
    list.Fill<lobby::UI_DropTips_CrewItem>(
        kinds, Unguarded([kinds, areAccessories](lobby::UI_DropTips_CrewItem& row, const crews_info_raw* kind) {
            // Comparing pointers gives the first row page 0 and the others page 1; front() is
            // valid because a row exists only for an element of kinds.
            row.m_place->SetSelectedIndex(kind != kinds.front());
            ShowDropRow(row, *kind, areAccessories);
        }));
    list.ResizeToFit(kMostRows);
    mPanel->SetHeight(around + list.Height());
}

WINDOW(UIDropTipsMainWindow, .layer = UILayerOrder::POP, .blurred = true)
