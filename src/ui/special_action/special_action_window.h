// The map of the special actions, or of the limited-time ones.
#pragma once

#include "ui/modes/map_window.h"
#include "ui/special_action/special_action_window_proxy.h"

namespace lobby {
class UI_SpecialAction_Item;
class UI_SpecialAction_Main;
}  // namespace lobby

// The window keeps no copy of the sub type or of the models; it reads the first from
// SpecialActionService and the second from its proxy.
class UISpecialActionWindow : public WindowOf<lobby::UI_SpecialAction_Main, UIMapWindow> {
public:
    static void Show(SpecialActionSubType subType);
    static void BackShow();

    LobbyCommonTopBar TopBar() override;
    std::string GetLoadSceneName() const override;

private:
    static bool IsLimitTime();

    void Init() override;
    void OnShow() override;
    // Rebuilds the models; the cards follow through the proxy's event.
    void BuildMarkers() override;
    void PlaceMarkers() override;
    void OnActionItemsUpdate();
    void OnActionItemUpdate(int index);
    // The index must be below the number of cards already created.
    lobby::UI_SpecialAction_Item& Card(int index) const;
    void ShowLimitTimeAction(lobby::UI_SpecialAction_Item& card, const ActionInfoItemModel& model);
    void ShowAction(lobby::UI_SpecialAction_Item& card, const ActionInfoItemModel& model);
    void OnActionClick(const ActionInfoItemModel& model);

    // Null until Init() creates it, so the other methods rely on Init() having run.
    SpecialActionWindowProxy* mProxy = nullptr;
};
