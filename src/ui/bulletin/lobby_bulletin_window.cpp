/*
 * Shows bulletins under two rows of tabs, one for the kinds and one for the bulletins of the
 * selected kind. OnShow copies the service's lists into mKinds and opens the first bulletin, and
 * SetData then moves to the requested one. Selections go through ShowKind and ShowBulletin, which
 * set the two current indexes from which RefreshTabs redraws the tabs. Reading is recorded one
 * frame after a bulletin is shown, and OnHide has the service save the read tags.
 */
#include "ui/bulletin/lobby_bulletin_window.h"

#include "config/loc.h"
#include "engine/ui/scroll_pane.h"
#include "framework/assets/asset_paths.h"
#include "services/bulletin/bulletin_service.h"
#include "services/operator_data/lang_backstage_data.h"
#include "services/service_manager.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/jump/jump_ui.h"
#include "ui/lobby/UI_Bulletin_Main_Transition.h"
#include "ui/lobby/UI_Bulletin_Text.h"
#include "ui/lobby/UI_Button_Bulletin_Tab.h"
#include "ui/lobby/UI_Button_Bulletin_Tab_L.h"
#include "ui/pop_window/notification_pop_window_manager.h"

namespace {

void SetKindTab(lobby::UI_Button_Bulletin_Tab_L& tab, protocol::BulletinType type) {
    // The text key contains the number of the enum value, so a type with the value 2 needs a text
    // named LOC_TAB_NAME_BULLETIN_TYPE_2. Renumbering the enum would change the tab names.
    tab.m_title->SetText(Loc(fmt::format("LOC_TAB_NAME_BULLETIN_TYPE_{}", static_cast<int>(type))));
    const int unread = type == protocol::BtSystem ? Service<BulletinService>().SystemBulletinNoreadNum()
                                                  : Service<BulletinService>().ActivityBulletinNoreadNum();
    tab.m_RedPoint->SetVisible(unread > 0);
    tab.m_RedPoint->SetNum(unread);
}

void SetBulletinTab(lobby::UI_Button_Bulletin_Tab& tab, const protocol::BulletinConfig& bulletin) {
    tab.m_title->SetText(FindPublishedText(bulletin.tab_label()));
    tab.m_RedPoint->SetVisible(!Service<BulletinService>().IsReadBulletin(bulletin.activity_id()));
}

}  // namespace

void UILobbyBulletinWindow::Init() {
    UIWindow::Init();
    lobby::UI_Bulletin_Main& panel = *mMain->m_Bulletin_Main;
    panel.m_BulletinLoader->SetUrl(lobby::UI_Bulletin_Text::kUrl);
    // The loader's content is read right after SetUrl and has to be of this type, since a failed
    // cast to a reference throws std::bad_cast. The pointer doesn't own the content.
    mContent = &dynamic_cast<lobby::UI_Bulletin_Text&>(*panel.m_BulletinLoader->Content());
    mContent->m_Bulletin_Text_Body->GetScrollPane()->SetScrollBar(mContent->m_n15);
    HideOnClick({mMain->m_Bg, panel.m_Button_Close});
    panel.m_TopTabs->onItemClick.Add(this, [this, &panel] { ShowKind(panel.m_TopTabs->SelectedIndex()); });
    panel.m_TabList->onItemClick.Add(this, [this, &panel] { ShowBulletin(panel.m_TabList->SelectedIndex()); });
}

void UILobbyBulletinWindow::OnShow() {
    UIWindow::OnShow();
    Service<BulletinService>().RefreshBulletinData();
    mKinds.clear();
    for (const auto type : {protocol::BtActivityNotice, protocol::BtSystem}) {
        Kind kind{type, {}};
        for (const auto* bulletin : type == protocol::BtSystem ? Service<BulletinService>().SystemBulletinList()
                                                               : Service<BulletinService>().ActivityBulletinList())
            kind.bulletins.push_back(*bulletin);
        // Kinds without bulletins get no tab, so a kind has no fixed index: system bulletins are
        // at 1 if there are activity bulletins too, and at 0 otherwise.
        if (!kind.bulletins.empty()) mKinds.push_back(std::move(kind));
    }
    ShowKind(0);
}

void UILobbyBulletinWindow::OnHide() {
    UIWindow::OnHide();
    Service<BulletinService>().SaveBulletinReadTag();
}

