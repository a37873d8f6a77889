/*
 * Lists the blocked players and lets the user unblock them one by one. OnShow asks for the cards
 * of all blocked ids, and the answer replaces mBlockUserList, from which FillList builds the rows.
 * Unblock changes the server's list and the local one together, so no new request is needed.
 */
#include "ui/chat/chat_block_list_window.h"

#include "services/chat/chat_manager.h"
#include "services/profile/local_cache_service.h"
#include "services/service_manager.h"
#include "ui/common/UI_Block_List_Item.h"
#include "ui/common/UI_Block_List_Main_Transition.h"
#include "ui/framework/ui_window_manager.h"

void UIChatBlockListWindow::Init() {
    UIWindow::Init();
    HideOnClick({mMain->m_Block_List_Main->m_Bg_Panel->m_Button_Close});
}

void UIChatBlockListWindow::OnShow() {
    UIWindow::OnShow();
    // Shows the cards kept from the last time until the answer arrives; only then is it decided
    // whether the list counts as empty.
    FillList();
    const auto onCards = Guard(this, [this](const std::vector<Card>& cards) {
        mBlockUserList = cards;
        FillList();
        ShowWhetherEmpty();
    });
    Service<LocalCacheService>().SendLoadPlayerCardListReqMsg(ChatManager::Instance().Server().BlockList(), onCards);
}

void UIChatBlockListWindow::FillList() {
    ui::List& list = *mMain->m_Block_List_Main->m_list;
    list.Fill<common::UI_Block_List_Item>(
        mBlockUserList, Guard(this, [this](common::UI_Block_List_Item& row, const Card& card) {
            row.m_Avatar->SetData(card->CardInfo.brief().icon());
            row.m_Name->SetText(card->CardInfo.brief().role_info().name());
            // Passes a copy of the pointer, because Unblock refills the rows, which can destroy
            // this handler together with the card it captured.
            row.m_Button_Unblock->onClick.Add(this, [this, card] { Unblock(Card(card)); });
        }));
    list.SetRowIds(mBlockUserList, [](const Card& card) { return card->CardInfo.brief().id(); });
}

void UIChatBlockListWindow::Unblock(const Card& card) {
    ChatManager::Instance().Server().RemoveBlockList(card->CardInfo.brief().id());
    std::erase(mBlockUserList, card);
    FillList();
    ShowWhetherEmpty();
}

void UIChatBlockListWindow::ShowWhetherEmpty() {
    using Page = common::UI_Block_List_Main::Page_c1;
    mMain->m_Block_List_Main->m_c1->SetSelectedPage(mBlockUserList.empty() ? Page::empty : Page::list);
}

WINDOW(UIChatBlockListWindow, .layer = UILayerOrder::POP, .blurred = true)
