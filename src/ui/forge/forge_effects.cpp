// The forge's light effects, and the animation for a new crew.
#include <algorithm>

#include "engine/motion/animator.h"
#include "engine/tween.h"
#include "engine/ui/scene_holder.h"
#include "items/crew_item_data.h"
#include "protocol/crew/crew.pb.h"
#include "services/audio/audio_manager.h"
#include "ui/common/rewards/claim_cards_window.h"
#include "ui/common/toast.h"
#include "ui/common/ui_effect.h"
#include "ui/crews/crew_sell_tips_window.h"
#include "ui/forge/forge_window.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/lobby/UI_Forge_Main.h"
#include "ui/lobby/lobby_top_bar_window.h"

namespace {

// Durations in seconds.
constexpr float kForgeItemMergeTime = 1, kMergePauseTime = 0.05f, kFlightTime = 0.5f;
// Together with the merging time, the result appears 4.01 seconds after the answer: 1 + 1 + 2.01.
constexpr float kGlowCircleTime = 1, kBoxOpenAnimTime = 2.01f;

constexpr int kFirstCrewItem = 100'000;  // the item id of a crew is its crew id plus this number

// The light of the box and the lights of the material and charm slots all use these two state
// names.
constexpr const char *kLightIdle = "p_vfx_forge_cub_02_idle", *kLightClose = "p_vfx_forge_cub_02_close";

// An effect's animator is missing until the effect has loaded, and a closed slot has none, so a
// missing one is simply passed over.
void PlayState(Animator* animator, const char* state) {
    if (animator) animator->Play(state);
}

// The top bar is a window of its own and may not exist at the moment.
void SetTopBarVisible(bool visible) {
    if (auto* bar = UIWindowManager::Instance().GetWindow<UILobbyTopBarWindow>()) bar->SetTopBarVisible(visible);
}

}  // namespace

void UIForgeWindow::CleanEffectHolder(ui::Graph& holder) {
    holder.data.reset();  // also cancels an effect that is still loading
    holder.Holder().SetTarget(nullptr);
}

// --- Box

void UIForgeWindow::InitBoxEffect() {
    // The animator is known only once the effect has loaded, so the idle state is started from the
    // callback. An earlier call would do nothing.
    ShowUIEffect(*mMain->m_Area->m_holder, "p_forge_box_root_01", Guard(this, [this](SceneObject& effect) {
        mBoxLightAnimator = effect.GetComponent<Animator>();
        PlayBoxLightIdle();
    }));
    ShowUIEffect(*mMain->m_Area->m_holderTop, "p_forge_box_root_02", Guard(this, [this](SceneObject& effect) {
        // Here the animator sits on the effect's first child, while that of the light sits on the
        // root.
        mBoxAnimator = effect.Child(0).GetComponent<Animator>();
        PlayBoxIdle();
    }));
}

void UIForgeWindow::PlayBoxLightIdle() { PlayState(mBoxLightAnimator, kLightIdle); }
void UIForgeWindow::PlayBoxLightClose() { PlayState(mBoxLightAnimator, kLightClose); }
void UIForgeWindow::PlayBoxIdle() { PlayState(mBoxAnimator, "ani_forge_box"); }
void UIForgeWindow::PlayBoxOpen() { PlayState(mBoxAnimator, "ani_forge_box_open"); }
void UIForgeWindow::AddGlowCircleEffect() { ShowUIEffect(*mMain->m_Area->m_centerHolder, "p_vfx_forge_glow_circle"); }
void UIForgeWindow::RemoveGlowCircleEffect() { CleanEffectHolder(*mMain->m_Area->m_centerHolder); }

// --- Slots

void UIForgeWindow::InitMaterialItemEnoughEffect(int index) {
    // Captures the index and not the slot, so the slot is looked up in the list when the effect
    // has loaded.
    const auto onShown = Guard(this, [this, index](SceneObject& effect) {
        mMaterialSlotList[index].animator = effect.GetComponent<Animator>();
        PlayMaterialIdle(index);
    });
    ShowUIEffect(*mMaterialSlotList[index].button->m_holder, "p_vfx_forge_cub_02", onShown);
}

