/*
 * Lets the player pick a blessing through three linked parts: type tabs, the blessings of one
 * type, and the details of one blessing. Setting the ship selects a tab, whose callback fills the
 * list, which selects an entry, whose callback fills the details. A click on a tab or entry enters
 * the same chain midway. Confirming hands the last selected blessing to OnBlessingSkillSelected.
 */
#include "ui/hangar/blessings/blessing_select_view.h"

#include <algorithm>

#include "config/ship_blessing_info_raw.h"
#include "framework/assets/asset_paths.h"
#include "items/ship_item_data.h"
#include "ui/framework/ui_view_manager.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/hangar/blessings/blessing_info_view.h"
#include "ui/help/help_windows.h"
#include "ui/lobby/UI_BlessingEntry.h"
#include "ui/lobby/UI_BlessingGroupTab.h"
#include "ui/lobby/UI_BlessingSelect.h"

namespace {

// The order of the tests matters: a disabled blessing reports disabled whatever the ship's rarity
// is. With a rarity limit of 5, a ship of rarity 4 gets tooRare before the current blessing is
// considered.
lobby::UI_BlessingIcon::Page_status StatusOf(const ship_blessing_info_raw& blessing, const ShipItemData& ship) {
    using enum lobby::UI_BlessingIcon::Page_status;
    if (!blessing.Enabled()) return disabled;
    if (ship.Rarity() < blessing.rarity_limit) return tooRare;
    return blessing.id == ship.BlessingId() ? current : available;
}

}  // namespace

// --- Types

void UIShipBlessingGroupView::Init() {
    // Nothing else here fills mEnabledBlessingTypes, so this call supplies both the types to show
    // and the set of those that can be opened.
    mBlessingTypes = ship_blessing_info_raw::GetBlessingTypeList(mEnabledBlessingTypes);
    mMain->m_TabList->onItemClick.Add(this, &UIShipBlessingGroupView::OnTabClick);
}

void UIShipBlessingGroupView::Reset() { mMain->m_TabList->RemoveChildrenToPool(); }

void UIShipBlessingGroupView::SetData(const ShipItemData& ship) {
    Reset();
    ui::List& tabs = *mMain->m_TabList;
    // The first tab is the fallback when the ship's type isn't in the list.
    int chosen = 0;
    for (const int type : mBlessingTypes) {
        // The count before adding is the index the new tab will get, so the third type gives 2.
        if (type == ship.BlessingType()) chosen = tabs.ChildCount();
        auto& tab = dynamic_cast<lobby::UI_BlessingGroupTab&>(*tabs.AddItemFromPool());
        tab.SetText(ship_blessing_info_raw::GetBlessingTypeName(type));
        tab.SetIcon(fmt::format("{}{}", GlobalDefine::UI_SHIP_BLESSING_GROUP_ICON_PATH, type));
        tab.m_isCurrentGroup->SetSelectedIndex(type == ship.BlessingType());
        tab.SetEnabled(mEnabledBlessingTypes.contains(type));
        tab.m_isLocked->SetSelectedIndex(!tab.Enabled());
    }
    // Without tabs there is nothing to select, and the at() in OnTabClick would throw.
    if (mBlessingTypes.empty()) return;
    tabs.SetSelectedIndex(chosen);
    // Runs the click handler by hand so that the list is filled without waiting for the player.
    OnTabClick();
}

void UIShipBlessingGroupView::OnTabClick() {
    const int type = mBlessingTypes.at(mMain->m_TabList->SelectedIndex());
    // For a locked type no callback fires, and the list keeps its present content.
    if (mEnabledBlessingTypes.contains(type)) OnSelectedGroupChanged(type);
}

// --- Blessings of a type

void UIShipBlessingListView::Init() {
    mMain->m_skillList->onItemClick.Add(this, &UIShipBlessingListView::OnEntryClick);
    mMain->m_Btn_I->onClick.Add(this, [] { UIWindowManager::Instance().ShowWindow<UIHelpBlessingWindow>(); });
}

void UIShipBlessingListView::Reset() {
    mSelectedBlessingInfoList.clear();
    mMain->m_skillList->RemoveChildrenToPool();
}

