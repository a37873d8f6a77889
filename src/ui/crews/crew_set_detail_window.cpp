/*
 * Lists crew sets and their bonuses in a popup panel and marks the tiers that are reached.
 * SetCrew, SetData and SetSetType each fill the list from a different source but follow one order:
 * reset the position, return old entries to the pool, add new ones, then call FitEntries, which
 * derives the panel's height from them. SetPosition must come after these calls, since they move
 * the panel back to its initial place.
 */
#include "ui/crews/crew_set_detail_window.h"

#include <algorithm>
#include <set>

#include "config/crews_info_raw.h"
#include "config/crews_set_info_raw.h"
#include "config/loc.h"
#include "services/crews/crew_service.h"
#include "services/service_manager.h"
#include "ui/crews/crew_texts.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/lobby/UI_SetDesc.h"
#include "ui/lobby/UI_SetDetailPopWindow.h"
#include "ui/lobby/UI_SetInfo_Item.h"
#include "ui/lobby/UI_Variable_SetInfo_Item.h"

namespace {

using TieredSet = lobby::UI_Variable_SetInfo_Item;

std::string TierText(const crews_set_info_raw& tier) {
    return Loc("LOC_CREW_SET_NUM_WITH_DESC", tier.crews_bonus, CrewSetBonusText(tier));
}

template <class Entry>
Entry& AddSetEntry(ui::List& sets, int setType) {
    auto& entry = dynamic_cast<Entry&>(*sets.AddItemFromPool(Entry::kUrl));
    // The new entry is already counted, so the first one sees a count of 1.
    entry.m_c1->SetSelectedPage(sets.ChildCount() > 1 ? Entry::Page_c1::following : Entry::Page_c1::first);
    entry.m_SetIconLoader->SetUrl(CrewSetIconUrl(setType));
    entry.m_SetName->SetText(CrewSetName(setType));
    return entry;
}

// Returns how many crews the set's highest active bonus requires.
int HighestTierReached(const std::vector<CrewSetInfo>& infos, int setType) {
    // A set can occur in several infos, so all are scanned. Active tiers for 2 and 4 crews give 4;
    // a set with no active tier gives 0.
    int members = 0;
    for (const CrewSetInfo& info : infos)
        if (info.SetType == setType)
            for (const crews_set_info_raw* tier : info.SetInfoRawList) members = std::max(members, tier->crews_bonus);
    return members;
}

}  // namespace

void UICrewSetDetailWindow::ShowFor(const std::shared_ptr<CrewItemData>& crew) {
    // The callback shares ownership of the crew, which therefore lives at least until the callback
    // has used it.
    UIWindowManager::Instance().ShowWindow<UICrewSetDetailWindow>(
        Unguarded([crew](UICrewSetDetailWindow* window) { window->SetCrew(*crew); }));
}

void UICrewSetDetailWindow::Init() {
    UIWindow::Init();
    HideOnClick({mMain->m_Shade});
    // Has to be read before anything moves the panel, as ResetPosition returns to this point.
    mInitPos = mMain->m_SetDetailPanel->Position();
}

void UICrewSetDetailWindow::OnBlankClicked(ui::EventContext& context) {
    if (!mMain->m_SetDetailPanel->Contains(context.position)) Hide();
}

ui::List& UICrewSetDetailWindow::Sets() const { return *mMain->m_SetDetailPanel->m_list; }

void UICrewSetDetailWindow::SetCrew(const CrewItemData& crew) {
    ResetPosition();
    Sets().RemoveChildrenToPool();
    const int setType = crew.CrewsInfoRaw()->set_type;
    // Null when there are no ship crews to count; every tier that needs a crew then shows as not
    // reached.
    const CrewList* aboard = Service<CrewService>().GetShipCrews(crew.ShipId());
    AddTieredSet(setType, aboard ? HighestTierReached(CrewItemData::GetSetInfos(*aboard), setType) : 0);
    FitEntries();
}

void UICrewSetDetailWindow::SetData(std::any data) {
    constexpr size_t kMostExpanded = 2;
    ResetPosition();
    const auto* infos = std::any_cast<std::vector<CrewSetInfo>>(&data);
    if (!infos || infos->empty()) return;
    Sets().RemoveChildrenToPool();
    // A tiered entry lists all tiers of its set, so later infos of the same set are skipped.
    // HighestTierReached still takes them into account.
    std::set<int> shown;
    for (const CrewSetInfo& info : *infos) {
        if (info.SetBonusType == CrewSetBonusType::MULTI_CREWS_ONE_BONUS) {
            AddOneTierSet(info);
        } else if (shown.insert(info.SetType).second) {
            TieredSet& entry = AddTieredSet(info.SetType, HighestTierReached(*infos, info.SetType));
            // The limit counts infos, not entries: three infos start collapsed even if two belong
            // to the same set.
            if (infos->size() > kMostExpanded) entry.m_c2->SetSelectedPage(TieredSet::Page_c2::collapsed);
            MakeFoldable(entry);
        }
    }
    FitEntries();
}

