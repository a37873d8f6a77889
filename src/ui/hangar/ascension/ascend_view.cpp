/*
 * Runs the page where a ship is ascended by one or more levels at once. The ship and the target
 * level picked in the filter drive everything drawn: the page, the summed costs and the preview of
 * a skill. A click on ascend checks the costs, asks the server, plays the effect, shows the result
 * window and, when that closes, brings the main window back. Skill tips live in a window of their
 * own, whose opening and closing is tracked with flags.
 */
#include "ui/hangar/ascension/ascend_view.h"

#include <algorithm>

#include "config/item_raw.h"
#include "config/loc.h"
#include "config/ship_ascend_raw.h"
#include "config/ship_info_raw.h"
#include "config/system_config.h"
#include "framework/text/number_text.h"
#include "items/item_kinds.h"
#include "protocol/item/item_bag.pb.h"
#include "protocol/ship/ship_levels.pb.h"
#include "scenes/ships/lobby_ship_manager.h"
#include "ui/bag/get_item_window.h"
#include "ui/bag/item_merge_window.h"
#include "ui/common/ask_server.h"
#include "ui/common/skill_tips/common_ship_skill_tips_window.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/hangar/ascension/ascend_completed_window.h"
#include "ui/hangar/attributes/skill_button.h"
#include "ui/hangar/ship_develop_main_window.h"
#include "ui/hangar/upgrade/upgrade_effect.h"
#include "ui/hangar/upgrade/upgrade_stock.h"
#include "ui/lobby/UI_ShipAscend_Consume.h"
#include "ui/lobby/UI_ShipAscend_Main.h"

namespace {

// How long skill tips stay open at least, even if the finger is lifted sooner.
constexpr int kTimeToReadSkillTips = 1000;

}  // namespace

void UIShipAscendView::Init() {
    mMain->m_Buttton_Merge->onClick.Add(this, &UIShipAscendView::OnMergeClcik);
    mMain->m_Button_ShipUpgrade->onClick.Add(this, [this] { OnAscendClick(); });
}

void UIShipAscendView::OnShow() {
    // Normally the closing animation clears this flag. If the page was left before that, the
    // ascend button would ignore clicks from then on.
    mIsPlayingAscendUpAnim = false;
    // A successful merge changes the stock, so the costs have to be drawn again. A failed one
    // changes nothing here.
    Listen(Service<UniversalBagService>().OnMergeItemAckMsgRsp, [this](const protocol::MergeItemAckMsg& answer) {
        if (answer.ret() == protocol::RcOk) RefreshUI();
    });
    RefreshUI();  // the player may have got materials on another screen
}

// The tips are a separate window and wouldn't disappear along with this page.
void UIShipAscendView::OnHide() { HideSkillTips(); }

// The filter is set up before the redraw because costs and tips depend on the target level, which
// arrives through OnAscendFilterChanged. A null ship skips the filter and leads to the NoShip
// page.
void UIShipAscendView::SetShip(const std::shared_ptr<ShipItemData>& ship) {
    mShipItemData = ship;
    RefreshAscendFilter();
    RefreshUI();
}

void UIShipAscendView::RefreshAscendFilter() {
    if (!mShipItemData) return;
    // A ship with 5 stars at level 2 passes 3, 5 and 3. At a level equal to its stars the next
    // level exceeds them, but RefreshUI then shows a page without costs.
    const int next = mShipItemData->AscensionLevel() + 1;
    mMain->m_AscendFliter->InitData(next, mShipItemData->Star(), next,
                                    Guard(this, &UIShipAscendView::OnAscendFilterChanged));
}

void UIShipAscendView::OnAscendFilterChanged(int level) {
    mTargetAscensionLevel = level;
    RefreshUI();
}

// --- Drawing

void UIShipAscendView::RefreshUI() {
    using enum Layout::Page_c1;
    if (!mShipItemData) return mMain->m_c1->SetSelectedPage(NoShip);
    const int level = mShipItemData->AscensionLevel();
    mMain->m_LitStars->SetStars(mShipItemData->Star(), level);
    // The order of these checks decides which page wins. Rarity 1 rules out ascending whatever the
    // level, and a ship at the maximum gets MaxLv even if its level also equals its stars.
    if (mShipItemData->ShipInfoRaw()->rarity == 1) return mMain->m_c1->SetSelectedPage(CannotAscend);
    if (level >= SystemConfig::MaximumRankLevel) return mMain->m_c1->SetSelectedPage(MaxLv);
    // The ascension level can't go beyond the stars: at level 4 with 4 stars the ship has to gain
    // a star first.
    if (level >= mShipItemData->Star()) return mMain->m_c1->SetSelectedPage(NeedRankUp);
    mMain->m_c1->SetSelectedPage(Normal);
    mMain->m_ConsumList->Fill<lobby::UI_ShipAscend_Consume>(GetConsumeItemCount(),
                                                            Guard(this, &UIShipAscendView::ConsumeItemRender));
    SetAscendTips();
}

