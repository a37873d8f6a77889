// Presents a new ship, which comes in from the sea and fires a salute.
#include "battle/data/attack_effect_configs.h"
#include "battle/data/projectile_move_configs.h"
#include "battle/rules/batch.h"
#include "battle/ships/ship_body.h"
#include "battle/ships/ship_view_controller.h"
#include "config/ship_info_raw.h"
#include "config/skill_component_raw.h"
#include "config/skill_info_raw.h"
#include "engine/motion/animator.h"
#include "engine/scene/object_tools.h"
#include "framework/assets/asset_load_kit.h"
#include "framework/assets/asset_paths.h"
#include "items/ship_item_data.h"
#include "scenes/gacha/gacha_scene_manager.h"
#include "scenes/ships/lobby_ship_camera_controller.h"
#include "ui/common/assets_loading/fetch_ship.h"

// Owns everything loaded for one ship. Members are destroyed in reverse order, so the kit goes
// last and its assets outlive the controller, which is disposed of even earlier, in the destructor
// body. The attack and projectile pointers are loaded through the kit and must not be used after
// it is gone.
struct GachaSceneManager::ShownShip : Tracked {
    ~ShownShip() {
        if (controller) controller->Dispose();
    }

    AssetLoadKit kit;
    std::unique_ptr<ShipViewController> controller;
    const AttackEffectConfigBase* attack = nullptr;
    const ProjectileMoveConfigBase* projectile = nullptr;
};

// Links PrepareShip, which fills it in, to PlayGotShipAnim, which waits for it. The ship pointer
// serves only to compare identity and is not dereferenced.
struct GachaSceneManager::Preparation {
    const ShipItemData* ship;
    Ref<ShownShip> shown = nullptr;
    bool isDone = false;
    Callback<void()> onDone = nullptr;
};

namespace {

struct WeaponNames {
    std::string attackEffect, projectile;
    // A salute needs both names. A component with only one is passed over, and the search goes on
    // with the next component, then the skill itself.
    bool IsWhole() const { return !attackEffect.empty() && !projectile.empty(); }
};

// Returns the weapon of the ship's first skill that has one. Components of a skill are checked before the skill.
WeaponNames FirstWeaponOf(ship_info_raw& ship) {
    for (const skill_info_raw* skill : ship.GetSkills()) {
        for (const int id : skill->skill_components)
            if (const skill_component_raw* component = skill_component_raw::GetData(id))
                if (WeaponNames names{component->attack_effect, component->projectile_config}; names.IsWhole())
                    return names;
        if (WeaponNames names{skill->attack_effect, skill->projectile_config}; names.IsWhole()) return names;
    }
    return {};
}

}  // namespace

// Returns null if the ship has no model.
Task<GachaSceneManager::ShownShip*> GachaSceneManager::LoadShip(std::shared_ptr<ShipItemData> ship) {
    const auto shown = std::make_shared<ShownShip>();
    co_await WaitFor([&](auto done) { FetchShip(ship->ShipCfgId(), done); });
    Ref<ShipCustomSkinConfigAsset> skin;
    SceneObject* const body = co_await WaitFor<SceneObject*>([&](auto done) {
        // The wait returns one value but the loader delivers two, so the skin is stored on the
        // side. This must happen before done, which lets the coroutine continue.
        const auto onBody = Guard(shown.get(), [done, &skin](SceneObject* loaded, ShipCustomSkinConfigAsset* itsSkin) {
            skin = itsSkin;
            done(loaded);
        });
        LoadShipBody(shown->kit, ship.get(), nullptr, onBody, 0);
    });
    // The ship isn't in the map yet, so leaving here destroys it together with its kit.
    if (!body) co_return nullptr;

    // The map becomes the second owner, which the check at the end relies on. An existing entry
    // would not be replaced, so callers clear the map or look for the id first.
    mCurrentLoadedShipDict.emplace(ship->ShipCfgId(), shown);
    PlaceShip(*body);
    // On the lobby's stage its layer has to win, so this follows PlaceShip, which sets another
    // one.
    if (const auto* stage = LobbyShipCameraController::Instance()) SetLayerRecursively(*body, stage->ShipRoot->layer);
    // There is no wait between adding the map entry and this line, so ToggleOnlyShip can use the
    // controller of each entry without checking it.
    shown->controller = std::make_unique<ShipViewController>(*body, shown->kit, false);
    ShipViewController& model = *shown->controller;
    model.InitializeShipScaleWithMesh(1);
    co_await WaitFor([&](auto done) { model.LoadShipWeaponsAndAttachments(*ship, done); });
    model.ShipConfig()->ApplyCustomSkinMaterials(skin);
    co_await WaitFor([&](auto done) { model.LoadShipAnimation(done); });
    model.PlayAnimation(ShipAnimTypes::IDLE, 0, 0, false);

    // Either load may still yield null; PlayGotShipAnim checks both before it schedules the
    // salute.
    if (const WeaponNames names = FirstWeaponOf(*ship->ShipInfoRaw()); names.IsWhole()) {
        shown->attack = co_await WaitFor<AttackEffectConfigBase*>([&](auto done) {
            shown->kit.LoadAsync<AttackEffectConfigBase>(AttackEffectPath(names.attackEffect), done);
        });
        shown->projectile = co_await WaitFor<ProjectileMoveConfigBase*>([&](auto done) {
            shown->kit.LoadAsync<ProjectileMoveConfigBase>(ProjectileConfigPath(names.projectile), done);
        });
    }
    // Normally the count is 2, for this local pointer and the map. After ClearShips it is 1, and
    // the ship dies when this coroutine returns.
    co_return shown.use_count() > 1 ? shown.get() : nullptr;  // null if the ship was cleared during loading
}

