/*
 * Plays a summon from the pool's scene to the window with the results. One ship goes through
 * PlayOneSummon and Present, then either PlayShipOutAnim or PlayShipOut, depending on
 * UseGachaAnim, and both end in ShowShipInfo. Ten ships go through PlayTenSummon to
 * OnShowTenResult, where cards can reveal single ships with the animated path. If the gacha scene
 * cannot be loaded, ShowWithoutScene shows plain cards instead. Scenes and windows can vanish
 * during a wait, so they are looked up or checked again after it.
 */
#include "ui/gacha/gacha_summon_play.h"

#include "engine/random.h"
#include "engine/render/camera.h"
#include "engine/scene/scenes.h"
#include "engine/waits.h"
#include "framework/scene/scene_game_object_active.h"
#include "items/ship_item_data.h"
#include "scenes/gacha/gacha_scene_manager.h"
#include "scenes/scene_cameras.h"
#include "scenes/ships/lobby_ship_camera_controller.h"
#include "scenes/ships/lobby_ship_manager.h"
#include "ui/common/prices/price_buttons.h"
#include "ui/common/rewards/claim_cards_window.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/gacha/gacha_panel_view.h"
#include "ui/gacha/gacha_panel_view_model.h"
#include "ui/gacha/show/extra_ship_effect_window.h"
#include "ui/gacha/show/new_claim_ships_window.h"
#include "ui/gacha/summon_checks.h"
#include "ui/pop_tips/pop_tips_manager.h"

namespace {

// Ships above this rarity, so 5 and up, get a reveal of their own among ten; a new ship gets one
// at whatever rarity.
constexpr int kRarestWithoutReveal = 4;
constexpr const char* kSeaScene = "Nation_2";

UINavigationWindow* CurrentPage() {
    return UIWindowManager::Instance().GetCurrentNavigationWindow(UILayerOrder::DEFAULT);
}

// Can be called twice in a row, as the animated ten summon does: a page that is already hidden is
// left alone.
void HideCurrentPage() {
    if (UINavigationWindow* page = CurrentPage(); page && page->Visible()) page->TransitionHide();
}

// Passes null if the scene cannot be loaded.
void LoadGachaScene(Callback<void(GachaSceneManager*)> onLoaded) {
    // When LoadScene returns false, the callback is called directly with null, so a caller that
    // waits for it can go on.
    const auto onDone = Unguarded([onLoaded](AdditiveSceneLoadTask&) { onLoaded(GachaSceneManager::Instance()); });
    if (!AdditiveSceneManager::Instance().LoadScene(GachaSceneManager::GachaSceneName, true, onDone)) onLoaded(nullptr);
}

// Shows the ships as cards, because the gacha scene could not be loaded.
void ShowWithoutScene(CommonItemList ships, Callback<void()> onClose) {
    // Callers pass the extra ship even if there is none, so the list may contain null.
    std::erase(ships, nullptr);
    // Undoes what the callers did before loading: the camera pause, the hidden page and the paused
    // tips.
    AutoCameraSwitcher::Pause = false;
    if (UINavigationWindow* page = CurrentPage(); page && !page->Visible()) page->TransitionShow();
    PopTipsManager::Instance().Resume(true);
    UIClaimShipsWindow::Show(std::move(ships),
                             Unguarded([onClose](UIClaimShipsWindow* cards) { cards->SetHideClickCallback(onClose); }));
}

void AnnounceExtraShip(Callback<void(UIGachaExtraShipEffectWindow&)> prepare, Callback<void()> then) {
    UIWindowManager::Instance().ShowWindow<UIGachaExtraShipEffectWindow>(
        Unguarded([prepare, then](UIGachaExtraShipEffectWindow* window) {
            // Set before prepare runs, so the callback is already in place when prepare starts to
            // set up the window.
            window->OnEffectPlayCompleted = then;
            prepare(*window);
        }));
}

// Returns the chance, in per cent, that a card's back shows the colour of the next lower rarity.
uint32_t ChanceToHideColor(const protocol::GachaInfoRaw& pool, int rarity) {
    // The rate is read by the ship's true rarity: one of rarity 5 uses purple_to_gold_rate and may
    // show the colour of 4. Rarity 1 has nothing lower, so it gets 0.
    switch (rarity) {
        case 2: return pool.white_to_green_rate();
        case 3: return pool.green_to_blue_rate();
        case 4: return pool.blue_to_purple_rate();
        case 5: return pool.purple_to_gold_rate();
        case 6: return pool.gold_to_red_rate();
        default: return 0;
    }
}

// Returns true, and shows the reason, if another summon is impossible.
bool TryRefuseAnotherSummon(const GachaItemModel* pool) {
    // Without a pool there is no price to check, and only the room for one more ship counts.
    if (pool && (UIGachaPanelView::TryShowSummonConsumeItemNotEnoughTips(*pool) ||
                 CommonWithValueButtonController::TryShowResNotEnoughTips(pool->OneSummonPrice)))
        return true;
    return TryShowNoRoomForShips(1);
}

// Ignores clicks while a scene is loading. The window is hidden only after the checks have passed,
// so a refused summon leaves the current ship on show.
void SummonOnceMore(UIShipInfoWindow& window, const ShipOut& out, bool isAnimated) {
    if (AdditiveSceneManager::Instance().IsLoadingScene()) return;
    if (!isAnimated) GachaSummonPlay::DisableNationSceneCameraActive(false);
    UILayerManager::Instance().SetLayerVisible(UILayerOrder::POP, true);
    if (TryRefuseAnotherSummon(out.gachaItemModel.get())) return;
    window.TransitionHide();
    out.onOneSummonClick();
}

}  // namespace

