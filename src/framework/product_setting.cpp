/*
 * Gives access to the product settings asset. The holder keeps the shared pointer, so the returned
 * reference needs no other owner.
 */
#include "framework/product_setting.h"

#include "engine/assets/assets.h"

const ProductSetting& ProductSetting::Instance() {
    struct Holder : Singleton<Holder> {
        std::shared_ptr<ProductSetting> setting =
            Assets::Instance().Load<ProductSetting>("Resources/ProductSetting.asset");
    };
    return Need(Holder::Instance().setting.get(), "Resources/ProductSetting.asset");
}
