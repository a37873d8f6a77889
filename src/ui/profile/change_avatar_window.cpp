#include "ui/profile/change_avatar_window.h"

#include <date/date.h>

#include "config/avatar_info_raw.h"
#include "config/l_avatar_raw.h"
#include "config/loc.h"
#include "framework/asset_paths.h"
#include "framework/time_manager.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/lobby/UI_AvatarList_Item.h"
#include "ui/lobby/UI_Button_Avatar.h"
#include "ui/lobby/UI_ChangeAvatar_Main_Transition.h"
#include "ui/profile/choice_avatar_view_proxy.h"

lobby::UI_ChangeAvatar_Main& UIChangeAvatarWindow::Main() const { return *mMain->m_ChangeAvatar_Main; }

void UIChangeAvatarWindow::Init() {
    UIWindow::Init();
    mProxy = CreateProxy<ChoiceAvatarViewProxy>();
    mProxy->OnAvatarItemUpdate.Add(this, &UIChangeAvatarWindow::ShowChosen);
    mProxy->OnChangeIconUpdate.Add(this, [this] { Choose(mChosen); });

    HideOnClick({Main().m_Bg_Panel->m_Button_Close});
    Main().m_icon->m_ButtonUse->onClick.Add(this, &UIChangeAvatarWindow::OnUseButtonClick);
    Main().m_icon->m_ButtonUnUse->onClick.Add(this, [this] { mProxy->UnequipButtonClick(); });
    Main().m_Title_Avatar->onClick.Add(this, [this] { SelectTab(false); });
    Main().m_Title_Frame->onClick.Add(this, [this] { SelectTab(true); });
    Main().m_Title_Frame->SetText(Loc<l_avatar_raw>("LOC_AVATAR_FRAME_NAME_1"));
}

void UIChangeAvatarWindow::OnShow() {
    UIWindow::OnShow();
    mProxy->UpdateAvatarItems();
    OnUpdateAvatarItemList();
    SelectTab(false);
}

// A group for each run of avatars of one type.
void UIChangeAvatarWindow::OnUpdateAvatarItemList() {
    Main().m_list->RemoveChildrenToPool();
    Main().m_list_frm->RemoveChildrenToPool();
    mButtons.clear();
    lobby::UI_AvatarList_Item* group = nullptr;
    int groupType = 0;
    for (int index = 0; index < std::ssize(mProxy->AvatarItems()); ++index) {
        const ChoiceAvatarItem& item = mProxy->AvatarItems()[index];
        if (item.IsFrame()) {
            AddButton(*Main().m_list_frm, index);
            continue;
        }
        if (std::exchange(groupType, item.AvatarInfoRaw->type) != item.AvatarInfoRaw->type || !group) {
            group = &dynamic_cast<lobby::UI_AvatarList_Item&>(*Main().m_list->AddItemFromPool());
            group->m_title->SetText(Loc(fmt::format("LOC_AVATAR_TYPE_{}", groupType)));
            group->m_list->RemoveChildrenToPool();
        }
        AddButton(*group->m_list, index);
        group->m_list->ResizeToFit();
        group->SetHeight(group->m_list->Place().Bottom());
    }
}

void UIChangeAvatarWindow::AddButton(ui::List& list, int index) {
    const avatar_info_raw& row = *mProxy->AvatarItems()[index].AvatarInfoRaw;
    auto& button = dynamic_cast<lobby::UI_Button_Avatar&>(*list.AddItemFromPool());
    button.SetName(row.icon);
    button.SetIcon(GlobalDefine::UI_PLAYER_ICON_PATH + row.icon);
    button.onClick.Add(this, [this, index] { Choose(index); });
    mButtons.push_back(&button);
}

void UIChangeAvatarWindow::MarkButtons() {
    for (int index = 0; index < std::ssize(mButtons); ++index) {
        mButtons[index]->m_c1->SetSelectedIndex(mProxy->AvatarItems()[index].IsInUse);
        mButtons[index]->m_c2->SetSelectedIndex(mProxy->AvatarItems()[index].IsUnlock);
        mButtons[index]->m_chosen->SetSelectedIndex(index == mChosen);
    }
}

// It opens on what he wears, else on the first.
void UIChangeAvatarWindow::SelectTab(bool frames) {
    Main().m_Title_Avatar->SetSelected(!frames);
    Main().m_Title_Frame->SetSelected(frames);
    Main().m_c1->SetSelectedIndex(frames);
    int chosen = -1;
    for (int index = 0; index < std::ssize(mButtons); ++index) {
        const ChoiceAvatarItem& item = mProxy->AvatarItems()[index];
        if (item.IsFrame() == frames && (chosen < 0 || item.IsInUse)) chosen = index;
    }
    Choose(chosen);
}

void UIChangeAvatarWindow::Choose(int index) {
    mChosen = index;
    MarkButtons();
    ShowChosen();
}

void UIChangeAvatarWindow::ShowChosen() {
    using Panel = lobby::UI_AvatarInfo;
    Panel& panel = *Main().m_icon;
    panel.SetVisible(mChosen >= 0);
    if (mChosen < 0) return;
    const ChoiceAvatarItem& item = mProxy->AvatarItems()[mChosen];
    panel.m_icon->SetData(ChoiceAvatarViewProxy::LookWith(item), item.IsFrame());
    panel.m_Name->SetText(Loc<l_avatar_raw>(item.AvatarInfoRaw->name));
    panel.m_UnlockTips->SetText(Loc<l_avatar_raw>(item.AvatarInfoRaw->unlock_tips));
    panel.m_c1->SetSelectedPage(item.IsInUse    ? Panel::Page_c1::in_use
                                : item.IsUnlock ? Panel::Page_c1::unlocked
                                                : Panel::Page_c1::locked);
    const bool expires = item.ExpireTimeStamp > 0 && item.ExpireTimeStamp < INT32_MAX;  // that is for good
    panel.m_c2->SetSelectedPage(expires ? Panel::Page_c2::expires : Panel::Page_c2::for_good);
    const DateTime end = TimeManager::Instance().SecondsToTimeZoneDateTime(item.ExpireTimeStamp);
    panel.m_ExpireTime->SetText(Loc("LOC_AVATAR_FRAME_EXPIRE_TIPS", date::format("%Y.%m.%d %H:%M", end)));
}

void UIChangeAvatarWindow::OnUseButtonClick() { mProxy->UseButtonClick(mProxy->AvatarItems()[mChosen]); }

WINDOW(UIChangeAvatarWindow, .blurred = true)