// --- One ship

void GachaSummonPlay::PlayOneSummon(Ship ship, Ship extraShip, Pool gachaItemModel, Callback<void()> onOneSummonClick,
                                    Callback<void()> onCompleted, Callback<void()> onClose) {
    HideCurrentPage();
    PopTipsManager::Instance().Pause();
    // Applies if the scene is already loaded and plays no gacha animation. PlayShipOut sets the
    // pause again for other cases and lifts it after the ship's entrance.
    if (const auto* scene = GachaSceneManager::Instance(); scene && !scene->UseGachaAnim())
        AutoCameraSwitcher::Pause = true;
    // Bundles the arguments so that each later step can hold its own copy across callbacks and
    // waits.
    const ShipOut out{.ship = ship,
                      .extraShip = extraShip,
                      .gachaItemModel = gachaItemModel,
                      .onOneSummonClick = onOneSummonClick,
                      .onCompleted = onCompleted,
                      .onClose = onClose};
    LoadGachaScene(Guard(this, [this, out](GachaSceneManager* scene) {
        if (!scene) return ShowWithoutScene({out.ship, out.extraShip}, out.onClose);
        if (out.gachaItemModel) scene->ShowBag(out.gachaItemModel->BagId);
        // The common next step for both branches: it runs after the opening animation or after the
        // bag has broken.
        const auto present = Guard(this, [this, out] { Present(out); });
        if (scene->UseGachaAnim()) {
            scene->PrepareShip(out.ship);
            scene->PlayPreGachaAnim(out.ship->Rarity(), present);
        } else scene->PlayAnim(GachaSummonAnimType::BagBroken, present);
    }));
}

// Fetches the scene again because an animation has run since the last check. Without a scene it
// takes the PlayShipOut path, which loads one.
void GachaSummonPlay::Present(ShipOut out) {
    auto* scene = GachaSceneManager::Instance();
    if (scene && scene->UseGachaAnim())
        scene->PlayGotShipAnim(out.ship, Guard(this, [this, out] { PlayShipOutAnim(out); }));
    else PlayShipOut(out);
}

