// Explains that medals are won in raids, and leads there.
#pragma once

#include "ui/framework/ui_window.h"

class CommonItemData;

namespace lobby {
class UI_GreatHall_Upgrade_Faild_Transition;
}

class UIGreatHallUpgradeFaildWindow : public WindowOf<lobby::UI_GreatHall_Upgrade_Faild_Transition> {
public:
    static bool IsAvailableItem(const CommonItemData& itemData);

    void SetConsumeIcon(const std::shared_ptr<CommonItemData>& itemData, bool isGetItem);

private:
    void Init() override;
    void GoToRaids();
};
