// A ship's mastery tree.
#pragma once

#include <array>

#include "items/ship_mastery_data.h"
#include "ui/framework/ui_navigation_window.h"
#include "ui/lobby/common_top_bar.h"

namespace lobby {
class UI_Mastery_Branch;
class UI_Mastery_Main;
class UI_Mastery_Node;
}  // namespace lobby

namespace ui {
class Transition;
}

class UIShipMasteryUnlockWindow;

// The tree comes in through SetMasteryData. The outcome of an unlock, a reset or a purchase of
// scrolls arrives separately, as an Ack message with its own handler, so a click handler can't
// treat its request as done when it returns.
class UIShipMasteryWindow : public NavigationWindowOf<lobby::UI_Mastery_Main>, public ICommonTopBar {
public:
    UIShipMasteryWindow();

    void SetMasteryData(std::shared_ptr<ShipMasteryData> data);
    void RefreshPanel();

    std::string BackPageUrl() const override;
    void Back() override;
    LobbyCommonTopBar TopBar() override;

private:
    void Init() override;
    void OnShow() override;
    void OnHide() override;

    void SetTopBarInfo();
    void SetBranch(lobby::UI_Mastery_Branch& column, ShipMasteryType type);
    void SetNode(lobby::UI_Mastery_Node& cell, const ShipMasteryItemData& node);
    void SetSonsLine(lobby::UI_Mastery_Node& cell, const ShipMasteryItemData& node);
    // Lines start in kMasteryRows - 1 rows, because none starts in the last one, so the highest
    // row that mTransitions can be asked for is kMasteryRows - 2.
    void PlayTransRow(size_t index);
    void ClearTransitions();

    void OnNodeClick(int masteryId);
    void OnResetClick();
    void OnTreeChanged();
    void OnShipNatureUnlockAckMsg(const protocol::ShipNatureUnlockAckMsg& answer);
    void OnShipNatureResetAckMsg(const protocol::ShipNatureResetAckMsg& answer);
    void OnBuyAllShipNatureScrollAckMsg(const protocol::BuyAllShipNatureScrollAckMsg& answer);

    // Shared, so the tree's data stays alive while the window holds it, even after the caller has
    // let go.
    std::shared_ptr<ShipMasteryData> mShipMasteryData;
    Ref<UIShipMasteryUnlockWindow> mUIShipMasteryUnlockWindow;
    // Light effects along the lines between masteries, by the row where the line starts.
    std::array<std::vector<Ref<ui::Transition>>, kMasteryRows - 1> mTransitions;
};