// The current level is excluded and the target included: from 2 to 4, levels 3 and 4 are gained.
bool UIShipAscendView::IsGained(int ascensionLevel) const {
    return mShipItemData->AscensionLevel() < ascensionLevel && ascensionLevel <= mTargetAscensionLevel;
}

// Asks the bag on each call, so the answer follows the current stock.
bool UIShipAscendView::Cost::IsShort() const {
    return !Service<UniversalBagService>().Data().IsItemCostEnough(item->id, amount);
}

std::vector<UIShipAscendView::Cost> UIShipAscendView::GetConsumeItemCount() const {
    std::vector<Cost> costs;
    const auto add = [&costs](int itemId, int amount) {
        const item_raw* item = item_raw::GetData(itemId);
        // Amounts of the same item are added up, so that IsShort judges the total. Steps of 10 and
        // 20 become one cost of 30; as separate entries, both would pass with only 20 owned. Ids
        // without a config row are dropped, so no cost has a null item.
        const auto known = std::ranges::find(costs, item, &Cost::item);
        if (known != costs.end()) known->amount += amount;
        else if (item) costs.push_back({item, amount});
    };
    const ship_info_raw& kind = *mShipItemData->ShipInfoRaw();
    for (const ship_ascend_raw* step : ship_ascend_raw::GetDataList()) {
        // The table holds steps for all ships, so rarity, colour and level must all match. Several
        // levels gained at once contribute one step after another.
        if (step->ship_rarity != kind.rarity || step->ship_color != kind.color_type || !IsGained(step->ascend_level))
            continue;
        add(step->consume_item1, step->consume_item1_num);
        add(step->consume_item2, step->consume_item2_num);
    }
    return costs;
}

void UIShipAscendView::ConsumeItemRender(lobby::UI_ShipAscend_Consume& entry, const Cost& cost) {
    common::UI_Button_Item_S& card = *entry.m_Button_Item_S_add->m_Button_Item_S;
    // The amount of 1 is just for the icon, whose number is hidden. The text below shows owned and
    // needed.
    card.SetCommonItemData(std::make_shared<UniversalItemData>(cost.item->id, 1));
    card.SetCommonItemTipsType(CommonItemTipsType::None);
    card.SetStyleType(ItemStyleType::NoNum);
    entry.m_ConsumeNum->SetText(
        fmt::format("{}/{}", Utils::ToThousand(Service<UniversalBagService>().Data().GetItemAmount(cost.item->id)),
                    Utils::ToThousand(cost.amount)));
    entry.m_c1->SetSelectedIndex(cost.IsShort());
    // Captures the config row rather than the cost, which is only a reference to an entry of the
    // list being drawn.
    entry.onClick.Add(this, [item = cost.item] { OnConsumeItemClick(item); });
}

void UIShipAscendView::OnConsumeItemClick(const item_raw* item) { UIGetItemWindow::ShowWaysTo({item}, OPType::None); }

void UIShipAscendView::SetAscendTips() {
    using enum lobby::UI_AscendTips::Page_c1;
    lobby::UI_AscendTips& tips = *mMain->m_AscendTips;
    tips.m_Levels->SetText(Loc("LOC_ASCEND_FROM_TO", mShipItemData->AscensionLevel(), mTargetAscensionLevel));
    tips.m_StarList->SetStars(mShipItemData->Star(), mTargetAscensionLevel);
    const auto& skills = mShipItemData->Skills();
    // The preview has room for one skill, so the first in the ship's order that is unlocked or
    // improved within the planned levels is taken.
    const auto skill = std::ranges::find_if(skills, [this](const Skill& each) {
        return IsGained(each->AscensionUnlockLevel()) || IsGained(each->AscensionUpgradeLevel());
    });
    if (skill == skills.end()) return tips.m_c1->SetSelectedPage(Normal);
    // Unlocking goes before improving. If a skill unlocks at 3 and improves at 5, going from 2 to
    // 5 shows it as new.
    if (IsGained((*skill)->AscensionUnlockLevel())) {
        tips.m_c1->SetSelectedPage(NewSkill);
        SetSkillItem(*tips.m_UnlockSkill, *skill, true, false);
    } else {
        tips.m_c1->SetSelectedPage(SkillPromote);
        // The same skill is drawn twice, and only the last argument tells the state before from
        // the state after.
        SetSkillItem(*tips.m_CurrentSkill, *skill, false, false);
        SetSkillItem(*tips.m_AscendedSkill, *skill, false, true);
    }
}

