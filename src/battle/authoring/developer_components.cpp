// Components for testing, which developers put into a scene.
#include "base/gathered.h"
#include "battle/data/local_level_configs.h"
#include "engine/scene/mono_singleton.h"
#include "engine/scene/prefab.h"
#include "services/battle/battle_info_manager.h"

namespace {

class ShipAttributeDebugger : public MonoSingleton<ShipAttributeDebugger> {
    void InitOnAwake() override { Owner().DestroyNow(); }  // removes the developers' tool from the scene
};

struct TestTutorialBattle : Component {
    bool StartBattle = false;
    std::shared_ptr<TutorialModeConfigAsset> Config;
    FIELDS(StartBattle, Config)

    void Update() override {
        if (std::exchange(StartBattle, false)) BattleInfoManager::Instance().StartTutorialBattle(Config);
    }
};

}  // namespace

GATHERED(TextTypes& types) {
    types.AddComponent<ShipAttributeDebugger>("ShipAttributeDebugger");
    types.AddComponent<TestTutorialBattle>("TestTutorialBattle");
}
