/*
 * Keeps the loaded ship settings in a singleton's shared pointer, so the plain pointer from
 * instance() owns nothing, and registers ShipSettings as a record type.
 */
#include "battle/ships/ship_settings.h"

#include "base/gathered.h"
#include "engine/scene/prefab.h"

namespace {

struct LoadedShipSettings : Singleton<LoadedShipSettings> {
    std::shared_ptr<ShipSettings> sShipSettings = Assets::Instance().Load<ShipSettings>("Resources/ShipSettings.asset");
};

}  // namespace

const ShipSettings* ShipSettings::instance() { return LoadedShipSettings::Instance().sShipSettings.get(); }

GATHERED(TextTypes& types) { types.AddRecord<ShipSettings>("ShipSettings"); }