void UIShipAscendView::SetSkillItem(common::UI_Button_ShipInfo_SkillsItem& item, const Skill& skill, bool needsUnlock,
                                    bool isChanged) {
    item.m_SkillName->SetText(skill->SkillName());
    ShowSkill(item, *skill);
    item.m_NeedUnlock->SetSelectedIndex(needsUnlock);
    item.m_WaitAscend->SetSelectedIndex(isChanged);
    item.onTouchBegin.Add(this, [this, skill, isChanged](ui::EventContext& touch) {
        // Capturing the touch lets this item receive the release even if the finger has slid off
        // it. Otherwise the tips could stay open.
        touch.CaptureTouch();
        ShowSkillTips(skill, isChanged);
    });
    item.onTouchEnd.Add(this, &UIShipAscendView::OnSkillItemTouchEnd);
}

// --- Skill tips

void UIShipAscendView::ShowSkillTips(const Skill& skill, bool isChanged) {
    // The tips close once the finger is lifted and the reading time is over, whichever comes last.
    // After a short tap the timer closes them; after a long press the release does.
    mIsSkillItemTouching = mIsShowSkillTips = true;
    mAreSkillTipsRead = false;
    After(kTimeToReadSkillTips, &UIShipAscendView::OnSkillTipsRead);
    UIWindowManager::Instance().ShowWindow<UICommonShipSkillTipsWindow>(
        Guard(this, [this, skill, isChanged](UICommonShipSkillTipsWindow* tips) {
            // The window may arrive after HideSkillTips has run, for example when the page was
            // left meanwhile. It is then hidden at once instead of being filled.
            if (mIsShowSkillTips) tips->SetShipAscendSkill(*skill, true, true, isChanged);
            else tips->Hide();
        }));
}

void UIShipAscendView::OnSkillTipsRead() {
    mAreSkillTipsRead = true;
    if (!mIsSkillItemTouching) HideSkillTips();
}

void UIShipAscendView::OnSkillItemTouchEnd() {
    mIsSkillItemTouching = false;
    if (mAreSkillTipsRead) HideSkillTips();
}

void UIShipAscendView::HideSkillTips() {
    // Clearing the flag while testing it means that only the first call after showing the tips
    // hides the window. Later calls do nothing.
    if (std::exchange(mIsShowSkillTips, false)) UIWindowManager::Instance().HideWindow<UICommonShipSkillTipsWindow>();
}

// --- Ascending

void UIShipAscendView::OnMergeClcik() {
    UIWindowManager::Instance().ShowWindow<UIItemMergeWindow>(
        [](UIItemMergeWindow* merge) { merge->SetData(MergeInfoType::Rank, nullptr); });
}

Task<> UIShipAscendView::OnAscendClick() {
    if (mIsPlayingAscendUpAnim) co_return;
    const std::vector<Cost> costs = GetConsumeItemCount();
    // One item in short supply is enough to stop here. The player is shown where to get the
    // materials, and no request is sent.
    if (std::ranges::any_of(costs, &Cost::IsShort)) {
        std::vector<const item_raw*> items;
        for (const Cost& cost : costs) items.push_back(cost.item);
        co_return UIGetItemWindow::ShowWaysTo(items, OPType::None);
    }
    // Remembered before the request, since the ship may have its new level by the time the result
    // is shown.
    mAscendLevelBefore = mShipItemData->AscensionLevel();
    const auto shipId = static_cast<uint32_t>(mShipItemData->Id());
    // The server is told the number of steps, not the target: from 2 to 4 sends 2.
    const int steps = mTargetAscensionLevel - mAscendLevelBefore;
    if (!co_await AskServer(Service<ShipBagService>().SendShipAscendMsg(shipId, steps))) co_return;
    mIsPlayingAscendUpAnim = true;
    mMain->m_HideRedTips->Play();
    // The result has to wait for the main window's animation, so ShowResult is passed as its
    // callback.
    if (auto* window = UIShipDevelopMainWindow::Current())
        window->PlayWindowAnimation(true, Guard(this, &UIShipAscendView::ShowResult));
    PlayUpgradeEffect(LobbyShipEffectType::AscendUp);
}

void UIShipAscendView::ShowResult() {
    UIWindowManager::Instance().ShowWindow<UIShipAscendCompletedWindow>(
        Guard(this, [this](UIShipAscendCompletedWindow* result) {
            result->SetWindow(mShipItemData.get(), mAscendLevelBefore);
            result->OnAscendCompleteListener.Add(this, &UIShipAscendView::OnAscendCompleteFadeOut);
        }));
    // Setting the same ship again makes the filter start from the new level and redraws the page
    // behind the result window.
    SetShip(mShipItemData);
}

void UIShipAscendView::OnAscendCompleteFadeOut() {
    // Clicks on ascend are accepted again only after this second animation has ended, so a new
    // ascension can't start while the main window is still returning.
    if (auto* window = UIShipDevelopMainWindow::Current())
        window->PlayWindowAnimation(false, Guard(this, [this] { mIsPlayingAscendUpAnim = false; }));
    mMain->m_ShowRedTips->Play();
}

SHIP_PAGE(UIShipAscendView, Ascension)