// Runs once for a single ship and twice if there is an extra one. The parameter is a copy, so its
// flag can change without touching the caller's.
void GachaSummonPlay::PlayShipOutAnim(ShipOut out) {
    // On the first pass with an extra ship, exchange returns false and sets the flag, so the code
    // goes on to announce her. The callback below copies out with the flag set, and the second
    // pass stops here and shows the ship window.
    if (!out.extraShip || std::exchange(out.isExtraShip, true)) return ShowShipInfo(out, true);
    const auto revealHer = Guard(this, [this, out] {
        if (auto* scene = GachaSceneManager::Instance())
            scene->PlayGotShipAnim(out.extraShip, Guard(this, [this, out] { PlayShipOutAnim(out); }), false, false);
    });
    AnnounceExtraShip([](UIGachaExtraShipEffectWindow& window) { window.SetIgnoreShip(true); }, revealHer);
}

// Takes out by value, because a reference could dangle once the coroutine is suspended.
Task<> GachaSummonPlay::PlayShipOut(ShipOut out) {
    AutoCameraSwitcher::Pause = true;
    // Held as a Ref, which is tested again after the waits because the scene may be destroyed in
    // the meantime.
    const Ref<GachaSceneManager> scene = co_await WaitFor<GachaSceneManager*>([](auto done) { LoadGachaScene(done); });
    if (!scene) co_return ShowWithoutScene({out.ship, out.extraShip}, out.onClose);
    // The flag is still false on the first pass, so the summoned ship comes first and the extra
    // ship on the second.
    const Ship ship = out.isExtraShip && out.extraShip ? out.extraShip : out.ship;
    scene->SetShipRarity(ship->Rarity());
    // On the second pass the sea scene of the first ship may still be unloading; the same scene
    // must be gone before it is loaded again below.
    co_await WaitingNationUnload(kSeaScene);
    if (!scene || !LobbyShipManager::Current()) co_return;

    // Set before the sea scene loads, so that its activation does not trigger the scene-change
    // handling in the two objects concerned.
    DisableNationSceneCameraActive(true);
    const Ref<LobbyShipLoader> loader = co_await WaitFor<LobbyShipLoader*>([&](auto done) {
        LobbyShipManager::Current()->LoadShip(ship, Unguarded([done](LobbyShipLoader& loaded) { done(&loaded); }));
    });
    if (scene) scene->FrameShip(*loader);
    co_await WaitFor([](auto done) {
        const auto onDone = Unguarded([done](AdditiveSceneLoadTask&) { done(); });
        // If loading does not start, onDone is not expected, so done is called here; otherwise the
        // coroutine would wait forever.
        if (!AdditiveSceneManager::Instance().LoadScene(kSeaScene, false, onDone)) done();
    });
    if (!scene) co_return;
    // The head effect is optional: it is left out if the ship has no model config or an empty
    // trail list. Only the first trail's position is used.
    if (const ShipConfig* model = loader ? loader->ShipConfig() : nullptr)
        if (const auto& trails = model->EffectConfig.ShipHeadTrailConfig.HeadTrailList; !trails.empty())
            scene->SpawnShipHeadEffect(model->ShipSizeType, trails[0].HeadTrailPosition);
    co_await WaitFor([&](auto done) { scene->PlayAnim(GachaSummonAnimType::ShipShow, done); });

    AutoCameraSwitcher::Pause = false;
    // The same switch as in PlayShipOutAnim: the first pass with an extra ship sets the flag and
    // announces her, and the second shows the window.
    if (!out.extraShip || std::exchange(out.isExtraShip, true)) co_return ShowShipInfo(out, false);
    AnnounceExtraShip(Unguarded([ship](UIGachaExtraShipEffectWindow& window) { window.SetShip(ship); }),
                      Guard(this, [this, out] {
                          // Turns scene-change handling back on before PlayShipOut starts again
                          // for the extra ship.
                          DisableNationSceneCameraActive(false);
                          PlayShipOut(out);
                      }));
}

