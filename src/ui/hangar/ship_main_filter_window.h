// Eight lists of criteria for ships. The window only reports the selection; its caller filters.
#pragma once

#include <array>

#include "ui/framework/ui_window.h"

namespace lobby {
class UI_ShipFilter_Main;
}
namespace ui {
class List;
}

class UIShipMainFilterWindow : public WindowOf<lobby::UI_ShipFilter_Main> {
public:
    // Indices of the selected entries: rank, rarity, colour, tag, nation, halo, buff, debuff.
    using Selections = std::array<std::vector<int>, 8>;
    using Check = Event<const std::vector<int>&>;

    void SetShipTotalCount(int count);
    void InitSelections(const Selections& selections);

    Event<> OnFilterBegin;
    // The events for buffs and debuffs pass the ids of the selected entries, the other events their indices.
    Check OnShipRankFilterCheck, OnShipRarityFilterCheck, OnShipColorFilterCheck, OnShipTagFilterCheck,
        OnShipNationFilterCheck, OnShipHaloFilterCheck, OnShipBuffFilterCheck, OnShipDebuffFilterCheck;
    Event<const Selections&> OnFilterEnd;

private:
    struct Category {
        ui::List* list;
        Check* check;
        bool isOfBuffs = false;
    };

    void Init() override;
    void OnHide() override;
    void OnApplyBtnClick();
    void OnResetBtnClick();

    std::array<Category, 8> mCategories{};
};
