// Messages about accessories, such as why one does not fit a ship.
#pragma once

#include "ui/framework/ui_window.h"

namespace common {
class UI_AccessoryBoxTips_Main_Transition;
}
namespace lobby {
class UI_AccessoryEquipTips_Main_Transition;
}

class UIAccessoryEquipTipsWindow : public WindowOf<lobby::UI_AccessoryEquipTips_Main_Transition> {
public:
    void SetData(std::any accessory) override;  // a shared_ptr<CrewItemData>
    void SetSlotLocked();
    void SetNationWrong();

private:
    void Init() override;
};

class UIAccessoryBoxTipsWindow : public WindowOf<common::UI_AccessoryBoxTips_Main_Transition> {
public:
    void SetData(std::any box) override;  // a shared_ptr<GenerationCrewItemData>

private:
    void Init() override;
};
