/*
 * Fills the start page with one entry per nation. Each time the page is shown, the proxy counts
 * again and raises its event, and the handler fills the list through ShowNation. That way, red
 * points and counts are current after a return from a nation's page, which a tap on an entry
 * opens.
 */
#include "ui/hangar/index/ship_index_window.h"

#include "framework/assets/asset_paths.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/hangar/index/ship_nation_index_window.h"
#include "ui/lobby/UI_ShipIndex_Main.h"
#include "ui/lobby/UI_ShipIndex_NationItem.h"
#include "ui/lobby/lobby_window.h"

namespace {

void ShowNation(lobby::UI_ShipIndex_NationItem& item, const ShipIndexWindowModel::NationItemModel& model) {
    using Mark = lobby::UI_ShipIndex_NationItem::Page_c1;
    item.m_FlagLoader->SetUrl(GlobalDefine::UI_SHIP_NATION_PATH + std::to_string(model.Nation));
    item.m_Flagship->SetUrl(fmt::format("Assets/InnerResources/Textures/ShipNationPicture/{}", model.Nation));
    // A nation id of 0 or less has no name text and gets an empty label.
    item.m_Nation->SetText(model.Nation > 0 ? Loc(fmt::format("LOC_NATION_{}", model.Nation)) : "");
    item.m_Num->SetText(fmt::format("{}/{}", model.UnlockShipCount, model.TotalShipCount));
    // A percentage: 3 of 12 ships gives 25. The total can't be 0, because SetNations lists only
    // nations with at least one visible ship.
    item.m_Progress->SetValue(100.0f * static_cast<float>(model.UnlockShipCount) /
                              static_cast<float>(model.TotalShipCount));
    item.m_c1->SetSelectedPage(model.ShowRedPoint ? Mark::unseen : Mark::seen);
    // Copies the id, because the model belongs to the proxy and the next SetNations clears its
    // list.
    item.onClick.Set(&item, [nation = model.Nation] {
        UIWindowManager::Instance().NavToShowWindow<UIShipNationIndexWindow>(nation);
    });
}

}  // namespace

UIShipIndexWindow::UIShipIndexWindow() = default;

LobbyCommonTopBar UIShipIndexWindow::TopBar() {
    return LobbyCommonTopBar().SetLocId("LOC_SHIP_INDEX_TITLE", Guard(this, &UIShipIndexWindow::Back));
}

std::string UIShipIndexWindow::BackPageUrl() const { return UIWindowManager::Instance().GetUrl<UILobbyWindow>(); }

void UIShipIndexWindow::Init() {
    UINavigationWindow::Init();
    mProxy = CreateProxy<ShipIndexWindowProxy>();
    mProxy->OnNationItemModelListUpdate.Add(this, &UIShipIndexWindow::OnNationItemModelListUpdate);
}

void UIShipIndexWindow::OnShow() {
    UINavigationWindow::OnShow();
    mProxy->SetNations();
}

void UIShipIndexWindow::OnNationItemModelListUpdate(const std::vector<ShipIndexWindowModel::NationItemModel>& nations) {
    mMain->m_list->Fill<lobby::UI_ShipIndex_NationItem>(nations, ShowNation);
}

WINDOW(UIShipIndexWindow, .fullScreen = true)
