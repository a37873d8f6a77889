/*
 * Lets the player browse avatars and frames on two tabs and put one on. The proxy supplies the
 * items and carries out the changes, and its events lead back here to rebuild the lists or refresh
 * the details. Both tabs share mButtons, where a button has the same index as its item in
 * AvatarItems(), and mChosen is an index into both. Choosing a tab or a button sets mChosen, marks
 * the buttons of that tab and fills the details panel.
 */
#include "ui/profile/change_avatar_window.h"

#include "config/avatar_info_raw.h"
#include "config/l_avatar_raw.h"
#include "config/loc.h"
#include "framework/assets/asset_paths.h"
#include "framework/text/time_text.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/lobby/UI_AvatarList_Item.h"
#include "ui/lobby/UI_Button_Avatar.h"
#include "ui/lobby/UI_ChangeAvatar_Main_Transition.h"
#include "ui/profile/choice_avatar_view_proxy.h"

lobby::UI_ChangeAvatar_Main& UIChangeAvatarWindow::Main() const { return *mMain->m_ChangeAvatar_Main; }

void UIChangeAvatarWindow::Init() {
    UIWindow::Init();
    mProxy = CreateProxy<ChoiceAvatarViewProxy>({}, Guard(this, &UIChangeAvatarWindow::OnRegisterProxyEvent));
    HideOnClick({Main().m_Bg_Panel->m_Button_Close});
    Main().m_icon->m_ButtonUse->onClick.Add(this, &UIChangeAvatarWindow::OnUseButtonClick);
    Main().m_icon->m_ButtonUnUse->onClick.Add(this, &UIChangeAvatarWindow::OnUnequipButtonClick);
    Main().m_Title_Avatar->onClick.Add(this, &UIChangeAvatarWindow::OnAvatarTabSelected);
    Main().m_Title_Frame->onClick.Add(this, &UIChangeAvatarWindow::OnFrameTabSelected);
    Main().m_Title_Frame->SetText(Loc<l_avatar_raw>("LOC_AVATAR_FRAME_NAME_1"));
}

void UIChangeAvatarWindow::OnRegisterProxyEvent(ChoiceAvatarViewProxy* proxy) {
    proxy->OnUpdateAvatarItemList.Add(this, &UIChangeAvatarWindow::OnUpdateAvatarItemList);
    proxy->OnAvatarItemUpdate.Add(this, &UIChangeAvatarWindow::OnAvatarItemUpdate);
    proxy->OnChangeIconUpdate.Add(this, &UIChangeAvatarWindow::OnAvatarChange);
    proxy->OnChangeIconFrameUpdate.Add(this, &UIChangeAvatarWindow::OnAvatarFrameChange);
}

void UIChangeAvatarWindow::OnShow() {
    UIWindow::OnShow();
    // Comes before the tab is selected, because SelectTab searches mButtons, which
    // OnUpdateAvatarItemList fills.
    mProxy->UpdateAvatarItems();
    OnAvatarTabSelected();
}

// --- Lists

void UIChangeAvatarWindow::OnUpdateAvatarItemList(const std::vector<ChoiceAvatarItem>& items) {
    Main().m_list->RemoveChildrenToPool();
    Main().m_list_frm->RemoveChildrenToPool();
    // Has to be emptied together with the lists, or the indices would no longer match the items.
    mButtons.clear();
    lobby::UI_AvatarList_Item* group = nullptr;
    int groupType = 0;
    for (int index = 0; index < std::ssize(items); ++index) {
        const ChoiceAvatarItem& item = items[index];
        if (item.IsFrame()) {
            AddButton(*Main().m_list_frm, index);
            continue;
        }
        // Starts a new group when the type differs from that of the previous avatar. Types 1, 1, 2
        // give two groups, but 1, 2, 1 would give three, so the items should arrive sorted by
        // type. The check for null covers a first avatar whose type is 0, the initial groupType.
        if (std::exchange(groupType, item.AvatarInfoRaw->type) != item.AvatarInfoRaw->type || !group) {
            group = &dynamic_cast<lobby::UI_AvatarList_Item&>(*Main().m_list->AddItemFromPool());
            group->m_title->SetText(Loc(fmt::format("LOC_AVATAR_TYPE_{}", groupType)));
            // A group from the pool may still hold the buttons of its last use.
            group->m_list->RemoveChildrenToPool();
        }
        AddButton(*group->m_list, index);
        // The inner list grows with every button, and the group takes its height from the list's
        // bottom edge, so that the next group starts below it.
        group->m_list->ResizeToFit();
        group->SetHeight(group->m_list->Place().Bottom());
    }
}

void UIChangeAvatarWindow::AddButton(ui::List& list, int index) {
    const avatar_info_raw& row = *mProxy->AvatarItems()[index].AvatarInfoRaw;
    auto& button = dynamic_cast<lobby::UI_Button_Avatar&>(*list.AddItemFromPool());
    button.SetName(row.icon);
    button.SetIcon(GlobalDefine::UI_PLAYER_ICON_PATH + row.icon);
    // Captures the index rather than the item, so a click reads the item's current state from the
    // proxy.
    button.onClick.Add(this, [this, index] {
        if (mProxy->AvatarItems()[index].IsFrame()) OnAvatarFrameItemButtonClick(index);
        else OnAvatarItemButtonClick(index);
    });
    // Buttons are appended in item order for both lists, which keeps mButtons[index] in step with
    // AvatarItems()[index].
    mButtons.push_back(&button);
}

