/*
 * Loads a ship model into the gacha scene and shows a share of it as solid through material
 * values. Load fills mController, mPaint and mOutline in turn, and Frame, Grow and Dissipate need
 * IsThere to be true first. The tweens change mGrown and mDissipated, and ShowShares writes both
 * to the materials.
 */
#include "ui/gacha/fragments/fragment_hull.h"

#include <algorithm>

#include "config/ship_info_raw.h"
#include "engine/scene/object_tools.h"
#include "scenes/gacha/gacha_scene_manager.h"
#include "ui/common/assets_loading/fetch_ship.h"

FragmentHull::~FragmentHull() {
    // The destructor's body runs before the members go, so mLoader, which the controller was built
    // with, still exists here.
    if (mController) mController->Dispose();
}

Task<> FragmentHull::Load(int shipCfgId) {
    const ship_info_raw& kind = Need(ship_info_raw::GetData(shipCfgId), "a ship of fragments");
    co_await WaitFor([&](auto done) { FetchShip(kind.id, done); });
    ShipStateMaterialConfigManager states;
    states.Initialize(mLoader);
    SceneObject* const body =
        co_await WaitFor<SceneObject*>([&](auto done) { mLoader.LoadGameObject(kind.PrefabPath(), done, true); });
    const auto* scene = GachaSceneManager::Instance();
    // The scene may have gone during the wait. No controller holds the body yet, so it must be
    // destroyed here.
    if (body && !scene) body->Destroy();
    if (!body || !scene) co_return;

    SetParentAndResetTrans(*body, scene->FragmentShipRoot);
    SetLayerRecursively(*body, scene->FragmentShipRoot->layer);
    mController = std::make_unique<ShipViewController>(*body, mLoader, true, true);
    mController->OnShipMoveSpeedChanged(0);
    mController->LoadShipAnimation({});
    co_await WaitFor(
        [&](auto done) { mController->LoadShipWeaponsAndAttachments(kind.nation, kind.flag_scale, done); });
    ShipConfig* const model = mController->ShipConfig();
    if (!model) co_return;  // the scene was unloaded

    mController->InitializeShipScale(kind.ship_scale);
    model->InitShipBasicMaterialInstant(&mPaint);
    model->InitializeShipStateMaterialControllerForBattle(mPaint, states.ShipMaterialConfig());
    model->MaterialController()->AddState(ShipStateEffectType::FragmentShip, false, 0);
    // Without a config for this state mOutline stays null, and IsThere stays false although the
    // controller exists.
    if (const auto* state = model->MaterialController()->GetStateEffectConfig(ShipStateEffectType::FragmentShip))
        mOutline = state->ShipMaterial;
}

void FragmentHull::SetActive(bool isActive) const {
    if (IsThere()) mController->Trans()->SetActive(isActive);
}

void FragmentHull::Frame() const {
    const Vector3 size = mController->ShipConfig()->ShipMeshSize;
    GachaSceneManager::Instance()->SetFragmentShipCameraPos(size.x, size.y, size.z);
    GachaSceneManager::Instance()->SetFragmentShipCamera(mController->ShipSizeType());
    mController->PlayAnimation(ShipAnimTypes::IDLE, 0, 0, false);
}

void FragmentHull::Grow(float from, float to) {
    const Callback<void(float)> show = Guard(this, [this](float share) { mGrown = share, ShowShares(); });
    // Stops the tween of an earlier Grow, or two tweens would write mGrown in turn.
    Tweens::Instance().KillAllOf(this);
    mDissipated = 0;
    // Clamping makes 12 of 10 fragments (1.2) a whole ship. This call also sets mGrown, from which
    // the tween below starts.
    show(std::clamp(from, 0.0f, 1.0f));
    TweenValue(mGrown, std::clamp(to, 0.0f, 1.0f), 0.5f, show).SetTarget(this);
}

Task<> FragmentHull::Dissipate() {
    const auto show = Guard(this, [this](float share) { mDissipated = share, ShowShares(); });
    co_await WaitFor([&](auto done) { TweenValue(0.0f, 1.0f, 1, show).OnComplete(done); });
}

void FragmentHull::ShowShares() const {
    mOutline->Set("_splinter_grow", mGrown);
    mOutline->Set("_dissipate", mDissipated);
    for (const auto& [shared, own] : mPaint) {
        own->SetKeyword("_DISSOLVE_ON", true);
        // A whole ship halfway through dissipating gets 1 * (1 - 0.5) = 0.5. At the end the value
        // is 0, however much had grown.
        own->Set("_Dissolve", mGrown * (1 - mDissipated));
    }
}
