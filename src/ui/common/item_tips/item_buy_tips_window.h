// Describes an item, optionally with a button to buy it.
#pragma once

#include <memory>

#include "ui/framework/ui_window.h"

class CommonItemData;
class UniversalItemData;
struct crew_enchant_min_max_desc;

namespace common {
class UI_ItemBuyTips_Main_Transition;
class UI_ItemBuyTips_Main;
}  // namespace common
namespace protocol {
class ActivityShipRoadDetail;
class ShipRoadActivityInfoConfig;
class ShipRoadActivityInfoRewardRaw;
}  // namespace protocol

class UIItemBuyTipsWindow : public WindowOf<common::UI_ItemBuyTips_Main_Transition> {
public:
    static void ShowFor(const std::shared_ptr<CommonItemData>& item);

    Callback<void()> OnClickBuyListener, OnClickShipRoadListener;  // these listeners must also close the window

    void SetItemInfo(const std::shared_ptr<CommonItemData>& item);
    void SetItemInfo(const crew_enchant_min_max_desc& enchantDesc);
    void SetScroll(const std::shared_ptr<CommonItemData>& item, int minNum, int maxNum);  // shows "minNum-maxNum"
    void SetBuyItemInfo(const std::shared_ptr<CommonItemData>& item, const std::shared_ptr<UniversalItemData>& price);
    // Replaces the price of SetBuyItemInfo with one in a currency that is not in the bag. The player has `holdAmount`
    // of it.
    void SetBuyItemButton(const std::string& icon, int amount, int holdAmount);
    // Shows a reward of the event "ship road", with the keys or points required.
    void SetShipRoad(const protocol::ActivityShipRoadDetail& detail, const protocol::ShipRoadActivityInfoConfig& config,
                     const protocol::ShipRoadActivityInfoRewardRaw& configReward,
                     const std::shared_ptr<CommonItemData>& item);
    void CloseWindow() { Hide(); }

private:
    enum Mode { Purchase, Information, ShipRoad };
    struct Words {
        std::string name, desc, expertise;
    };

    void Init() override;
    void OnHide() override;
    void Show(Mode mode, Callback<Words()> words);
    void ShowItem(Mode mode, const std::shared_ptr<CommonItemData>& item);
    void ShowRoadCost(const protocol::ActivityShipRoadDetail& detail,
                      const protocol::ShipRoadActivityInfoConfig& config,
                      const protocol::ShipRoadActivityInfoRewardRaw& configReward);

    common::UI_ItemBuyTips_Main* mPanel = nullptr;
};
