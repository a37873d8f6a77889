#include "ui/battle/over_the_sea.h"

#include "engine/render/camera.h"
#include "engine/ui/component.h"
#include "ui/framework/world_to_ui.h"

void PlaceOver(ui::Object& object, const Vector3& worldPosition) {
    // TODO(BattleCameraController): its camera looks, not the main one.
    if (Camera::Main()) object.SetPosition(Utils::WorldToUIPosition(*object.Parent(), worldPosition).position);
}

void PlaceHighOver(ui::Object& object, const Vector3& worldPosition) {
    // TODO(BattleCommonConfigAsset): y grows by GetShipNamePositionHeight of its ShipNamePositionConfig.
    PlaceOver(object, worldPosition);
}