// Both paths end here. isAnimated selects what must be undone on closing: the gacha animation, or
// the block on scene changes that PlayShipOut set.
void GachaSummonPlay::ShowShipInfo(const ShipOut& out, bool isAnimated) {
    const auto setUp = Unguarded([out, isAnimated](UIShipInfoWindow* window) {
        window->ClaimShipFromType = out.fromType;
        window->SetGacha(out.gachaItemModel, out.ship, out.extraShip, !isAnimated);
        window->onClose = Unguarded([isAnimated, onClose = out.onClose] {
            if (!isAnimated) DisableNationSceneCameraActive(false);
            else if (const auto* scene = GachaSceneManager::Instance()) scene->ResetGachaAnim();
            onClose();
        });
        if (auto* scene = GachaSceneManager::Instance(); scene && isAnimated)
            window->OnShipUpdate = Guard(scene, &GachaSceneManager::ToggleOnlyShip);
        window->OnClickSummonButtonListener = Guard(window, [=] { SummonOnceMore(*window, out, isAnimated); });
        if (out.isShipFusion) window->SetFusiontInfo();
        if (out.fromType == ClaimShipFromType::Fragment) window->SetFragmentInfo();
        // Reports completion as soon as the window is set up, whereas onClose runs when the player
        // leaves it.
        out.onCompleted();
    });
    UIWindowManager::Instance().NavToShowWindow<UIShipInfoWindow>(setUp);
}

// --- Ten ships

TenSummonPlan PlanTenSummon(const GachaItemModel& pool, const CommonItemList& rewardItems,
                            std::vector<uint32_t> newUnlockShipCfgIds) {
    TenSummonPlan plan;
    // The plan stores positions in rewardItems. Items that are not ships are skipped but still
    // count: a ship after two such items has index 2.
    for (int i = 0; i < std::ssize(rewardItems); ++i) {
        const auto* ship = dynamic_cast<const ShipItemData*>(rewardItems[i].get());
        if (!ship) continue;
        // Rolled only if the pool has change_color set to 1. The roll starts at 1, so a chance of
        // 0 hides nothing.
        const bool isHidden =
            pool.GachaInfoRaw->change_color() == 1 && static_cast<uint32_t>(Random::Instance().Range(1, 101)) <=
                                                          ChanceToHideColor(*pool.GachaInfoRaw, ship->Rarity());
        if (isHidden) plan.hidden.push_back(i);
        // Removes the id from the local copy, so only the first of two equal ships counts as new:
        // copies at 2 and 6 give just 2.
        const bool isNew = std::erase(newUnlockShipCfgIds, static_cast<uint32_t>(ship->ShipCfgId())) > 0;
        if (isNew) plan.newOnes.push_back(i);
        if (isNew || ship->Rarity() > kRarestWithoutReveal) plan.revealed.push_back(i);
        // Finds the rarity that the opening animation may give away. From 3, a hidden 5 gives 4, a
        // following 4 changes nothing, and a visible 5 raises it to 5. It cannot fall, since a
        // higher rarity less 1 is at least the old value.
        if (ship->Rarity() > plan.displayRarity) plan.displayRarity = ship->Rarity() - (isHidden ? 1 : 0);
    }
    return plan;
}

