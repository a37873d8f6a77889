/*
 * Shows the player's mails by sender type and the temporary bag in one window, and passes what the
 * player does to its proxy. Selecting a mail tab asks the proxy for mails; its answer arrives in
 * OnMailsUpdate, which copies the list, picks a mail and opens it as a click would. Changes to a
 * single mail come back through OnMailItemUpdate. The open mail is held in mCurrentMailItemModel,
 * which is null on the temporary bag's tab and for an empty list, so the timer and the link
 * callback check it first.
 */
#include "ui/mail/mail_window.h"

#include <algorithm>

#include "config/loc.h"
#include "config/sys_mail_raw.h"
#include "engine/ui/scroll_pane.h"
#include "framework/assets/asset_paths.h"
#include "services/service_manager.h"
#include "ui/common/items/fill_items.h"
#include "ui/framework/ui_view_manager.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/lobby/UI_MailItem.h"
#include "ui/lobby/UI_Mail_Main.h"
#include "ui/lobby/UI_Mail_Tab.h"
#include "ui/lobby/lobby_window.h"
#include "ui/mail/mail_links.h"
#include "ui/mail/mail_red_points.h"
#include "ui/mail/mail_window_proxy.h"
#include "ui/mail/temp_bag_view.h"

namespace {

constexpr int kTempBagTab = 0;
constexpr int kTypeOfTempBagTab = -1;

void SetMailItem(lobby::UI_MailItem& row, const std::shared_ptr<MailItemModel>& model) {
    using Row = lobby::UI_MailItem;
    const bool holdsReward = !model->Brief().awarded() && !model->Attachment.empty();
    row.m_icon->SetUrl(model->IconUrl);
    row.m_title->SetText(model->TitleText);
    row.m_date->SetText(model->SendTimeText);
    row.m_CountDown->SetText(Loc("LOC_MAIL_TIME_LEFT", model->ExpiredTimeText));
    row.m_c1->SetSelectedPage(model->Brief().is_read() ? Row::Page_c1::read : Row::Page_c1::unread);
    row.m_c2->SetSelectedPage(model->Expired ? Row::Page_c2::expired
                              : holdsReward  ? Row::Page_c2::reward
                                             : Row::Page_c2::plain);
}

}  // namespace

void UIMailWindow::Open() {
    UIWindowManager::Instance().NavToShowWindow<UIMailWindow>([](UIMailWindow* mail) {
        if (mail) mail->ShowTempBagTab();
    });
}

void UIMailWindow::Init() {
    UINavigationWindow::Init();
    mProxy = CreateProxy<MailWindowProxy>();
    mProxy->OnMailsUpdate.Add(this, &UIMailWindow::OnMailsUpdate);
    mProxy->OnMailItemUpdate.Add(this, &UIMailWindow::OnMailItemUpdate);

    mMain->m_Mail_List->onItemClick.Add(this, &UIMailWindow::OnMailItemClick);
    mMain->m_Mail_List->GetScrollPane()->onScroll.Add(this, &UIMailWindow::OnListScroll);
    mMain->m_Button_ReadAndRecieve->onClick.Add(this, [this] { mProxy->ReadAndReceiveButtonClick(); });
    mMain->m_Button_DeleteHasRead->onClick.Add(this, [this] { mProxy->DeleteReadedButtonClick(); });

    lobby::UI_MailContent& letter = *mMain->m_MailContent;
    letter.m_Button_Recieved->onClick.Add(this, &UIMailWindow::OnRecieveButtonClick);
    // Reads the open mail at the time of the click; the proxy gets its own shared pointer, so the
    // mail outlives a change of the list while the player is asked.
    letter.m_Button_Delete->onClick.Add(this, [this] { mProxy->DeleteButtonClick(mCurrentMailItemModel); });
    letter.m_MailContent->m_title->onLinkClick.Add(this, &UIMailWindow::OnMailContentClick);

    mTempBag = &UIViewManager::Instance().CreateView<UITempBagView>(mMain->m_BagLoader);
    AddChild(*mTempBag, true);
    FillTexts(Guard(this, &UIMailWindow::InitMailTypeTabList));  // runs again when the language changes
}

void UIMailWindow::OnShow() {
    UINavigationWindow::OnShow();
    mRedPoints.Add<TempBagRedPointController>(Tab(kTempBagTab).m_RedPoint);
    // Needs the types that InitMailTypeTabList has collected: with {-1, 1, 2}, tabs 1 and 2 get a
    // controller for types 1 and 2.
    for (int tab = kTempBagTab + 1; tab < std::ssize(mMailTypeOfTab); ++tab)
        mRedPoints.Add<MailButtonRedPointController>(mMailTypeOfTab[tab], Tab(tab).m_RedPoint);
    Every(1000, &UIMailWindow::OnTimerUpdate);
    // The type is 0 before the first mail tab is chosen, after Back and on the temporary bag's
    // tab; otherwise the tab from before is kept.
    if (mProxy->CurrentMailType() == 0) ShowTempBagTab();
}

