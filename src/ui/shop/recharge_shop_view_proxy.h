// Knows what a page of the recharge shop sells, and what came of a purchase.
#pragma once

#include "ui/framework/while_shown.h"
#include "ui/shop/recharge_shop_model.h"

namespace protocol {
class BuyRechargeShopItemAckMsg;
class RechargeSuccessNtfMsg;
}  // namespace protocol

class RechargeShopViewProxy : public ViewProxy {
public:
    explicit RechargeShopViewProxy(std::string name);

    void SetRechargeShopType(int rechargeShopType);
    const RechargeShopItemModels& ShopItemModels() const { return mModels; }
    Event<const RechargeShopItemModel&> OnRechargeSuccess;  // something of this page has been bought

private:
    void AddBundles();
    void ResortModels();
    std::shared_ptr<RechargeShopItemModel> Find(int id, bool isBundle) const;
    void OnBought(const protocol::BuyRechargeShopItemAckMsg& answer);
    void OnPaid(const protocol::RechargeSuccessNtfMsg& notice);
    void TakeRow(int id);
    void TakeBundle(int id);

    RechargeShopItemModels mModels;
};
