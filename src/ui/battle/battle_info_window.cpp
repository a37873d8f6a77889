/*
 * Fills two columns, one for each side, with an entry for each ship on the battlefield, and keeps
 * them current while the battle goes on. A BattleInfoItem ties a ship to its entry: buff and death
 * events make it redraw the entry and then call back to the window, which fits the column heights
 * again. At the start of a round, RefreshBattleInfo drops all items and builds new ones. The
 * window also takes camera control from the player while it is open.
 */
#include "ui/battle/battle_info_window.h"

#include "battle/battle.h"
#include "config/change_attributes_raw.h"
#include "items/ship_item_data.h"
#include "ui/battle/UI_Battle_Info_List.h"
#include "ui/battle/UI_Battle_Info_Main_Transition.h"
#include "ui/battle/UI_Battle_Ship_Info.h"
#include "ui/battle/UI_BuffInfo_Item.h"
#include "ui/common/skill_tips/skill_buffs.h"
#include "ui/framework/ui_window_manager.h"

namespace {

// Returns the buff's first change, such as "+50%", or an empty text if the change is no percentage.
std::string ValueText(const buff_info_raw& buff) {
    // Only the first change counts. A value is a fraction: 0.5 gives "+50%", and -0.125 gives
    // "-12.5%" with the minus sign of the number itself.
    const auto* change =
        buff.change_attributes.empty() ? nullptr : change_attributes_raw::GetData(buff.change_attributes[0]);
    if (!change || !change->IsPercentValue()) return "";
    return fmt::format("{}{:g}%", change->value > 0 ? "+" : "", change->value * 100);
}

}  // namespace

// --- A ship

void BattleInfoItem::SetItem(ShipObject& ship, battle::UI_Battle_Ship_Info& entry, bool isEnemy,
                             Callback<void()> onUIRefresh) {
    mShipObject = &ship;
    mUIBattleInfoItem = &entry;
    mIsEnemy = isEnemy;
    mOnUIRefresh = std::move(onUIRefresh);
    // Needs the fields above, including the callback, which RefreshItem calls at its end.
    RefreshItem();
    BattleBuffManager& buffs = ship.BuffManager();
    buffs.OnAddBuffListener.Add(this, &BattleInfoItem::OnAddBuff);
    buffs.OnUpdateBuffListener.Add(this, &BattleInfoItem::OnUpdateBuff);
    buffs.OnRemoveBuffListener.Add(this, &BattleInfoItem::OnRemoveBuff);
    Hub().OnShipDeadListener.Add(this, &BattleInfoItem::OnShipDead);
    ship.SkillManager().OnUpdateVirtualBuffListener.Add(this, &BattleInfoItem::OnUpdateVirtualBuff);
    ship.SkillManager().OnRemoveVirtualBuffListener.Add(this, &BattleInfoItem::OnRemoveVirtualBuff);
}

void BattleInfoItem::OnShipDead(ShipObject* ship, ShipObject*) {
    // The hub reports the death of any ship, while the buff events come from this ship's own
    // managers.
    if (ship == mShipObject) RefreshItem();
}

void BattleInfoItem::RefreshItem() {
    using Page = battle::UI_Battle_Ship_Info::Page_c1;
    battle::UI_Battle_Ship_Info& entry = *mUIBattleInfoItem;
    entry.m_ShipCard->SetCommonItemData(mShipObject->Data().SharedItem());
    entry.m_ShipCard->SetCommonItemTipsType(CommonItemTipsType::None);
    const bool hasBuffs = !mShipObject->BuffManager().GetAllBuffList().empty() ||
                          (!mIsEnemy && !mShipObject->SkillManager().GetAllVirtualBuffList().empty());
    // Sunk comes first, so a dead ship shows no buffs even if some are still in its list.
    const Page page = !mShipObject->IsAlive() ? Page::sunk : hasBuffs ? Page::buffs : Page::plain;
    entry.m_c1->SetSelectedPage(page);
    if (page == Page::buffs) ShowBuffs();
    // ShowBuffs must have run by now, because it fits the list whose end is measured here. With a
    // source height of 120 and a list that ends at 200, the entry becomes 210 high; without buffs
    // it stays at 120.
    entry.SetHeight(std::max(entry.SourceSize().y, page == Page::buffs ? entry.m_list->Place().End().y + 10 : 0));
    mOnUIRefresh();
}

