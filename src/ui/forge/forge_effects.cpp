// What glows in the forge, and how a crew is made: all flies into the box, the box opens, the result is shown.
#include "engine/motion/animator.h"
#include "engine/tween.h"
#include "engine/ui/scene_holder.h"
#include "items/crew_item_data.h"
#include "protocol/crew/crew.pb.h"
#include "services/audio/audio_manager.h"
#include "ui/common/rewards/claim_cards_window.h"
#include "ui/common/ui_effect.h"
#include "ui/crews/crew_sell_tips_window.h"
#include "ui/forge/forge_window.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/lobby/UI_Forge_Main.h"
#include "ui/lobby/lobby_top_bar_window.h"

namespace {

// Seconds
constexpr float kForgeItemMergeTime = 1, kMergePauseTime = 0.05f, kFlightTime = 0.5f;
constexpr float kGlowCircleTime = 1, kBoxOpenAnimTime = 2.01f;

constexpr int kFirstCrewItem = 100'000;  // plus the id of the crew

// States of the effects' animators
constexpr const char *kLightIdle = "p_vfx_forge_cub_02_idle", *kLightClose = "p_vfx_forge_cub_02_close";
constexpr const char *kBoxIdle = "ani_forge_box", *kBoxOpen = "ani_forge_box_open";

void PlayState(Animator* animator, const char* state) {
    if (animator) animator->Play(state);
}

void SetTopBarVisible(bool visible) {
    if (auto* bar = UIWindowManager::Instance().GetWindow<UILobbyTopBarWindow>()) bar->SetTopBarVisible(visible);
}

}  // namespace

void UIForgeWindow::InitBoxEffect() {
    InitSlotEffect(*mMain->m_Area->m_holder, "p_forge_box_root_01", mBoxLightAnimator);
    ShowUIEffect(*mMain->m_Area->m_holderTop, "p_forge_box_root_02", Guard(this, [this](SceneObject& effect) {
        mBoxAnimator = effect.Child(0).GetComponent<Animator>();
        PlayState(mBoxAnimator, kBoxIdle);
    }));
}

// The animator is a member of the window, which the holder does not outlive.
void UIForgeWindow::InitSlotEffect(ui::Graph& holder, const char* effect, Ref<Animator>& animator) {
    ShowUIEffect(holder, effect, Guard(&holder, [&animator](SceneObject& shown) {
                     animator = shown.GetComponent<Animator>();
                     PlayState(animator, kLightIdle);
                 }));
}

void UIForgeWindow::CleanEffectHolder(ui::Graph& holder) {
    holder.data.reset();  // what is still being loaded is not wanted any more
    holder.Holder().SetTarget(nullptr);
}

void UIForgeWindow::AddMergeEffect(ui::Graph& holder, const ui::Object& slot, Ref<Animator>& animator) {
    const Vector2 box = mMain->m_Area->m_centerHolder->Position();
    holder.SetPosition(slot.Position());
    ShowUIEffect(holder, "p_vfx_forge_item_fly", Guard(&holder, [&holder, box](SceneObject&) {
                     TweenValue(holder.Position(), box, kFlightTime,
                                Guard(&holder, [&holder](Vector2 place) { holder.SetPosition(place); }))
                         .SetTarget(&holder);
                 }));
    PlayState(std::exchange(animator, {}), kLightClose);
}

void UIForgeWindow::RemoveMergeEffects() {
    for (const auto& slot : mMaterialSlotList) CleanEffectHolder(*slot.mergeHolder);
    for (const auto& slot : mCharmSlotList) CleanEffectHolder(*slot.mergeHolder);
}

void UIForgeWindow::ChangeComponentVisibleOnCrafting(bool visible) {
    mMain->m_Controls->SetVisible(visible);
    mMain->m_Area->m_Slots->SetVisible(visible);
}

void UIForgeWindow::OnForgeSuccess(const protocol::CrewForgeAckMsg& answer) {
    mIsCrafting = true;
    mMain->m_Shield->SetVisible(true);
    SetTopBarVisible(false);
    MergeIntoBox();
    PlayResult(answer);
}

Task<> UIForgeWindow::MergeIntoBox() {
    for (size_t i = 0; i < mMaterials.size(); ++i) {
        if (!mMaterials[i]) continue;
        AddMergeEffect(*mMaterialSlotList[i].mergeHolder, *mMaterialSlotList[i].button, mMaterialSlotList[i].animator);
        co_await Seconds(kMergePauseTime);
    }
    for (size_t i = 0; i < mCharms.size(); ++i) {
        if (!mCharms[i]) continue;
        AddMergeEffect(*mCharmSlotList[i].mergeHolder, *mCharmSlotList[i].button, mCharmSlotList[i].animator);
        co_await Seconds(kMergePauseTime);
    }
}

Task<> UIForgeWindow::PlayResult(protocol::CrewForgeAckMsg answer) {
    co_await RealSeconds(kForgeItemMergeTime);
    RemoveMergeEffects();
    ShowUIEffect(*mMain->m_Area->m_centerHolder, "p_vfx_forge_glow_circle");
    PlayState(mBoxLightAnimator, kLightClose);

    co_await RealSeconds(kGlowCircleTime);
    CleanEffectHolder(*mMain->m_Area->m_centerHolder);
    ChangeComponentVisibleOnCrafting(false);
    AudioManager::Instance().PlayUIOneShotSound("forge_crafting_open");
    PlayState(mBoxAnimator, kBoxOpen);

    co_await RealSeconds(kBoxOpenAnimTime);
    ShowResult(answer);
}

void UIForgeWindow::ShowResult(const protocol::CrewForgeAckMsg& answer) {
    if (answer.crews_size() == 1)
        return UIWindowManager::Instance().ShowWindow<UICrewSellTipsWindow>(
            std::make_shared<CrewItemData>(answer.crews(0)), Guard(this, [this](UICrewSellTipsWindow* tips) {
                tips->SetWindowType(true, false);
                tips->OnWindowClose.Add(this, &UIForgeWindow::Restore);
            }));
    CommonItemList items;
    for (const protocol::CrewInfo& crew : answer.crews())
        if (auto item = CommonItemData::CreateCommonItemData(static_cast<int>(crew.cfg_id()) + kFirstCrewItem, 1))
            items.push_back(std::move(item));
    UIClaimCrewsWindow::Show(items, Guard(this, [this](UIClaimCrewsWindow*) { Restore(); }));
}

// Also when the window hides in the middle.
void UIForgeWindow::Restore() {
    if (!std::exchange(mIsCrafting, false)) return;
    SetTopBarVisible(true);
    if (!IsLoaded()) return;
    RemoveMergeEffects();
    CleanEffectHolder(*mMain->m_Area->m_centerHolder);
    PlayState(mBoxLightAnimator, kLightIdle);
    PlayState(mBoxAnimator, kBoxIdle);
    mMain->m_Shield->SetVisible(false);
    ChangeComponentVisibleOnCrafting(true);
    UpdateSetList();
    UpdateCharmList();
    UpdateStarTab();
    UpdateForgeArea();
}