void UIMailWindow::OnHide() {
    UINavigationWindow::OnHide();
    mRedPoints.Clear();
}

LobbyCommonTopBar UIMailWindow::TopBar() {
    return LobbyCommonTopBar().SetLocId("LOC_BUTTON_MAIL", Guard(this, &UIMailWindow::Back));
}

std::string UIMailWindow::BackPageUrl() const { return UIWindowManager::Instance().GetUrl<UILobbyWindow>(); }

void UIMailWindow::Back() {
    UINavigationWindow::Back();
    mProxy->ClearMailTabSelected();
}

void UIMailWindow::OnTimerUpdate() {
    // Without an open mail there is nothing to count down, and UpdateMailContentReward would
    // dereference null.
    if (!mCurrentMailItemModel) return;
    // Comes first, since the steps below show the Expired flag and the time text it sets.
    mProxy->MailTimerUpdate();
    mMain->m_Mail_List->Refresh();
    ShowWhetherToClaim();
    UpdateMailContentReward();
}

// --- Tabs

void UIMailWindow::InitMailTypeTabList() {
    mMailTypeOfTab = {kTypeOfTempBagTab};
    // Adds each type once, in the order of its first row: rows of types 1, 2 and 1 give {-1, 1,
    // 2}. A tab's index is also the index of its type here.
    for (const sys_mail_raw* row : sys_mail_raw::GetDataList())
        if (std::ranges::count(mMailTypeOfTab, row->type) == 0) mMailTypeOfTab.push_back(row->type);

    ui::List& tabs = *mMain->m_Tab_List;
    tabs.Fill<lobby::UI_Mail_Tab>(mMailTypeOfTab, [](lobby::UI_Mail_Tab& tab, const int& type) {
        const bool isTempBag = type == kTypeOfTempBagTab;
        tab.SetText(Loc(isTempBag ? "LOC_TAB_TEMP_BAG" : fmt::format("LOC_MAIL_TAB_{}", type)));
        tab.SetIcon(GlobalDefine::UI_MAIL_ICON_PATH + (isTempBag ? "MenuBTN_MailBag" : std::to_string(type)));
    });
    tabs.onItemClick.Add(this, [this] { SelectTab(mMain->m_Tab_List->SelectedIndex()); });
}

lobby::UI_Mail_Tab& UIMailWindow::Tab(int index) const {
    return dynamic_cast<lobby::UI_Mail_Tab&>(*mMain->m_Tab_List->ItemAt(index));
}

void UIMailWindow::SelectTab(int index) {
    mMain->m_Tab_List->SetSelectedIndex(index);
    if (index == kTempBagTab) {
        mCurrentMailItemModel = nullptr;
        mProxy->ClearMailTabSelected();
        mMain->m_MailboxStatus->SetSelectedPage(Layout::Page_MailboxStatus::temp_bag);
        mTempBag->ShowTempBag();
    } else {
        // Must be set before the request, as OnMailsUpdate consumes it when the answer arrives.
        mTabChanged = true;
        mProxy->MailTypeTabSelected(mMailTypeOfTab[index]);
    }
}

void UIMailWindow::ShowTempBagTab() { SelectTab(kTempBagTab); }

void UIMailWindow::SetTabSelectLastMailType() {
    // A type without a tab gives count. With {-1, 1, 2}, type 2 selects tab 2 and type 0 selects
    // tab 1; if there are no mail types, the minimum gives tab 0.
    const int last = std::ranges::find(mMailTypeOfTab, mProxy->CurrentMailType()) - mMailTypeOfTab.begin();
    const int count = std::ssize(mMailTypeOfTab);
    SelectTab(last < count ? last : std::min(kTempBagTab + 1, count - 1));
}

// --- The list

void UIMailWindow::OnMailsUpdate(const MailItemModels& mails) {
    ui::List& list = *mMain->m_Mail_List;
    const auto open = std::exchange(mCurrentMailItemModel, nullptr);
    int selected = 0;
    if (std::exchange(mTabChanged, false)) {
        list.GetScrollPane()->SetShareY(0);
    } else {
        // Compares ids because a reload makes new model objects. If the open mail is gone, the old
        // index is kept and the mail that moved up takes its place.
        const auto found = std::ranges::find_if(
            mails, [&](const auto& mail) { return open && mail->Brief().mail_id() == open->Brief().mail_id(); });
        selected = found == mails.end() ? list.SelectedIndex() : static_cast<int>(found - mails.begin());
    }
    mMails = mails;
    list.Fill<lobby::UI_MailItem>(mMails, SetMailItem);

    using Status = Layout::Page_MailboxStatus;
    mMain->m_MailboxStatus->SetSelectedPage(!mMails.empty()               ? Status::list
                                            : mProxy->IsMailAllReceived() ? Status::empty
                                                                          : Status::failed);
    ShowWhetherToClaim();
    if (mMails.empty()) return;
    // Keeps the index in range: after deleting the last of five mails, index 4 becomes 3.
    list.SetSelectedIndex(std::clamp<int>(selected, 0, std::ssize(mMails) - 1));
    OnMailItemClick();
}

