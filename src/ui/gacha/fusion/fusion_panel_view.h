// The portal's page for fusion: recipes, and the selected one as a tree of slots.
#pragma once

#include "base/task.h"
#include "services/gacha/fusion_data.h"
#include "ui/framework/ui_view.h"
#include "ui/hangar/upgrade/ship_use_questions.h"

namespace common {
class UI_Button_Ship_S_Multiply;
}

namespace lobby {
class UI_Button_Ship_S_Fusion;
class UI_Fusion_Panel;
class UI_Fusion_Tab;
class UI_Fusion_TreeItem;
}  // namespace lobby

namespace ui {
class Button;
class Graph;
}  // namespace ui

class UIFusionPanelView : public ViewOf<lobby::UI_Fusion_Panel> {
public:
    static constexpr int YEARSECONDS = 31'536'000;

    UIFusionPanelView();
    void TabSelect(fusion_info_raw* recipe);  // null selects the first
    void ResetSceneCamera() const;
    bool CloseList();  // returns false if no list was open

private:
    using Ship = std::shared_ptr<ShipItemData>;
    struct CameraPose {
        Vector3 position, angles;
        float fieldOfView;
    };

    void Init() override;
    void RefreshPanel();
    void SetTab(lobby::UI_Fusion_Tab& tab, fusion_info_raw* recipe);
    void SetTargetFusion(fusion_info_raw* recipe);
    void ShowLimit();
    void SetSceneCameraInfo();

    void RefreshFusionInfo();
    void SetTreeItem(lobby::UI_Fusion_TreeItem& item, int slotIndex);
    void SetSlotCard(lobby::UI_Button_Ship_S_Fusion& card, int slotIndex);
    void SetButtonState(fusion_info_raw* recipe, ui::Button& button, ui::Graph& holder);
    bool IsListOpen() const;
    void ShowList(bool isOpen);

    void OnItemClick(int slotIndex);
    void RefreshShipListPanel();
    void SetShipCell(common::UI_Button_Ship_S_Multiply& cell, const Ship& ship);
    Task<> OnShipItemClick(Ship ship);
    bool TellIfEnded(const fusion_info_raw* recipe) const;

    GivenUpShips ShipsFor(int recipeId);
    Task<> Fuse(int recipeId, Ref<ui::Graph> holder);
    void PresentShip(const Ship& ship);

    FusionData mFusionData;
    fusion_info_raw* mSelectFusionInfoRaw = nullptr;  // null if there are no recipes
    int mSelectSlot = -1;                             // the last tapped slot
    std::optional<CameraPose> mSceneCamera;
};
