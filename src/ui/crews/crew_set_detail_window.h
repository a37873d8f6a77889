// Set bonuses of one crew's set, or of all sets on a ship.
#pragma once

#include "items/crew_set.h"
#include "ui/common/ui_toast_window_base.h"

class CrewItemData;

namespace ui {
class List;
}
namespace lobby {
class UI_SetDetailPopWindow;
class UI_Variable_SetInfo_Item;
}  // namespace lobby

class UICrewSetDetailWindow : public WindowOf<lobby::UI_SetDetailPopWindow, UIToastWindowBase> {
public:
    static void ShowFor(const std::shared_ptr<CrewItemData>& crew);

    void SetData(std::any infos) override;  // a std::vector<CrewSetInfo>
    void SetCrew(const CrewItemData& crew);
    void SetSetType(int setType, bool needVariableSetAttributeShow);
    void SetPosition(const ui::Object& target);  // to the right of the target
    void ResetPosition();

private:
    void Init() override;
    void OnBlankClicked(ui::EventContext& context) override;

    ui::List& Sets() const;
    void AddOneTierSet(const CrewSetInfo& info);
    lobby::UI_Variable_SetInfo_Item& AddTieredSet(int setType, int reach);
    void MakeFoldable(lobby::UI_Variable_SetInfo_Item& entry);
    void FitEntries();

    Vector2 mInitPos{0, 0};
};
