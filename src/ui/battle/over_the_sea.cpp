/*
 * Turns points of the 3D battle into positions in a UI object's parent. PlaceInParent returns the
 * position and can use the main camera outside a battle; the Place functions move the object and
 * need a battle stage.
 */
#include "ui/battle/over_the_sea.h"

#include "battle/stage/battle_common_config.h"
#include "battle/stage/battle_scene_stage.h"
#include "engine/render/camera.h"
#include "engine/ui/stage.h"
#include "ui/framework/world_to_ui.h"

std::optional<Vector2> PlaceInParent(const ui::Object& object, const Vector3& worldPosition) {
    BattleSceneStage* stage = BattleSceneStage::Current();
    const Camera* camera = stage ? stage->CameraController().BattleCamera() : Camera::Main();
    // A depth of zero or less means the point is not in front of the camera.
    if (!camera || camera->WorldToScreen(worldPosition).z <= 0) return std::nullopt;
    return Utils::WorldToUIPosition(*object.Parent(), worldPosition, camera).position;
}

namespace {

void Place(ui::Object& object, const Vector3& worldPosition, const BattleCommonConfigAsset* heights) {
    BattleSceneStage* stage = BattleSceneStage::Current();
    const Camera* camera = stage ? stage->CameraController().BattleCamera() : nullptr;
    // Without a battle camera the object keeps its last position.
    if (!camera) return;
    const Vector3 screen = stage->CameraController().WorldToScreenPos(worldPosition);
    if (screen.z <= 0) return object.SetPosition(kFarOffTheScreen);  // the camera would mirror points behind it
    Vector2 place = object.Parent()->StageToLocal(ui::Stage::Instance().FromPixels({screen.x, screen.y}));
    // The extra height depends on the depth and the field of view; only PlaceHighOver passes
    // `heights`.
    if (heights) place.y += heights->ShipNamePositionConfig.GetShipNamePositionHeight(screen.z, camera->fieldOfView);
    object.SetPosition(place);
}

}  // namespace

void PlaceOver(ui::Object& object, const Vector3& worldPosition) { Place(object, worldPosition, nullptr); }

void PlaceHighOver(ui::Object& object, const Vector3& worldPosition) {
    Place(object, worldPosition, BattleCommonConfigAsset::sInstance());
}
