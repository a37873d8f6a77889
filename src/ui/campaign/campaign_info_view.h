// The marker of a chapter on the campaign's map.
#pragma once

#include "ui/campaign/campaign_window_proxy.h"
#include "ui/framework/ui_view.h"

namespace lobby {
class UI_Campaign_Info;
}

class UICampaignInfoView : public ViewOf<lobby::UI_Campaign_Info> {
public:
    void SetData(const CampaignItemModel& model, int hard);
    const CampaignItemModel& ItemModel() const { return mModel; }
    void UpdateStar();
    void UpdateState();
    void Update();  // moves the marker to its place on the map

    Callback<void(const CampaignItemModel&)> OnClick;  // not called if the chapter is locked

private:
    void Init() override;
    void ShowItem(int hard);

    CampaignItemModel mModel;
    int mHard = 1;
};