void UIMailWindow::OnMailItemUpdate(int index, const MailItemModel& model) {
    if (auto* row = dynamic_cast<lobby::UI_MailItem*>(mMain->m_Mail_List->ItemAt(index)))
        SetMailItem(*row, mMails[index]);
    ShowWhetherToClaim();
    if (&model == mCurrentMailItemModel.get()) UpdateMailContentReward();
}

// Enables the button "read and claim" if an unread or unclaimed mail without a link is left. Also counts mails that are
// not loaded yet.
void UIMailWindow::ShowWhetherToClaim() {
    // Counts the loaded mails that are unread or unclaimed, including those with links, so that
    // the total can be compared with the service's number.
    int waiting = 0;
    bool isAnyDue = false;
    for (const auto& letter : mMails) {
        const bool holdsReward = !letter->Attachment.empty() && !letter->Brief().awarded() && !letter->Expired;
        if (letter->Brief().is_read() && !holdsReward) continue;
        ++waiting;
        if (letter->Mail->link().empty()) isAnyDue = true;
    }
    const int ofServer = Service<MailService>().GetUnreadMailNum(mProxy->CurrentMailType());
    // With two waiting link mails and more still to load, a service number of 5 means that others
    // are due and enables the button; a number of 2 leaves it disabled.
    mMain->m_Button_ReadAndRecieve->SetEnabled(isAnyDue || (!mProxy->IsMailAllReceived() && ofServer > waiting));
}

void UIMailWindow::OnListScroll() {
    // A share of 1 is the bottom. Scroll events repeat, but LoadNewMails returns at once while a
    // request is under way.
    if (mMain->m_Mail_List->GetScrollPane()->ShareY() >= 1 && !mProxy->IsMailAllReceived()) mProxy->LoadNewMails();
}

void UIMailWindow::OnMailItemClick() {
    // Set before SetReadMail, which for an unread mail raises OnMailItemUpdate at once, and that
    // compares against the open mail.
    mCurrentMailItemModel = mMails[mMain->m_Mail_List->SelectedIndex()];
    mProxy->SetReadMail(*mCurrentMailItemModel);
    SetMailContent(*mCurrentMailItemModel);
}

// --- The letter

void UIMailWindow::SetMailContent(const MailItemModel& model) {
    using Letter = lobby::UI_MailContent;
    Letter& letter = *mMain->m_MailContent;
    letter.m_Mail_Title->SetText(model.TitleText);
    letter.m_Sender->SetText(model.Brief().sender_name());
    letter.m_Date->SetText(model.SendTimeText);
    // Prepared before display, so a link in the text already holds the player's details when it is
    // clicked.
    letter.m_MailContent->m_title->SetText(ReplaceEmailContent(model.Mail->mail_content()));
    letter.m_MailContent->GetScrollPane()->SetShareY(0);
    FillItems(*letter.m_Attachment, model.Attachment);
    letter.m_Attachment->GetScrollPane()->SetShareX(0);
    letter.m_c2->SetSelectedPage(model.Attachment.empty() ? Letter::Page_c2::words : Letter::Page_c2::attachments);
    UpdateMailContentReward();
}

void UIMailWindow::UpdateMailContentReward() {
    using Letter = lobby::UI_MailContent;
    Letter& letter = *mMain->m_MailContent;
    // Callers must make sure that a mail is open.
    const MailItemModel& model = *mCurrentMailItemModel;
    letter.m_c1->SetSelectedPage(model.Brief().awarded()          ? Letter::Page_c1::claimed
                                 : model.WaitingToCompleteQuest() ? Letter::Page_c1::link
                                                                  : Letter::Page_c1::claimable);
    letter.m_c3->SetSelectedPage(model.Expired ? Letter::Page_c3::expired : Letter::Page_c3::valid);
}

void UIMailWindow::OnRecieveButtonClick() {
    // For a link mail the first click opens the link; once that is completed, the same button
    // claims the reward.
    if (mCurrentMailItemModel->WaitingToCompleteQuest()) OpenLink(mCurrentMailItemModel->Mail->link());
    else mProxy->ReceiveRewardButtonClick(mCurrentMailItemModel);
}

void UIMailWindow::OnMailContentClick(ui::EventContext& context) { OpenLink(std::any_cast<std::string>(context.data)); }

void UIMailWindow::OpenLink(const std::string& url) {
    // Captures the mail whose link was opened, as another mail or none may be open when the
    // callback runs. Links in the text come here too, so for a link mail either kind completes the
    // quest and lets the button claim.
    HandleLink(url, Guard(this, [this, model = mCurrentMailItemModel] {
                   model->IsQuestCompleted = true;
                   if (mCurrentMailItemModel) UpdateMailContentReward();
               }));
}

WINDOW(UIMailWindow, .fullScreen = true)