void GachaSummonPlay::PlayTenSummon(Pool gachaItemModel, CommonItemList rewardItems,
                                    std::vector<uint32_t> newUnlockShipCfgIds, Callback<void()> onCompleted,
                                    Callback<void()> onHide) {
    PopTipsManager::Instance().Pause();
    LoadGachaScene(Guard(this, [=](GachaSceneManager* scene) {
        if (!scene) return ShowWithoutScene(rewardItems, onHide);
        NewClaimShipsModel cards;
        cards.ItemDatas = rewardItems;
        // Without the gacha animation no plan is made, so the cards carry no hidden colours, new
        // marks or reveals.
        if (!scene->UseGachaAnim()) return OnShowTenResult(gachaItemModel->BagId, onHide, onCompleted, cards);

        HideCurrentPage();
        const TenSummonPlan plan = PlanTenSummon(*gachaItemModel, rewardItems, newUnlockShipCfgIds);
        cards.HideRareShipIndexs = {plan.hidden.begin(), plan.hidden.end()};
        cards.NewShipIndexs = {plan.newOnes.begin(), plan.newOnes.end()};
        // Gives each revealed card an action that plays its ship's animation and then opens her
        // window. Closing that window calls afterClose, which hands control back to the cards.
        for (const int index : plan.revealed) {
            const auto ship = std::static_pointer_cast<ShipItemData>(rewardItems[index]);
            cards.GachaActionDict[index] = Guard(scene, [=](Callback<void()> afterClose, Callback<void()> loaded) {
                const auto showWindow = Guard(this, [=] { PlayShipOutAnim({.ship = ship, .onClose = afterClose}); });
                scene->PlayGotShipAnim(ship, showWindow, false, true, false, loaded);
            });
        }
        // Uses the plan's rarity rather than the true highest one, so the opening does not betray
        // a card whose colour is hidden.
        scene->PlayPreGachaAnim(plan.displayRarity, Guard(this, [=] {
                                    scene->ResetGachaAnim();
                                    OnShowTenResult(gachaItemModel->BagId, onHide, onCompleted, cards);
                                }));
    }));
}

void GachaSummonPlay::OnShowTenResult(int gachaIndex, Callback<void()> onHide, Callback<void()> onCompleted,
                                      NewClaimShipsModel newClaimShipsModel) {
    // Taken before hiding, so the same page can be shown again later. As a Ref it is tested on
    // closing, in case the page has been destroyed.
    const Ref<UINavigationWindow> page = CurrentPage();
    HideCurrentPage();
    // Restores the state from before the summon: the page, the idle bag and the tips. The caller's
    // onHide runs last, when these are back.
    const auto onClosed = Unguarded([=] {
        if (page && !page->Visible()) page->TransitionShow();
        PlaySummonIdle(gachaIndex);
        PopTipsManager::Instance().Resume(true);
        onHide();
    });
    GachaSceneManager* const scene = &Need(GachaSceneManager::Instance(), "the gacha scene");
    scene->ShowBag(gachaIndex);
    // The cards open only after the bag has broken. onCompleted runs when their window is set up,
    // onHide when the player closes it.
    scene->PlayAnim(GachaSummonAnimType::BagBroken, Guard(scene, [=] {
                        scene->PlayAnim(GachaSummonAnimType::None);
                        const auto setUp = [=](UINewClaimShipsWindow* window) {
                            window->SetHideClickCallback(onClosed);
                            onCompleted();
                        };
                        UINewClaimShipsWindow::Show(newClaimShipsModel, Unguarded(setUp));
                    }));
}

// --- The scene

void GachaSummonPlay::PlaySummonIdle(int bagIndex) {
    auto* scene = GachaSceneManager::Instance();
    if (!scene) return;
    scene->MainCamer->Owner().SetActive(true);
    scene->PlayAnim(GachaSummonAnimType::BagIdle);
    scene->ShowBag(bagIndex);
}

// True blocks the reaction to a change of the active scene, false allows it again. PlayShipOut
// sets it, and the ways out of the ship window clear it.
void GachaSummonPlay::DisableNationSceneCameraActive(bool disable) {
    if (const auto* scene = GachaSceneManager::Instance(); scene && scene->SceneObjectActive)
        scene->SceneObjectActive->DisableActiveSceneChanged = disable;
    if (auto* stage = LobbyShipCameraController::Instance()) stage->DisableCameraEnableOneActiveSceneChanged = disable;
}

// Waits first for the scene, then for its companion with the suffix "_light", so "Nation_2" also
// means "Nation_2_light". The name is taken by value because it must outlive the suspensions.
Task<> GachaSummonPlay::WaitingNationUnload(std::string nationScene) {
    while (Scenes::Instance().Find(nationScene)) co_await EndOfFrame();
    while (Scenes::Instance().Find(nationScene + "_light")) co_await EndOfFrame();
    // Waits one more frame even if neither scene was loaded, so the caller does not go on within
    // the same frame.
    co_await EndOfFrame();
}
