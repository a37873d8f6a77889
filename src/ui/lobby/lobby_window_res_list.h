// Counters of the resources that a page needs, with buttons to get more. They follow changes in the player's bag.
// Create the view for a list of Common/Component_Res:
//
//     auto& counters = UIViewManager::Instance().CreateView<UILobbyWindowResList>(mMain->m_List_Res);
//     AddChild(counters, true);
//     counters.LoadResourceItems(Url(), false);
#pragma once

#include "ui/framework/ui_view.h"

namespace common {
class UI_Component_Res;
}

namespace ui {
class List;
}

class LobbyWindowResListProxy;
struct ResItemModel;

class UILobbyWindowResList : public UIView {
public:
    using UIView::UIView;

    // Shows the resources that the table page_resource lists for the page with this URL: either the main ones, or the
    // extra ones, which have no button to get more.
    void LoadResourceItems(const std::string& url, bool isExtraResourceDisplay);
    void RefreshItemList();
    // Adds a counter before the others. The next LoadResourceItems removes it. A limit of 0 means no limit.
    void AddResourceItem(int cfg, int64_t currentAmount, int limit, bool isExtraResourceDisplay);

    bool IsShipMasteryResourceDisplay = false;

private:
    void Init() override;
    void OnDestroy() override;
    common::UI_Component_Res& CounterOf(const ResItemModel& model);
    void SetResourceItem(const ResItemModel& model);
    void OnItemClick(int cfgId, common::UI_Component_Res& counter, const ui::EventContext& context);
    void OnBuyButtonClick(int cfgId);

    ui::List* mMain = nullptr;
    LobbyWindowResListProxy* mProxy = nullptr;
    bool mIsExtra = false;
};