void UICrewSetDetailWindow::SetSetType(int setType, bool needVariableSetAttributeShow) {
    const auto& tiers = crews_set_info_raw::GetCrewsSetListBySetType(setType);
    if (tiers.empty()) return;
    ResetPosition();
    Sets().RemoveChildrenToPool();
    // With tiers for 2 and 4 crews neither reach value marks a tier; a reach of 1 marks only those
    // that a single crew satisfies.
    if (CrewSetTierCount(setType) == 1) AddOneTierSet({.SetType = setType, .SetInfoRawList = {tiers.front()}});
    else MakeFoldable(AddTieredSet(setType, needVariableSetAttributeShow ? 1 : 0));
    FitEntries();
}

void UICrewSetDetailWindow::AddOneTierSet(const CrewSetInfo& info) {
    auto& entry = AddSetEntry<lobby::UI_SetInfo_Item>(Sets(), info.SetType);
    if (!info.SetInfoRawList.empty()) entry.m_SetDesc->m_title->SetText(TierText(*info.SetInfoRawList.front()));
}

TieredSet& UICrewSetDetailWindow::AddTieredSet(int setType, int reach) {
    using Line = lobby::UI_SetDesc;
    auto& entry = AddSetEntry<TieredSet>(Sets(), setType);
    entry.m_c2->SetSelectedPage(TieredSet::Page_c2::expanded);
    // A copy, so that sorting doesn't touch the config's own list. The sort puts the smallest
    // requirement first, and that tier gets the "first" page.
    auto tiers = crews_set_info_raw::GetCrewsSetListBySetType(setType);
    std::ranges::stable_sort(tiers, {}, &crews_set_info_raw::crews_bonus);
    entry.m_list->Fill<Line>(
        tiers, Unguarded([tiers, reach](Line& line, crews_set_info_raw* const& tier) {
            line.m_title->SetText(TierText(*tier));
            line.m_c1->SetSelectedPage(tier == tiers.front() ? Line::Page_c1::first : Line::Page_c1::following);
            // With a reach of 4, the tiers for 2 and 4 crews are marked and the one for 6 stays
            // open.
            line.m_c2->SetSelectedPage(reach >= tier->crews_bonus ? Line::Page_c2::reached : Line::Page_c2::open);
        }));
    // FitEntries reads this list's height, so it must be right before then.
    entry.m_list->ResizeToFit();
    return entry;
}

void UICrewSetDetailWindow::MakeFoldable(TieredSet& entry) {
    entry.onClick.Add(this, [this, &entry] {
        // Swaps pages 0 and 1. The entry's height changes with the page, so the whole panel is
        // fitted again.
        entry.m_c2->SetSelectedIndex(1 - entry.m_c2->SelectedIndex());
        FitEntries();
    });
}

void UICrewSetDetailWindow::FitEntries() {
    // Only tiered entries change height. With a source height of 60 and a list of 90, an entry is
    // 150 high expanded and 60 collapsed.
    for (ui::Object* child : Sets().Children())
        if (auto* entry = dynamic_cast<TieredSet*>(child))
            entry->SetHeight(entry->SourceSize().y + (entry->m_list->IsShownByPages() ? entry->m_list->Height() : 0));
    Sets().ResizeToFit();
    // The list's offset from the top is repeated below it: a height of 300 at offset 20 makes the
    // panel 340 high.
    mMain->m_SetDetailPanel->SetHeight(Sets().Height() + 2 * Sets().Y());
}

void UICrewSetDetailWindow::SetPosition(const ui::Object& target) {
    constexpr float kGap = 10;
    ui::Object& panel = *mMain->m_SetDetailPanel;
    // Converts the target's bounds to this window's coordinates, in which the panel is placed.
    const Rect place = target.TransformRect(target.Bounds(), *mMain);
    // Half the panel's width is added because the position is treated as its centre. A target at x
    // 100, 50 wide, and a panel 200 wide give 260, so the panel's left edge is at 160, 10 beyond
    // the target.
    panel.SetPosition(place.x + place.width + kGap + panel.Width() * 0.5f, place.y + place.height * 0.5f);
}

void UICrewSetDetailWindow::ResetPosition() { mMain->m_SetDetailPanel->SetPosition(mInitPos); }

WINDOW(UICrewSetDetailWindow, .layer = UILayerOrder::POP)