void UIForgeWindow::InitCharmItemEffect(int index) {
    const auto onShown = Guard(this, [this, index](SceneObject& effect) {
        mCharmSlotList[index].animator = effect.GetComponent<Animator>();
        PlayCharmIdle(index);
    });
    ShowUIEffect(*mCharmSlotList[index].button->m_holder, "p_vfx_forge_hexagon", onShown);
}

void UIForgeWindow::RemoveMaterialItemEffect(int index) {
    CleanEffectHolder(*mMaterialSlotList[index].button->m_holder);
}
void UIForgeWindow::RemoveCharmItemEffect(int index) { CleanEffectHolder(*mCharmSlotList[index].button->m_holder); }
void UIForgeWindow::PlayMaterialIdle(int index) { PlayState(mMaterialSlotList[index].animator, kLightIdle); }
void UIForgeWindow::PlayCharmIdle(int index) { PlayState(mCharmSlotList[index].animator, kLightIdle); }

void UIForgeWindow::PlayMaterialClose(int index) {
    // Takes the animator out of the slot as it closes. A later PlayMaterialIdle then finds none
    // and cannot interrupt the closing, and a second close does nothing.
    PlayState(std::exchange(mMaterialSlotList[index].animator, {}), kLightClose);
}

void UIForgeWindow::PlayCharmClose(int index) {
    PlayState(std::exchange(mCharmSlotList[index].animator, {}), kLightClose);
}

// --- Making a crew

void UIForgeWindow::AddMergeEffect(ui::Graph& holder, const ui::Object& slot) {
    // The goal of the flight is read now and kept by value, since the flight starts only when the
    // effect has loaded.
    const Vector2 box = mMain->m_Area->m_centerHolder->Position();
    holder.SetPosition(slot.Position());
    // Both callbacks are guarded by the holder that they move, and the holder is also the target
    // of the tween.
    ShowUIEffect(holder, "p_vfx_forge_item_fly", Guard(&holder, [&holder, box](SceneObject&) {
                     TweenValue(holder.Position(), box, kFlightTime,
                                Guard(&holder, [&holder](Vector2 place) { holder.SetPosition(place); }))
                         .SetTarget(&holder);
                 }));
}

void UIForgeWindow::RemoveMergeEffect() {
    // Goes through all the slots, including those that were empty and got no effect.
    for (const auto& slot : mMaterialSlotList) CleanEffectHolder(*slot.mergeHolder);
    for (const auto& slot : mCharmSlotList) CleanEffectHolder(*slot.mergeHolder);
}

void UIForgeWindow::ChangeComponentVisibleOnCrafting(bool visible) {
    mMain->m_Controls->SetVisible(visible);
    mMain->m_Area->m_Slots->SetVisible(visible);
}

// Locks the screen and starts the animation. Whatever is switched here must be switched back in
// Restore: the flag, the device's back button, the shield and the top bar.
void UIForgeWindow::OnForgeSuccess(const protocol::CrewForgeAckMsg& answer) {
    mIsCrafting = true;
    DeviceBackButtonEnabled = false;
    mMain->m_Shield->SetVisible(true);
    SetTopBarVisible(false);
    // Neither this nor PlayResult is awaited, so the two run side by side and keep in step by
    // their durations alone.
    MergeIntoBox();
    PlayResult(answer);
    // A crew with id 0 has gone to the deliveries. One message is shown, however many such crews
    // there are.
    const auto isDelivery = [](const protocol::CrewInfo& crew) { return crew.id() == 0; };
    if (std::ranges::any_of(answer.crews(), isDelivery))
        Toast().SetLocId("LOC_FORGE_TO_DELIVERIES", ToastMessageBoxType::Default, 3).Show();
}

