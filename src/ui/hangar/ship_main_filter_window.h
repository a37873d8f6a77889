// Eight lists of what ships may be like. It filters nothing itself: it tells who opened it what was chosen.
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
    // The places of the chosen entries: rank, rarity, colour, tag, nation, halo, buff, debuff.
    using Selections = std::array<std::vector<int>, 8>;
    using Check = Event<const std::vector<int>&>;

    void SetShipTotalCount(int count);
    void InitSelections(const Selections& selections);

    // Raised in this order when the player applies, and emptied when it hides. The checks tell places, but those of
    // buffs and debuffs the numbers of the buffs.
    Event<> OnFilterBegin;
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
