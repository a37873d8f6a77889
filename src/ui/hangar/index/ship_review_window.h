// Shows players' ratings of a ship for each mode, and recommended crews. The player's own ratings are sent when they
// leave the tab with the ratings.
#pragma once

#include "base/task.h"
#include "services/hangar/ship_rate_service.h"
#include "ui/framework/ui_window.h"

class ShipItemData;

namespace lobby {
class UI_RecommendItem;
class UI_ReviewItem;
class UI_ShipReview_Main_Transition;
}  // namespace lobby

struct CrewItemAttr {
    int ItemId = 0, CrewAttrTypeId = 0;
};

class UIShipReviewWindow : public WindowOf<lobby::UI_ShipReview_Main_Transition> {
public:
    static void Show(std::shared_ptr<ShipItemData> ship);

    UIShipReviewWindow();
    void SetShipData(std::shared_ptr<ShipItemData> ship);

private:
    void Init() override;
    void OnShow() override;
    void OnClickDeviceBackButton() override;
    void Close();
    void Refresh();

    void ShowRatings();
    void SetReviewItem(lobby::UI_ReviewItem& item, const RateInfo& aspect);
    const char* WhyNotRate() const;  // returns a text key, or null if rating is possible
    void OnRateClick(RateInfo aspect);
    void OnConfirmRate(int sysIndex, int rate);
    RateInfo* PendingRating(int sysIndex);
    // Returns whether the player has unsent ratings. If so, asks whether to send them.
    bool IsNeedSubmitRate(Callback<void()> onCancel = {});
    Task<> SubmitRate();

    void ShowRecommendations();
    void SetRecommendItem(lobby::UI_RecommendItem& item, const CrewItemAttr& crew);
    void OnRecommendClick(const CrewItemAttr& crew);

    std::shared_ptr<ShipItemData> mShipItemData;
    std::vector<RateInfo> mRatingList;  // the player's unsent ratings
    bool mIsRateSelected = true;
};
