// The ships of one nation in the index. SetData takes the nation's id.
#pragma once

#include "ui/framework/ui_navigation_window.h"
#include "ui/hangar/index/ship_index_proxies.h"
#include "ui/lobby/common_top_bar.h"

namespace lobby {
class UI_RarityItem;
class UI_ShipIndex_Nation;
class UI_ShipItem;
}  // namespace lobby

class UIShipNationIndexWindow : public NavigationWindowOf<lobby::UI_ShipIndex_Nation>, public ICommonTopBar {
public:
    UIShipNationIndexWindow();
    LobbyCommonTopBar TopBar() override;
    // The value must hold an int, or std::any_cast throws std::bad_any_cast. Builds the nation's
    // cards and scrolls to the top.
    void SetData(std::any nation) override;
    void Back() override;

private:
    using Model = ShipNationIndexWindowModel;

    void Init() override;
    void OnShow() override;
    // Runs on each event from the proxy, also when only the states of the cards were refreshed.
    void OnRarityItemModelListUpdate(const std::vector<Model::RarityItemModel>& groups);
    void SetRarityItem(lobby::UI_RarityItem& item, const Model::RarityItemModel& group);
    void SetShipItem(lobby::UI_ShipItem& item, const std::shared_ptr<Model::ShipItemModel>& card);
    void ShipItemClick(Model::ShipItemModel& card);

    // Set in Init, so the methods that use it must run after that.
    ShipNationIndexWindowProxy* mProxy = nullptr;
};