Task<> GachaSceneManager::PrepareShip(std::shared_ptr<ShipItemData> ship) {
    // Must come first, because ClearShips also resets mPreparing.
    ClearShips();
    mPreparing = std::make_shared<Preparation>(Preparation{ship.get()});
    // PlayGotShipAnim or ClearShips may empty the member during the load. This copy keeps the
    // object alive, so the result can be stored and a waiting show is resumed even if the ship was
    // cleared.
    const auto preparation = mPreparing;
    preparation->shown = co_await LoadShip(ship);
    preparation->isDone = true;
    preparation->onDone();
}

Task<> GachaSceneManager::PlayGotShipAnim(std::shared_ptr<ShipItemData> ship, Callback<void()> onCompleted,
                                          bool useLoopAnim, bool isClearDict, bool extraDelay,
                                          Callback<void()> onFinishLoaded) {
    if (!GachaAnim) co_return;
    ShownShip* shown = nullptr;
    // Takes the preparation out, so it is used at most once. One made for another item object is
    // dropped, and the ship is loaded here instead.
    if (const auto preparation = std::exchange(mPreparing, nullptr); preparation && preparation->ship == ship.get()) {
        if (!preparation->isDone) co_await WaitFor([&](auto done) { preparation->onDone = done; });
        shown = preparation->shown;
    } else {
        if (isClearDict) ClearShips();
        // If the ship is already loaded, shown stays null: the presentation still plays, but
        // without the salute and the speed change below.
        if (!mCurrentLoadedShipDict.contains(ship->ShipCfgId())) shown = co_await LoadShip(ship);
    }

    onFinishLoaded();
    // Runs after loading, when the map holds the new ship; earlier it would hide the others and
    // miss this one.
    ToggleOnlyShip(ship->ShipCfgId());
    ToggleFusionBackground(false);
    ToggleGachaBackground(true);
    if (const auto* lights = GachaScene2LightManager::Instance()) lights->ToggleLight(false);
    ToggleFogSetting(true, false);
    GachaAnim->Play(useLoopAnim ? "ani_gacha_getships_loop" : "ani_gacha_getships");
    // With the default lengths this is 8 seconds, or 8.5 with the extra delay. The ship's speed is
    // set to 0 after 8 in both cases.
    CallAfter(GotShipAnimLength + (extraDelay ? AnimExtraDelay : 0), onCompleted);
    if (!shown) co_return;
    CallAfter(GotShipAnimLength, Guard(shown, [shown] { shown->controller->OnShipMoveSpeedChanged(0); }));
    if (shown->attack && shown->projectile)
        CallAfter(WeaponAnimDelay, Guard(shown, [this, shown] { FireSalute(*shown); }));
}

void GachaSceneManager::FireSalute(ShownShip& ship) {
    constexpr SideDirection side = SideDirection::Right;
    const AttackWeaponType weapon = ship.attack->WeaponType;
    WeaponShot shot{.weaponType = weapon,
                    .effectConfig = ship.attack,
                    .projectileConfig = ship.projectile,
                    .bullets = {},
                    .targetSide = side,
                    .targetPosition = AimTarget->Position(),
                    .onAttackFinished = {}};
    // One bullet for each that the controller reports for this weapon and side; all of them get
    // the same target.
    shot.bullets.resize(ship.controller->GetWeaponBulletCountToTargetSide(weapon, side));
    for (BulletInfo& bullet : shot.bullets) bullet.TargetPosition = AimTarget->Position();
    ship.controller->TryPlayWeaponAnim(weapon, GlobalDefine::WEAPON_ATTACK_START_ANIM, side, {});
    ship.controller->AimTarget(*AimTarget, WeaponPreAnimDelay, side, weapon);
    // Leaves time to aim. By default the shot falls 1.5 seconds after the animation starts: 1
    // before this method and 0.5 here. The shot is captured by value because the local is gone by
    // then, and the guard covers the ship that owns its configs.
    CallAfter(WeaponPreAnimDelay, Guard(&ship, [&ship, shot] { ship.controller->WeaponShoot(shot, nullptr); }));
}

// Several ships can be loaded when the caller keeps the map. An id that isn't in it hides them
// all.
void GachaSceneManager::ToggleOnlyShip(int shipId) const {
    for (const auto& [id, ship] : mCurrentLoadedShipDict)
        if (SceneObject* model = ship->controller->Trans()) model->SetActive(id == shipId);
}

// Doesn't cancel a running load. LoadShip holds its own pointer, and a ship already in the map is
// found to be cleared when its load ends.
void GachaSceneManager::ClearShips() {
    mPreparing = nullptr;
    mCurrentLoadedShipDict.clear();
}
