// The contents of the temporary bag, which the player claims here.
#pragma once

#include "base/task.h"
#include "protocol/item/temporary_bag.pb.h"
#include "ui/framework/ui_view.h"

class CommonItemData;
struct temp_bag_raw;

namespace lobby {
class UI_TempBag;
class UI_TempBagItem;
}  // namespace lobby

struct TempBagItemModel {
    protocol::TempBagItem TempBagItem;
    const temp_bag_raw* TempBagRaw = nullptr;
    std::shared_ptr<CommonItemData> ItemData;  // null if the tables lack the item

    int64_t EnterBagTime() const;
};

class UITempBagView : public ViewOf<lobby::UI_TempBag> {
public:
    void ShowTempBag();

private:
    void Init() override;
    void OnShow() override;
    void OnHide() override;

    void UpdateTempBagList();
    void TempBagItemRenderer(lobby::UI_TempBagItem& row, const TempBagItemModel& model);

    void OnTempBagItemClaimButtonClick(const TempBagItemModel& model);
    void AskOverLimit(const TempBagItemModel& model);
    Task<> CollectTempBagItem(TempBagItemModel model);

    std::vector<TempBagItemModel> mTempBagItemModelList;
};