void BattleInfoItem::ShowBuffs() {
    ui::List& list = *mUIBattleInfoItem->m_list;
    const auto add = [&](const std::string& icon, const std::string& name, bool isBuff, const std::string& value,
                         int turns) {
        auto& line = dynamic_cast<battle::UI_BuffInfo_Item&>(*list.AddItemFromPool());
        line.m_Buff_Icon->SetUrl(BuffIconUrl(icon));
        line.m_BuffName->SetText(name);
        // Page 0 is for buffs and page 1 for debuffs.
        line.m_c1->SetSelectedIndex(!isBuff);
        line.m_BuffAdd->SetText(value);
        line.m_Round->SetText(std::to_string(turns));
    };
    // The lines are rebuilt on each refresh, so the old ones go back to the pool first.
    list.RemoveChildrenToPool();
    for (const BattleBuff* buff : mShipObject->BuffManager().GetAllBuffList())
        add(buff->IconPathRaw(), buff->BuffName(), buff->IsBuff(), ValueText(*buff->BuffData()), buff->LeftDuration());
    for (const VirtualBuff& count : mShipObject->SkillManager().GetAllVirtualBuffList())
        add(count.IconPathRaw, count.BuffName(), true, "", count.LeftDuration);
    list.ResizeToFit();
}

// --- The window

UIBattleInfoWindow::UIBattleInfoWindow() = default;

void UIBattleInfoWindow::Init() {
    UIWindow::Init();
    HideOnClick({mMain->m_Main->m_Button_Close, mMain->m_Bg});
    ui::List& columns = *mMain->m_Main->m_list->m_list;
    columns.RemoveChildrenToPool();
    // The order of these two calls sets the order of the columns. Both columns stay for later
    // refreshes, which replace just their entries.
    mUIPlayerList = dynamic_cast<battle::UI_Battle_Info_List*>(columns.AddItemFromPool());
    mUIEnemyList = dynamic_cast<battle::UI_Battle_Info_List*>(columns.AddItemFromPool());
}

void UIBattleInfoWindow::OnShow() {
    UIWindow::OnShow();
    if (!BattleManager::sInstance) return;
    Listen(Hub().OnBattleEndListener, &UIBattleInfoWindow::OnBattleEnd);
    Listen(Hub().OnBattleRoundBeginListener, &UIBattleInfoWindow::OnRoundBegin);
    Stage().SetAcceptUserControlCamera(false);
    RefreshBattleInfo();
}

void UIBattleInfoWindow::OnHide() {
    UIWindow::OnHide();
    // The battle may be gone by the time the window hides, and then there is no stage to give
    // back.
    if (BattleManager::sInstance) Stage().SetAcceptUserControlCamera(true);
}

void UIBattleInfoWindow::OnDestroy() { ClearItems(); }

void UIBattleInfoWindow::ClearItems() {
    // The member is emptied first, so it holds no item that is being cleared.
    for (const auto& item : std::exchange(mBattleInfoItemList, {})) item->ClearData();
}

void UIBattleInfoWindow::RefreshBattleInfo() {
    // Must come before AddShips returns the entries to their pool. Otherwise, a late buff event
    // would let an old item draw into an entry that may belong to another ship.
    ClearItems();
    AddShips(*mUIPlayerList, Battle().PlayerShipGroup(), false);
    AddShips(*mUIEnemyList, Battle().CurrentEnemyGroup(), true);
}

void UIBattleInfoWindow::AddShips(battle::UI_Battle_Info_List& column, const ShipGroup* group, bool isEnemy) {
    column.m_MyTeamlist->RemoveChildrenToPool();
    // The column was emptied above, so a missing group shows no ships.
    if (!group) return;
    for (ShipObject* ship : group->ShipObjectsOnBattleField()) {
        auto& entry = dynamic_cast<battle::UI_Battle_Ship_Info&>(*column.m_MyTeamlist->AddItemFromPool());
        mBattleInfoItemList.emplace_back(std::make_unique<BattleInfoItem>())
            ->SetItem(*ship, entry, isEnemy, Guard(this, &UIBattleInfoWindow::OnItemsUpdate));
    }
}

void UIBattleInfoWindow::OnItemsUpdate() {
    // Works from the inside out: the ships' list, then its column, then the list around both
    // columns, which takes the height of the taller one.
    for (battle::UI_Battle_Info_List* column : {mUIPlayerList, mUIEnemyList}) {
        column->m_MyTeamlist->ResizeToFit();
        column->SetHeight(column->m_MyTeamlist->Height());
    }
    mMain->m_Main->m_list->m_list->SetHeight(std::max(mUIPlayerList->Height(), mUIEnemyList->Height()));
}

WINDOW(UIBattleInfoWindow, .layer = UILayerOrder::POP)
