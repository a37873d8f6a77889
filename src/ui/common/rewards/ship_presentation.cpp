/*
 * Presents received ships one after the other on a camera stage, then lists everything in the
 * claim window. Show starts a single running component or adds to its lists. ShowShip opens the
 * info window and starts a timeline, whose signals reach OnSignal: they switch the window's page,
 * halt until a tap and, at Next, load the ship. The end of the timeline leads to the next index,
 * and past the last ship Claim puts the lobby back.
 */
#include "ui/common/rewards/ship_presentation.h"

#include "battle/presentation/game_pool_manager.h"
#include "engine/scene/object_tools.h"
#include "engine/ui/component.h"
#include "framework/assets/asset_paths.h"
#include "items/ship_item_data.h"
#include "scenes/lobby_camera_controller.h"
#include "scenes/ships/lobby_ship_camera_controller.h"
#include "scenes/ships/lobby_ship_manager.h"
#include "ui/common/assets_loading/fetch_ship.h"
#include "ui/common/rewards/claim_cards_window.h"
#include "ui/common/rewards/ship_received_window.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/pop_tips/pop_tips_manager.h"

namespace {

using ShowSignal = ReceivedShipSignalType;

bool IsHalt(ShowSignal signal) { return signal == ShowSignal::Pause || signal == ShowSignal::ShipPause; }

// Low rarities get an asset name as well, so ShowStars needs no special case for them.
const char* StarEffectOf(int rarity) {
    return rarity >= 5   ? "fx_effect_boatchouka03"
           : rarity == 4 ? "fx_effect_boatchouka02"
           : rarity == 3 ? "fx_effect_boatchouka01"
                         : "fx_dummy_boatchouka00";
}

void ShowLobbyLayers(bool areShown) {
    for (const UILayerOrder layer : {UILayerOrder::DEFAULT, UILayerOrder::POP})
        UILayerManager::Instance().SetLayerVisible(layer, areShown);
}

void SwitchPortCamera(bool isOn) {
    if (auto* camera = LobbyCameraController::Instance()) camera->SetCameraEnable(isOn);
}

ui::Component& PresentationLayer() { return *UILayerManager::Instance().GetLayer(UILayerOrder::RECEIVED_SHIP_INFO); }

}  // namespace

void ShipPresentation::Show(CommonItemList items, bool skipsOpening) {
    std::vector<std::shared_ptr<ShipItemData>> ships;
    // Other items are not presented, but they stay in the list for the claim window.
    for (const auto& item : items)
        if (auto ship = std::dynamic_pointer_cast<ShipItemData>(item)) ships.push_back(std::move(ship));
    auto* stage = LobbyShipCameraController::Instance();
    const bool isNew = !sRunning;
    // With no ships or no stage to show them on, the claim window opens directly. This is not
    // tested while a presentation runs: items without ships then simply join its final list.
    if (isNew && (ships.empty() || !stage || !LobbyShipManager::Current()))
        return UIClaimShipsWindow::Show(std::move(items));

    if (isNew) sRunning = &stage->Owner().Root().AddComponent<ShipPresentation>();
    sRunning->mRewardItems.insert(sRunning->mRewardItems.end(), items.begin(), items.end());
    sRunning->mShipList.insert(sRunning->mShipList.end(), ships.begin(), ships.end());
    // A running presentation finds the added ships itself, because ShowShip compares its index
    // with the current size of the list. The skipsOpening of such a later call has no effect.
    if (!isNew) return;
    sRunning->mStage = stage;
    sRunning->mSkipsOpening = skipsOpening;
    sRunning->Begin();
}

// Claim reverses the camera switch and removes both listeners, so a step added here needs its
// counterpart there.
void ShipPresentation::Begin() {
    SwitchPortCamera(false);
    PresentationLayer().onClick.Add(this, &ShipPresentation::OnTap);
    mStage->ShipAppearEventHandler().OnReceivedShipListener.Add(this, &ShipPresentation::OnSignal);
    ShowShip(0);
}

void ShipPresentation::ShowShip(size_t index) {
    // Set before the range check, so that past the end OnSignal and LoadCurrentShip can tell that
    // there is no current ship.
    mCurrentShipIndex = index;
    if (index >= mShipList.size()) return Claim();
    mStage->SetShipCameraPosition(ShipCameraPosType::Middle);
    // Runs when the window is ready. The opening plays only for index 0 and only if it is not to
    // be skipped; otherwise the timeline starts at Next.
    const auto onShown = Guard(this, [this, index](UIShipReceivedWindow* window) {
        ShowLobbyLayers(false);
        mShipReceivedWindow = window;
        window->SetSelectedPage("Begain");
        window->SetShip(*mShipList[index], Guard(this, &ShipPresentation::SkipAll));
        // Start the timeline only now, when the window can receive its signals.
        PlayFrom(mSkipsOpening || index != 0 ? ShowSignal::Next : ShowSignal::None);
    });
    UIWindowManager::Instance().ShowWindow<UIShipReceivedWindow>(onShown);
}

void ShipPresentation::PlayFrom(ShowSignal signal) {
    // The index is read when the callback runs, not when it is created, which lets SkipAll move it
    // beforehand.
    mStage->PlayShowShipTimeline(signal, Guard(this, [this] { ShowShip(mCurrentShipIndex + 1); }));
}

void ShipPresentation::SkipAll() {
    // Must come before the timeline is killed. With 3 ships the index becomes 3, so the end
    // callback asks for ship 4, which is out of range and leads to Claim.
    mCurrentShipIndex = mShipList.size();
    mStage->KillPlayShowShipTimeline();
}