// Sends the used items to the box one after another, materials first. Three materials and two
// charms start at 0, 0.05, 0.10, 0.15 and 0.20 seconds; if the effects load at once, the last one
// lands at 0.70, within the one second that PlayResult waits before it removes them.
Task<> UIForgeWindow::MergeIntoBox() {
    for (int i = 0; i < std::ssize(mMaterials); ++i) {
        // An empty slot is skipped without a pause, so gaps do not delay the items after them.
        // Item and slot share the same index.
        if (!mMaterials[i]) continue;
        AddMergeEffect(*mMaterialSlotList[i].mergeHolder, *mMaterialSlotList[i].button);
        PlayMaterialClose(i);
        co_await Seconds(kMergePauseTime);
    }
    for (int i = 0; i < std::ssize(mCharms); ++i) {
        if (!mCharms[i]) continue;
        AddMergeEffect(*mCharmSlotList[i].mergeHolder, *mCharmSlotList[i].button);
        PlayCharmClose(i);
        co_await Seconds(kMergePauseTime);
    }
}

// Takes the answer by value because the method goes on after OnForgeSuccess has returned, when a
// reference might no longer be valid.
Task<> UIForgeWindow::PlayResult(protocol::CrewForgeAckMsg answer) {
    co_await RealSeconds(kForgeItemMergeTime);
    // The effects that flew to the box are removed just as the glow around it begins.
    RemoveMergeEffect();
    AddGlowCircleEffect();
    PlayBoxLightClose();

    co_await RealSeconds(kGlowCircleTime);
    RemoveGlowCircleEffect();
    // The controls and slots are hidden before the box opens, and Restore brings them back.
    ChangeComponentVisibleOnCrafting(false);
    AudioManager::Instance().PlayUIOneShotSound("forge_crafting_open");
    PlayBoxOpen();

    co_await RealSeconds(kBoxOpenAnimTime);
    ShowResult(answer);
}

// A single crew gets a window of its own, and any other number goes to the list of claimed cards.
// Every path must lead to Restore, or the shield would keep covering the window.
void UIForgeWindow::ShowResult(const protocol::CrewForgeAckMsg& answer) {
    if (answer.crews_size() == 1) {
        const auto crew = CrewItemData::FromServer(answer.crews(0));
        // Without crew data there is no window whose closing could call Restore, so it is called
        // directly.
        if (!crew) return Restore();
        return UIWindowManager::Instance().ShowWindow<UICrewSellTipsWindow>(
            crew, Guard(this, [this](UICrewSellTipsWindow* tips) {
                tips->SetWindowType(true, false);
                tips->OnWindowClose.Add(this, &UIForgeWindow::Restore);
            }));
    }
    CommonItemList items;
    // A crew with configuration id 25 becomes item 100025. Crews for which no item can be made are
    // left out of the list.
    for (const protocol::CrewInfo& crew : answer.crews())
        if (auto item = CommonItemData::CreateCommonItemData(static_cast<int>(crew.cfg_id()) + kFirstCrewItem, 1))
            items.push_back(std::move(item));
    UIClaimCrewsWindow::Show(items, Guard(this, [this](UIClaimCrewsWindow*) { Restore(); }));
}

// Also called if the window hides during the animation.
void UIForgeWindow::Restore() {
    // Only the first call after a success does anything, so hiding the window and closing the
    // result may both lead here.
    if (!std::exchange(mIsCrafting, false)) return;
    DeviceBackButtonEnabled = true;
    SetTopBarVisible(true);
    // The back button and the top bar reach beyond this window's own view, so they are restored
    // first, even if the view is not loaded. Everything below touches its elements.
    if (!IsLoaded()) return;
    RemoveMergeEffect();
    RemoveGlowCircleEffect();
    // The box kept its animators and can go back to idle, whereas the slots that were used gave
    // theirs up when they closed.
    PlayBoxLightIdle();
    PlayBoxIdle();
    mMain->m_Shield->SetVisible(false);
    ChangeComponentVisibleOnCrafting(true);
    // The slots and the forge area are updated last, after their parts are visible again.
    UpdateSetList();
    UpdateCharmList();
    UpdateStarTab();
    UpdateForgeArea();
}
