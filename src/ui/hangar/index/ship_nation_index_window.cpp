/*
 * Lists one nation's ships in rarity groups and opens the detail page for a tapped one. SetData
 * makes the proxy build the cards, whose event fills a list of groups, each with an inner list of
 * ships. Showing the page again only refreshes the states of these cards. Leaving through Back
 * saves the seen marks and drops the cards, so SetData has to run again for the next visit.
 */
#include "ui/hangar/index/ship_nation_index_window.h"

#include "config/ship_info_raw.h"
#include "framework/assets/asset_paths.h"
#include "items/ship_item_data.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/hangar/index/ship_index_show_window.h"
#include "ui/lobby/UI_RarityItem.h"
#include "ui/lobby/UI_ShipIndex_Nation.h"
#include "ui/lobby/UI_ShipItem.h"

UIShipNationIndexWindow::UIShipNationIndexWindow() = default;

LobbyCommonTopBar UIShipNationIndexWindow::TopBar() {
    return LobbyCommonTopBar().SetLocId("LOC_SHIP_NATION_INDEX_TITLE", Guard(this, &UIShipNationIndexWindow::Back));
}

void UIShipNationIndexWindow::Init() {
    UINavigationWindow::Init();
    mProxy = CreateProxy<ShipNationIndexWindowProxy>();
    mProxy->OnRarityItemModelListUpdate.Add(this, &UIShipNationIndexWindow::OnRarityItemModelListUpdate);
}

void UIShipNationIndexWindow::OnShow() {
    UINavigationWindow::OnShow();
    // The detail page may have marked ships as seen, so the states of the cards are read again.
    mProxy->RefreshReadNewState();
}

void UIShipNationIndexWindow::SetData(std::any nation) {
    const int id = std::any_cast<int>(nation);
    mMain->m_FlagLoader->SetUrl(GlobalDefine::UI_SHIP_NATION_PATH + std::to_string(id));
    mMain->m_Flagship->SetUrl(fmt::format("Assets/InnerResources/Textures/ShipNationPicture/{}", id));
    mMain->m_Nation->SetText(id > 0 ? Loc(fmt::format("LOC_NATION_{}", id)) : "");
    mProxy->SetRarityItemList(id);
    mMain->m_list->ScrollToItem(0);
}

void UIShipNationIndexWindow::Back() {
    UINavigationWindow::Back();
    // Seen marks are saved once on leaving instead of at each tap.
    mProxy->SaveReadNewShip();
    mProxy->Clear();
}

void UIShipNationIndexWindow::OnRarityItemModelListUpdate(const std::vector<Model::RarityItemModel>& groups) {
    mMain->m_list->Fill<lobby::UI_RarityItem>(groups, Guard(this, &UIShipNationIndexWindow::SetRarityItem));
}

void UIShipNationIndexWindow::SetRarityItem(lobby::UI_RarityItem& item, const Model::RarityItemModel& group) {
    item.m_title->SetRarity(group.Rarity);
    item.m_list->Fill<lobby::UI_ShipItem>(group.ShipItemDataList, Guard(this, &UIShipNationIndexWindow::SetShipItem));
    // The inner list needs its final height before the group derives its own from it: with the
    // list at y 60 and 400 high, the group becomes 460.
    item.m_list->ResizeToFit();
    item.SetHeight(item.m_list->Y() + item.m_list->Height());
}

void UIShipNationIndexWindow::SetShipItem(lobby::UI_ShipItem& item, const std::shared_ptr<Model::ShipItemModel>& card) {
    // Page numbers follow the order of ShipItemState: 0 normal, 1 new, 2 locked.
    item.m_c1->SetSelectedIndex(static_cast<int>(card->State));
    item.m_ShipCard->SetCommonItemData(card->Ship);
    item.m_ShipCard->SetCommonItemTipsType(CommonItemTipsType::None);
    item.m_Tag->SetText(card->Ship->ShipInfoRaw()->LocalizationTag());
    item.m_ShipName->SetText(card->Ship->LocalizationName());
    // Capturing the pointer keeps the card alive even after the proxy has cleared its model.
    item.onClick.Set(this, [this, card] { ShipItemClick(*card); });
}

void UIShipNationIndexWindow::ShipItemClick(Model::ShipItemModel& card) {
    if (card.State == Model::ShipItemState::New) mProxy->ReadNewShip(card);
    UIWindowManager& windows = UIWindowManager::Instance();
    // The window is loaded before it is shown, because its OnShow reads the list that SetShips
    // stores. The index fits this list, since it was counted in the proxy's flat list.
    windows.LoadWindow(windows.GetUrl<UIShipIndexShowWindow>(),
                       Guard(this, [this, &windows, index = card.Index](UIWindow* window) {
                           dynamic_cast<UIShipIndexShowWindow&>(*window).SetShips(mProxy->AllShipInNationList(), index);
                           windows.NavToShowWindow<UIShipIndexShowWindow>();
                       }));
}

WINDOW(UIShipNationIndexWindow, .fullScreen = true)