void ShipPresentation::OnTap() {
    // After Next a tap jumps ahead to ShipPause, and at a halt it resumes the timeline. At other
    // moments it does nothing.
    if (mLastReceivedShipSignal == ShowSignal::Next) PlayFrom(ShowSignal::ShipPause);
    else if (IsHalt(mLastReceivedShipSignal)) GoOn();
}

void ShipPresentation::GoOn() {
    mStage->PauseShowShipTimeline(false);
    Clock::Instance().timeScale = 1;
}

void ShipPresentation::OnSignal(ShowSignal signal) {
    if (signal == ShowSignal::PlayStarEffect) ShowStars(true);
    if (signal == ShowSignal::DespawnStarEffect) ShowStars(false);
    // Until it is assigned below, mLastReceivedShipSignal is still the previous signal. A halt
    // that no tap has ended is lifted here before the new signal may halt again.
    if (IsHalt(mLastReceivedShipSignal)) GoOn();
    if (IsHalt(signal)) {
        mStage->PauseShowShipTimeline(true);
        // Slows the game to a tenth of its speed for a halt that directly follows ShowDesc. GoOn,
        // ReleaseShip and OnDestroy set it back to 1.
        if (mLastReceivedShipSignal == ShowSignal::ShowDesc) Clock::Instance().timeScale = 0.1;
    }
    mLastReceivedShipSignal = signal;
    const std::string page(EnumName(signal));
    // Signals without a page of their own leave the window as it is.
    if (mShipReceivedWindow && mShipReceivedWindow->IsExistSelectedPage(page))
        mShipReceivedWindow->SetSelectedPage(page);
    if (signal != ShowSignal::Next || mCurrentShipIndex >= mShipList.size()) return;

    // Takes the previous ship off the stage and restores normal speed before the next one is
    // fetched.
    ReleaseShip();
    FetchShip(mShipList[mCurrentShipIndex]->ShipCfgId(), Guard(this, &ShipPresentation::LoadCurrentShip));
    if (mShipReceivedWindow) mShipReceivedWindow->LoadScene();
}

void ShipPresentation::ShowStars(bool areShown) {
    // Spawning is asynchronous, so the stars may arrive after they were switched off. The callback
    // below checks this flag and removes such late stars.
    mWantsStars = areShown;
    GamePoolManager* pools = GamePoolManager::Instance();
    SceneObject* anchor = mStage->ReceiveShipEffectDump;
    if (!pools || !anchor) return;
    // Clears the old effect even when a new one follows, so effects do not pile up on the anchor.
    if (anchor->ChildCount() > 0) pools->Despawn(&anchor->Child(0), SpawnPoolType::Default, false);
    if (!areShown) return;
    int rarity = 0;
    // Takes the highest rarity of the whole list, not that of the current ship: with rarities 3, 5
    // and 4 the effect for 5 is used.
    for (const auto& ship : mShipList) rarity = std::max(rarity, ship->Rarity());
    pools->SpawnAsync(GlobalDefine::SHIP_EFFECT_BASE_PATH + std::string(StarEffectOf(rarity)), anchor,
                      SpawnPoolType::Default, Guard(this, [this](SceneObject* stars) {
                          if (stars) ResetTrans(*stars);
                          if (!mWantsStars) ShowStars(false);
                      }));
}

void ShipPresentation::LoadCurrentShip() {
    // Checked again because SkipAll may have moved the index past the end while the ship was being
    // fetched.
    if (mCurrentShipIndex < mShipList.size())
        LobbyShipManager::Current()->LoadShip(mShipList[mCurrentShipIndex],
                                              Guard(this, &ShipPresentation::OnShipLoaded));
}

void ShipPresentation::OnShipLoaded(LobbyShipLoader& loader) {
    // A loader without a configuration is not kept, so ReleaseShip has nothing to put back for it.
    mLastShip = loader.ShipConfig() ? &loader : nullptr;
    if (!mLastShip) return;
    loader.Controller()->OnShipMoveSpeedChanged(150);
    // ReleaseShip returns the ship from here to ShipRoot.
    loader.ShipGo()->SetParent(mStage->ShowShipDump, KeepPlace::Local);
}

void ShipPresentation::ReleaseShip() {
    Clock::Instance().timeScale = 1;
    if (!mLastShip || !mLastShip->ShipConfig()) return;
    mLastShip->Controller()->OnShipMoveSpeedChanged(0);
    mLastShip->ShipGo()->SetParent(mStage->ShipRoot, KeepPlace::Local);
}

void ShipPresentation::Claim() {
    // Ship and stars are put away before the scene is unloaded below, since both steps work on
    // objects of the stage.
    ReleaseShip();
    ShowStars(false);
    if (mShipReceivedWindow) mShipReceivedWindow->TransitionHide();
    PresentationLayer().onClick.Remove(this);
    mStage->ShipAppearEventHandler().OnReceivedShipListener.Remove(this);
    LobbyShipManager::Current()->Collect();
    AdditiveSceneManager::Instance().UnloadCurrentScene(true, true);
    SwitchPortCamera(true);
    ShowLobbyLayers(true);
    UIClaimShipsWindow::Show(std::move(mRewardItems));
    PopTipsManager::Instance().Resume(true);
    // Cleared before the component is destroyed, because OnDestroy takes a pointer that is still
    // set as an interruption. It also lets the next Show start afresh.
    sRunning = nullptr;
    Owner().DestroyComponent(*this);
}

// Restores the lobby if the presentation was interrupted, for example by a logout.
void ShipPresentation::OnDestroy() {
    if (sRunning != this) return;
    Clock::Instance().timeScale = 1;
    ShowLobbyLayers(true);
}