void UIChangeAvatarWindow::MarkButtons(bool frames) {
    for (int index = 0; index < std::ssize(mButtons); ++index) {
        const ChoiceAvatarItem& item = mProxy->AvatarItems()[index];
        // Leaves the other tab alone: mChosen belongs to the tab being marked.
        if (item.IsFrame() != frames) continue;
        mButtons[index]->m_c1->SetSelectedIndex(item.IsInUse);
        mButtons[index]->m_c2->SetSelectedIndex(item.IsUnlock);
        mButtons[index]->m_chosen->SetSelectedIndex(index == mChosen);
    }
}

// Selects the avatar or frame in use, or else the first.
void UIChangeAvatarWindow::SelectTab(bool frames) {
    Main().m_Title_Avatar->SetSelected(!frames);
    Main().m_Title_Frame->SetSelected(frames);
    Main().m_c1->SetSelectedIndex(frames);
    int chosen = -1;
    for (int index = 0; index < std::ssize(mButtons); ++index) {
        const ChoiceAvatarItem& item = mProxy->AvatarItems()[index];
        // The first item of the tab is taken, and an item in use replaces it. With frames at 3, 4
        // and 5 and the last in use, `chosen` goes from 3 to 5.
        if (item.IsFrame() == frames && (chosen < 0 || item.IsInUse)) chosen = index;
    }
    // An empty tab hides the panel and leaves mChosen at -1, which OnAvatarItemUpdate checks
    // before reading an item.
    Main().m_icon->SetVisible(chosen >= 0);
    if (chosen < 0) mChosen = -1;
    else if (frames) OnAvatarFrameItemButtonClick(chosen);
    else OnAvatarItemButtonClick(chosen);
}

void UIChangeAvatarWindow::OnAvatarItemButtonClick(int index) {
    mChosen = index;
    MarkButtons(false);
    OnAvatarSelected(mProxy->AvatarItems()[index]);
}

void UIChangeAvatarWindow::OnAvatarFrameItemButtonClick(int index) {
    mChosen = index;
    MarkButtons(true);
    OnAvatarFrameSelected(mProxy->AvatarItems()[index]);
}

// --- Selection

void UIChangeAvatarWindow::OnAvatarSelected(const ChoiceAvatarItem& item) {
    Main().m_icon->m_icon->SetData(ChoiceAvatarViewProxy::LookWith(item), false);
    ShowDetails(item);
}

void UIChangeAvatarWindow::OnAvatarFrameSelected(const ChoiceAvatarItem& item) {
    Main().m_icon->m_icon->SetData(ChoiceAvatarViewProxy::LookWith(item), true);
    Main().m_icon->m_ExpireTime->SetText(
        Loc("LOC_AVATAR_FRAME_EXPIRE_TIPS", HotfixUtils::ServerDateText(item.ExpireTimeStamp)));
    ShowDetails(item);
}

void UIChangeAvatarWindow::OnAvatarItemUpdate() {
    // Refreshes the details from the proxy, because the chosen item may have changed since the
    // click.
    if (mChosen >= 0) ShowDetails(mProxy->AvatarItems()[mChosen]);
}

void UIChangeAvatarWindow::ShowDetails(const ChoiceAvatarItem& item) {
    using Panel = lobby::UI_AvatarInfo;
    Panel& panel = *Main().m_icon;
    panel.m_Name->SetText(Loc<l_avatar_raw>(item.AvatarInfoRaw->name));
    panel.m_UnlockTips->SetText(Loc<l_avatar_raw>(item.AvatarInfoRaw->unlock_tips));
    // Being in use takes precedence, so the unlocked page appears just for items that can still be
    // put on.
    panel.m_c1->SetSelectedPage(item.IsInUse    ? Panel::Page_c1::in_use
                                : item.IsUnlock ? Panel::Page_c1::unlocked
                                                : Panel::Page_c1::locked);
    // Zero counts as unlimited too, so the expiry page needs a time strictly between the two
    // limits.
    const bool expires = item.ExpireTimeStamp > 0 && item.ExpireTimeStamp < INT32_MAX;  // INT32_MAX means never
    panel.m_c2->SetSelectedPage(expires ? Panel::Page_c2::expires : Panel::Page_c2::for_good);
}

// Needs a valid mChosen. The button sits in the panel that SelectTab hides when the tab has no
// items.
void UIChangeAvatarWindow::OnUseButtonClick() { mProxy->UseButtonClick(mProxy->AvatarItems()[mChosen]); }

void UIChangeAvatarWindow::OnUnequipButtonClick() { mProxy->UnequipButtonClick(); }

WINDOW(UIChangeAvatarWindow, .blurred = true)
