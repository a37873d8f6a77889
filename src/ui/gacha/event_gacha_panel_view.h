// The portal's panel for event pools: welfare pools for new players, colourful pools that guarantee a ship, and gold
// pools, whose points buy ships and items.
#pragma once

#include "ui/gacha/gacha_pool_panel.h"

class UIEventGachaPanelView : public GachaPoolPanel {
public:
    Callback<void(const std::string& url, const std::string& language)> OnChangeBackGroundImg;
    Callback<void()> onNoPoolLeft;

    void SelectByConsumeItemId(int itemId);
    void SelectByActivityId(int activityId);

private:
    void Init() override;
    bool IsListed(const GachaItemModel& pool) const override;
    void OnUpdateActivityList() override;
    void RefreshGachaTab(lobby::UI_Button_GachaTab& tab, const GachaItemModel& pool) override;
    void ShowPool(const GachaItemModel& pool) override;
    void OnOneSummonButtonClick() override;
    void OnTenSummonButtonClick() override;
    void OnInfoButtonClick();
};
