// The button that shows a crew or an accessory.
#pragma once

#include "engine/ui/controller.h"
#include "ui/common/UI_Button_CrewItem_S_Layout.h"
#include "ui/common/items/common_item_view.h"

class CrewItemData;
class GenerationCrewItemData;

namespace common {

class UI_Button_CrewItem_S : public UI_Button_CrewItem_S_Layout, public ICommonItemView {
public:
    void SetCommonItemData(const std::shared_ptr<CommonItemData>& item) override;
    void SetAmount(int64_t amount) override;
    void SetStyleType(ItemStyleType style) override;
    void SetCommonItemTipsType(CommonItemTipsType type) override { mCommonItemTipsType = type; }
    void SetLongPressShowCommonItemTips(bool) override {}
    void AddShowCommonItemTipsListener(TipsListener listener) override { mShowItemTipsListener = std::move(listener); }

    const std::shared_ptr<CommonItemData>& Crew() const { return mCrew; }
    // Whether to show the ship on which the crew serves.
    void SetShowEquipShipEnable(bool shown) { m_c2->SetSelectedIndex(shown); }

    void ClearClickEvent() { onClick.Clear(); }
    void RegistExtraClickEvent(Callback<void()> action) { onClick.Append(this, std::move(action)); }

private:
    void ShowRandomCrew(const GenerationCrewItemData& crew);
    void ShowCrew(const CrewItemData& crew);
    void ShowShip(const CommonItemData* ship);  // the ship on which the crew serves, or null
    void ShowRarity(int rarity);
    void OfferToSell();
    void OnCrewClick(ui::EventContext& context);

    std::shared_ptr<CommonItemData> mCrew;
    CommonItemTipsType mCommonItemTipsType = CommonItemTipsType::Default;
    TipsListener mShowItemTipsListener;
};

}  // namespace common
