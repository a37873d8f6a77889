// Panel for all gacha pools except event pools.
#pragma once

#include "ui/gacha/gacha_pool_panel.h"

class UIGachaPanelView : public GachaPoolPanel {
public:
    Callback<void(const std::string& url)> OnChangeBackGroundImg;

    // Returns true, and shows a message, if the player lacks the item for one summon.
    static bool TryShowSummonConsumeItemNotEnoughTips(const GachaItemModel& pool);

    void SelectFirst() override;

private:
    void Init() override;
    bool IsListed(const GachaItemModel& pool) const override;
    void RefreshGachaTab(lobby::UI_Button_GachaTab& tab, const GachaItemModel& pool) override;
    void ShowPool(const GachaItemModel& pool) override;
    void OnOneSummonButtonClick() override;
    void OnTenSummonButtonClick() override;
};
