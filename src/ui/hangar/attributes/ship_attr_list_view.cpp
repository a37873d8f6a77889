/*
 * Builds a ship's details from blocks in one pooled list. SetShip stores the ship and empties the
 * list, and the other setters then add or refill blocks in the order they are called. Without a
 * ship, the blocks that depend on it are still added, but stay empty. Base attributes are animated
 * through mAttrChangeEffects, and clicks on upgrade items are passed on as events. ResizeToFit
 * belongs after the last block, since it takes over the list's size at that moment.
 */
#include "ui/hangar/attributes/ship_attr_list_view.h"

#include <algorithm>

#include "config/attribute_raw.h"
#include "config/attribute_text.h"
#include "config/l_ship_skills_raw.h"
#include "config/loc.h"
#include "config/ship_info_raw.h"
#include "config/ship_special_attributes_raw.h"
#include "framework/text/number_text.h"
#include "items/item_kinds.h"
#include "items/item_packages.h"
#include "services/hangar/ship_hints.h"
#include "ui/common/UI_Button_ShipInfo_SkillsItem.h"
#include "ui/common/UI_Button_ShipWithXp.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/hangar/attributes/attributes_info_window.h"
#include "ui/hangar/attributes/ship_skill_levels.h"
#include "ui/hangar/attributes/skill_button.h"
#include "ui/hangar/upgrade/consume_strip.h"
#include "ui/hangar/upgrade/upgrade_stock.h"
#include "ui/lobby/UI_AttrRow.h"
#include "ui/lobby/UI_ShipAttrList.h"
#include "ui/lobby/UI_ShipAttributes.h"
#include "ui/lobby/UI_ShipRankUpConsume.h"
#include "ui/lobby/UI_ShipSkills.h"
#include "ui/lobby/UI_ShipTrait.h"

// Takes a block from the pool by its URL. The cast throws std::bad_cast if the URL yields another
// type.
template <class Block>
Block& UIShipAttrListView::Append() {
    return dynamic_cast<Block&>(*mMain->m_list->AddItemFromPool(Block::kUrl));
}

// Returns the first block of this type, or appends one. A repeated call therefore refills its
// block in place. SetSkillLvUpItems and SetShipLvUpItems use the same type and so share one strip:
// the later call replaces the earlier content.
template <class Block>
Block& UIShipAttrListView::AppendOnce() {
    for (int i = 0; i < mMain->m_list->ItemCount(); ++i)
        if (auto* block = dynamic_cast<Block*>(mMain->m_list->ItemAt(i))) return *block;
    return Append<Block>();
}

void UIShipAttrListView::SetShip(const std::shared_ptr<ShipItemData>& ship) {
    mShipItemData = ship;
    mMain->m_list->RemoveChildrenToPool();
}

void UIShipAttrListView::ResizeToFit() {
    mMain->m_list->ResizeToFit();
    mMain->SetSize(mMain->m_list->Size());
}

void UIShipAttrListView::SetSkills() {
    using Button = common::UI_Button_ShipInfo_SkillsItem;
    const auto skills = mShipItemData ? SkillsAsShown(*mShipItemData) : ShipItemData::SkillList{};
    // Five skills get a side of 92 each, six get 74. SkillsAsShown returns at most eight.
    const float side = skills.size() > 5 ? 74 : 92;  // smaller buttons fit more than five skills into one row
    Append<lobby::UI_ShipSkills>().m_Skills->Fill<Button>(
        skills, Unguarded([side](Button& button, const std::shared_ptr<ShipSkillData>& skill) {
            button.SetSize({side, side});
            ShowSkill(button, *skill);
            button.m_SkillName->SetText(skill->SkillName());
            button.onClick.Add(&button, [skill] { ShowSkillTips(skill); });
        }));
}

void UIShipAttrListView::SetBaseAttributes(bool showAttrTips, bool showAttrDetail) {
    using Page = lobby::UI_ShipAttributes::Page_c1;
    mShowAttrDetail = showAttrDetail;
    auto& block = AppendOnce<lobby::UI_ShipAttributes>();
    block.m_Button_I->onClick.Add(this, &UIShipAttrListView::OnClickAttrTips);
    block.m_c1->SetSelectedPage(!mShipItemData ? Page::none : showAttrTips ? Page::tips : Page::plain);
    const auto& shown = attribute_raw::GetShowInShipViewAttrRawList();
    ui::List& rows = *block.m_List_Attributes;
    // Without a ship there are no rows, so the loop below never dereferences the null pointer.
    rows.SetItemCount(mShipItemData ? static_cast<int>(shown.size()) : 0);
    for (int i = 0; i < rows.ItemCount(); ++i) {
        auto& row = dynamic_cast<lobby::UI_AttrRow&>(*rows.ItemAt(i));
        const EnumShipInfoAttr type = Attributes::IntToEnum(shown[i]->id);
        row.m_Name->SetText(HotfixUtils::GetAttrLocName(type));
        mAttrChangeEffects.Show({type, shown[i]->show_type, mShipItemData->GetShipBaseAttribute(type)}, *row.m_Value);
    }
    // Play comes after the loop because Show only prepares the rows; one tween then moves them
    // together.
    if (mShipItemData) mAttrChangeEffects.Play();
}

