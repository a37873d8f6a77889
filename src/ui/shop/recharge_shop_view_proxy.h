/*
 * Holds the models for the shop type set last and passes confirmed purchases on to the page
 * through OnRechargeSuccess.
 */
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
    // The order may change after a purchase, and SetRechargeShopType replaces the contents, so an
    // index into this list should not be kept.
    const RechargeShopItemModels& ShopItemModels() const { return mModels; }
    Event<const RechargeShopItemModel&> OnRechargeSuccess;  // raised when something on this page was bought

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
