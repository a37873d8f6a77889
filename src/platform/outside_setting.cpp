#include "platform/outside_setting.h"

#include "base/gathered.h"
#include "engine/assets/assets.h"
#include "engine/scene/prefab.h"

const OutsideSetting& OutsideSetting::Instance() {
    struct Holder : Singleton<Holder> {
        std::shared_ptr<OutsideSetting> setting =
            Assets::Instance().Load<OutsideSetting>("Resources/OutsideSetting.asset");
    };
    return Need(Holder::Instance().setting.get(), "Resources/OutsideSetting.asset");
}

GATHERED(TextTypes& types) { types.AddRecord<OutsideSetting>("OutsideSetting"); }