void UILobbyBulletinWindow::SetData(std::any bulletinConfig) {
    const auto& wanted = std::any_cast<const protocol::BulletinConfig&>(bulletinConfig);
    // Only with both kinds present is the system kind at index 1. With a single kind, OnShow has
    // already selected it.
    if (mKinds.size() == 2 && wanted.bulletin_type() == protocol::BtSystem) ShowKind(1);
    if (mKinds.empty()) return;
    const auto& listed = mKinds[mCurrentKind].bulletins;
    const auto found = std::ranges::find(listed, wanted.activity_id(), &protocol::BulletinConfig::activity_id);
    // If the bulletin isn't listed, the distance equals the size of the list. ShowBulletin rejects
    // that index, and the first bulletin of the kind stays open.
    ShowBulletin(found - listed.begin());
}

void UILobbyBulletinWindow::ShowKind(size_t index) {
    // Covers the call from OnShow when there are no bulletins at all. A selected index of -1 turns
    // into a huge size_t and is rejected as well.
    if (index >= mKinds.size()) return;
    mCurrentKind = index;
    // Starts again at the first bulletin, because the old index may lie beyond the end of the new
    // kind's list. Kinds in mKinds have at least one bulletin, so this index exists.
    ShowBulletin(0);
}

void UILobbyBulletinWindow::ShowBulletin(size_t index) {
    if (index >= mKinds[mCurrentKind].bulletins.size()) return;
    const protocol::BulletinConfig& bulletin = mKinds[mCurrentKind].bulletins[index];
    ShowContent(bulletin);
    // Must be set before RefreshTabs, which selects the tab by this index.
    mCurrentBulletin = index;
    RefreshTabs();
    // Wait a frame, because SetData may immediately replace this bulletin by another.
    After(0, &UILobbyBulletinWindow::MarkRead);
}

void UILobbyBulletinWindow::MarkRead() {
    // Uses the selection at the time of the call, not at the time of scheduling. If SetData has
    // moved from the first bulletin to the third in between, the third is marked and the first
    // stays unread.
    const protocol::BulletinConfig& bulletin = mKinds[mCurrentKind].bulletins[mCurrentBulletin];
    Service<BulletinService>().SaveBulletinReadTag(bulletin);
    // Redraws the tabs so that the red points and unread counts reflect the bulletin just read.
    RefreshTabs();
    NotificationPopWindowManager::Instance().RemoveBulletinFromPopList(static_cast<int>(bulletin.activity_id()));
}

void UILobbyBulletinWindow::RefreshTabs() {
    lobby::UI_Bulletin_Main& panel = *mMain->m_Bulletin_Main;
    panel.m_TopTabs->Fill<lobby::UI_Button_Bulletin_Tab_L>(
        mKinds, Unguarded([](lobby::UI_Button_Bulletin_Tab_L& tab, const Kind& kind) { SetKindTab(tab, kind.type); }));
    panel.m_TopTabs->SetSelectedIndex(static_cast<int>(mCurrentKind));
    panel.m_TabList->Fill<lobby::UI_Button_Bulletin_Tab>(mKinds[mCurrentKind].bulletins, SetBulletinTab);
    panel.m_TabList->SetSelectedIndex(static_cast<int>(mCurrentBulletin));
}

void UILobbyBulletinWindow::ShowContent(const protocol::BulletinConfig& bulletin) {
    mContent->m_title->SetText(FindPublishedText(bulletin.bulletin_title()));
    // A bulletin without a picture of its own gets the default image.
    mContent->m_PicLoader->SetUrl(bulletin.picture_url().empty()
                                      ? std::string(GlobalDefine::UI_LARGE_ICON_PATH) + "bulletin_img"
                                      : bulletin.picture_url());
    mContent->m_Bulletin_Text_Body->m_title->SetText(FindPublishedText(bulletin.bulletin_content()));
    // Returns to the top, or a long text read before would leave the new one scrolled down.
    mContent->m_Bulletin_Text_Body->GetScrollPane()->SetShareY(0);
    mContent->m_PicLoader->onClick.Add(this, [this, link = bulletin.jump_url()] {
        if (JumpUI::Exexute(link)) Hide();
    });
}

WINDOW(UILobbyBulletinWindow, .layer = UILayerOrder::POP, .blurred = true)