void UIShipBlessingListView::SetData(const ShipItemData& ship, int type) {
    Reset();
    mSelectedBlessingInfoList = ship_blessing_info_raw::GetBlessingInfoList(type);
    ui::List& entries = *mMain->m_skillList;
    int chosen = 0;
    for (const ship_blessing_info_raw* blessing : mSelectedBlessingInfoList) {
        if (blessing->id == ship.BlessingId()) chosen = entries.ChildCount();
        auto& entry = dynamic_cast<lobby::UI_BlessingEntry&>(*entries.AddItemFromPool());
        entry.SetText(blessing->LocalizedName());
        entry.m_Icon->Show(blessing, StatusOf(*blessing, ship));
        // Only disabled blessings are blocked. One that is too rare for the ship can still be
        // clicked to read its details.
        entry.SetEnabled(blessing->Enabled());
    }
    if (mSelectedBlessingInfoList.empty()) return;
    entries.SetSelectedIndex(chosen);
    OnEntryClick();
}

void UIShipBlessingListView::OnEntryClick() {
    // Entries were added in the order of this vector, so the selected index finds the blessing.
    ship_blessing_info_raw* blessing = mSelectedBlessingInfoList.at(mMain->m_skillList->SelectedIndex());
    if (blessing->Enabled()) OnSelectedSkillChanged(blessing);
}

// --- The whole view

UIShipBlessingSelectView& UIShipBlessingSelectView::CreateIn(ui::Loader& host, UIView& window) {
    // The URL goes first, because the view is built on the content the loader makes from it.
    host.SetUrl(Layout::kUrl);
    auto& view = UIViewManager::Instance().CreateView<UIShipBlessingSelectView>(host.Content());
    window.AddChild(view, true);
    return view;
}

template <class View>
View* UIShipBlessingSelectView::AddPart(ui::Component* part) {
    View& view = UIViewManager::Instance().CreateView<View>(part);
    AddChild(view, true);
    return &view;
}

void UIShipBlessingSelectView::Init() {
    mGroupView = AddPart<UIShipBlessingGroupView>(mMain->m_groups);
    mBlessingListView = AddPart<UIShipBlessingListView>(mMain->m_skillSelect);
    mSkillInfoView = AddPart<UIShipBlessingInfoView>(mMain->m_skillInfo);
    // These callbacks must be in place before SetData, which fires them at once.
    mGroupView->OnSelectedGroupChanged = Guard(this, &UIShipBlessingSelectView::OnSelectedGroupChanged);
    mBlessingListView->OnSelectedSkillChanged = Guard(this, &UIShipBlessingSelectView::OnSelectedSkillItemClicked);
    mSkillInfoView->OnSkillSelectConfirm = Guard(this, &UIShipBlessingSelectView::OnConfirmSelectedSkill);
    mMain->m_Bg->m_Button_Close->onClick.Add(this, [this] { onClose(); });
}

void UIShipBlessingSelectView::SetData(std::shared_ptr<ShipItemData> ship) {
    // Stored before the tabs are filled, because that call leads straight into
    // OnSelectedGroupChanged, which reads it.
    mShipItemData = std::move(ship);
    mGroupView->SetData(*mShipItemData);
}

// Forgets the selected type and blessing as well. If they stayed, showing another ship with the
// same type would skip filling the list. OnBlessingSkillSelected is dropped too and must be set
// again, while onClose stays.
void UIShipBlessingSelectView::Reset() {
    mShipItemData = nullptr;
    mSelectedType = 0;
    mSelectedBlessingInfoRaw = nullptr;
    OnBlessingSkillSelected = nullptr;
    mGroupView->Reset();
    mBlessingListView->Reset();
    mSkillInfoView->Reset();
}

void UIShipBlessingSelectView::OnSelectedGroupChanged(int type) {
    // std::exchange returns the old type, so going from 0 to 2 fills the list, and clicking tab 2
    // again does nothing.
    if (std::exchange(mSelectedType, type) != type) mBlessingListView->SetData(*mShipItemData, type);
}

void UIShipBlessingSelectView::OnSelectedSkillItemClicked(ship_blessing_info_raw* blessing) {
    // Compared by pointer, so clicking the entry already shown doesn't redraw the details.
    if (std::exchange(mSelectedBlessingInfoRaw, blessing) != blessing)
        mSkillInfoView->SetData(mShipItemData, *blessing, UIShipBlessingInfoView::UIType::Auto);
}
