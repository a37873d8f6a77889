// The map of the beginners' expedition.
#pragma once

#include <optional>

#include "ui/expedition/expedition_item_view.h"
#include "ui/framework/ui_view_component_pool.h"
#include "ui/modes/map_window.h"

namespace lobby {
class UI_NewerExpedition_Main;
}

class UIExpeditionWindow : public WindowOf<lobby::UI_NewerExpedition_Main, UIMapWindow> {
public:
    static void Show();
    static void BackShow();  // returns to the window on the back stack, or opens a new one

    LobbyCommonTopBar TopBar() override;
    std::string GetLoadSceneName() const override;

private:
    void Init() override;
    void OnShow() override;
    void OnHide() override;
    void BuildMarkers() override;
    void PlaceMarkers() override;
    void OnInitExpeditionItems();
    UIExpeditionItemView& CardOf(const ExpeditionItemModel& level);
    static void OnClickExpeditionItem(const ExpeditionItemModel& level);

    ExpeditionWindowProxy* mProxy = nullptr;
    std::optional<UIViewComponentPool<UIExpeditionItemView>> mExpeditionItemsPool;
    bool mIsSetCameraPos = false;  // whether to move the camera to the latest level
};
