#include "framework/settings/product_setting.h"

#include "base/gathered.h"
#include "engine/assets/assets.h"
#include "engine/scene/prefab.h"

const ProductSetting& ProductSetting::Instance() {
    struct Holder : Singleton<Holder> {
        std::shared_ptr<ProductSetting> setting =
            Assets::Instance().Load<ProductSetting>("Resources/ProductSetting.asset");
    };
    return Need(Holder::Instance().setting.get(), "Resources/ProductSetting.asset");
}

GATHERED(TextTypes& types) { types.AddRecord<ProductSetting>("ProductSetting"); }
