// The counters of the resources that matter on a page. They follow the bag, and lead to more of what runs out.
// It is a view around a list in a row, whose item is Common/Component_Res:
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

    // From the page's row of page_resource. Extra ones only tell what they are.
    void LoadResourceItems(const std::string& url, bool isExtraResourceDisplay);
    void RefreshItemList();
    // In front of the others, until the next load. A limit of 0 is none.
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