void UIShipAttrListView::OnClickAttrTips() {
    if (mShipItemData) UIAttributesInfoWindow::ShowFor(mShipItemData, mShowAttrDetail);
}

// --- Blocks about the ship's development

void UIShipAttrListView::SetLvSkills(bool showSkillAura) {
    Append<lobby::UI_ShipSkillLv>().SetLvSkills(mShipItemData.get(), showSkillAura);
}

void UIShipAttrListView::SetShipRankUpConsume(int rank) {
    ui::List& costs = *AppendOnce<lobby::UI_ShipRankUpConsume>().m_list;
    // Old costs go first, so a missing ship or price leaves the list empty instead of showing the
    // previous rank's costs.
    costs.RemoveChildrenToPool();
    const item_package_raw* price =
        mShipItemData ? mShipItemData->ShipInfoRaw()->GetUpgradeRankCostPackageRaw(rank) : nullptr;
    if (!price) return;
    for (const auto& item : GetNeedConsumeItemList(*price, 1)) mCostAdapter.SetData(*costs.AddItemFromPool(), item);
}

void UIShipAttrListView::SetRankSpecialAttributes(const ShipSpecialAttribute& trait) {
    auto& block = Append<lobby::UI_ShipTrait>();
    block.m_Loader->SetUrl(trait.Icon());
    // The trait's name goes into m_attrsitemname, while m_title holds its description.
    block.m_attrsitemname->SetText(Loc<l_ship_skills_raw>(trait.SpecialAttributesRaw->name));
    block.m_title->SetText(Loc<l_ship_skills_raw>(trait.SpecialAttributesRaw->desc));
}

// The number of open slots comes from the ship argument, which may be null and then opens none.
// marksNext depends on the ship given to SetShip instead.
void UIShipAttrListView::SetSkillLvUpItems(const ShipItemData* ship, bool isHasAvaEatSkillItems,
                                           const CommonItemList& items) {
    const ConsumeSlots slots{.count = Need(role_init_raw::RoleInitData(), "row of new players").skill_upgrade_limit,
                             .open = ship && isHasAvaEatSkillItems ? GetAvaSkillUpCount(*ship) : 0,
                             .marksNext = mShipItemData != nullptr};
    AppendOnce<lobby::UI_SkillConsume>().Show(
        items, slots,
        Guard(this, [this](const std::shared_ptr<CommonItemData>& item) { onSkillLvUpItemClick.Raise(item); }));
}

// Shows at most count ships: with 5 slots and 7 ships, the last two are left out. Without
// hasAvaShipEat no ship is shown and no slot is open. At the maximum level the given ships still
// appear, but no slot is open.
void UIShipAttrListView::SetShipLvUpItems(bool isLevelMax, bool hasAvaShipEat, const ShipItemList& ships) {
    auto& strip = AppendOnce<lobby::UI_SkillConsume>();
    const int count = UpgradeSlotCount();
    strip.m_list->RemoveChildrenToPool();
    for (const auto& ship : ships) {
        if (!hasAvaShipEat || strip.m_list->ItemCount() == count) break;
        auto& cell = dynamic_cast<common::UI_Button_ShipWithXp&>(
            *strip.m_list->AddItemFromPool(common::UI_Button_ShipWithXp::kUrl));
        cell.m_ShipCard_S->SetCommonItemData(ship);
        cell.m_ShipCard_S->SetCommonItemTipsType(CommonItemTipsType::None);
        cell.m_ProvideXp->SetText(Loc("LOC_XP_TIP", Utils::ToThousand(ship->LevelRankAttribute().GetProvideExp())));
        // The handler holds its own pointer to the ship, so it doesn't depend on the caller's list
        // staying alive.
        cell.onClick.Add(this, [this, ship] { onShipLvUpItemClick.Raise(ship); });
    }
    // Follows the loop, so that the empty slots come after the ships.
    strip.AddEmptySlots(
        {.count = count, .open = hasAvaShipEat && !isLevelMax ? count : 0, .marksNext = mShipItemData != nullptr});
}
