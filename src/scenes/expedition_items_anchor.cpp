/*
 * Lays out an expedition's levels in rows that alternate in direction, and moves the camera along
 * them. SetData derives the x and z steps from three anchor points and must run first, because
 * level positions and the camera's z are both multiples of these steps. The screen methods project
 * such a position and test its height, while Update reports camera movement to a single callback.
 */
#include "scenes/expedition_items_anchor.h"

#include <algorithm>
#include <cmath>

#include "base/gathered.h"
#include "engine/scene/prefab.h"
#include "engine/ui/stage.h"
#include "scenes/scene_cameras.h"

void ExpeditionItemsAnchor::SetData(int amount) {
    const Vector3 right = BottomRightPoint->Position();
    mXDis = std::abs(right.x - BottomLeftPoint->Position().x) / static_cast<float>(mRowMembers);
    mZDis = std::abs(TopCenterPoint->Position().z - right.z) / static_cast<float>(std::max(amount, 1));
    // A slope of 0.5 leaves half a z step between neighbours within a row, 1 leaves the full step,
    // and 0 makes the row flat.
    mWave = mSlope >= 0 ? mZDis * (1 - std::min(mSlope, 1.0f)) : mZDis;
}

Vector3 ExpeditionItemsAnchor::GetItemPosition3D(int index, bool isLast) const {
    const Vector3 right = BottomRightPoint->Position(), top = TopCenterPoint->Position();
    if (isLast) return top - Vector3(0, 0, 15);

    int row = index / mRowMembers, column = index % mRowMembers;
    const int place = column;
    if (column == 0 && row > 0) {  // place the level at the end of the previous row
        --row;
        column = mRowMembers;
    }
    const float way = mXDis * static_cast<float>(column);
    // With five per row, level 5 ends row 0 and level 6 starts back from the left point.
    const float x = row % 2 == 0 ? right.x + way : BottomLeftPoint->Position().x - way;

    float wave = 0;
    // Centres the correction on the row: with five per row, levels 6 to 9 get 1.5, 0.5, -0.5 and
    // -1.5.
    if (index >= 2 && place > 0) wave = index < 5 ? static_cast<float>(3 - place) : 2.5f - static_cast<float>(place);
    return {x, right.y, right.z - mZDis * static_cast<float>(index) - mWave * wave};
}

Vector2 ExpeditionItemsAnchor::GetScreenPos(const Vector3& position) const {
    return ui::Stage::Instance().FromPixels(::GetScreenPos(*MainCamera, position));
}

bool ExpeditionItemsAnchor::IsVisiblePoint(const Vector3& position) const {
    const float y = GetScreenPos(position).y;
    return y >= -mVisableExtension && y <= ui::Stage::Instance().Root().Height() + mVisableExtension + 50;
}

void ExpeditionItemsAnchor::SetCamerPos(int index) {
    Vector3 position = CameraTrans->Position();
    position.z = CameraStartPositionZ - mZDis * static_cast<float>(index);
    CameraTrans->SetPosition(position);
}

void ExpeditionItemsAnchor::Update() {
    if (!OnCameraMove || !CameraTrans) return;
    const float z = CameraTrans->Position().z;
    if (IsOptimize && z == mLastCameraZ) return;
    mLastCameraZ = z;
    OnCameraMove();
}

GATHERED(TextTypes& types) { types.AddComponent<ExpeditionItemsAnchor>("ExpeditionItemsAnchor"); }
