/*
 * Takes a view from loading through showing and hiding to its end. Load asks the creator for a
 * component, and its arrival runs the set-up and the first show. The view keeps two states: its
 * own visibility and that in the hierarchy, which also depends on its parents; OnShow and OnHide
 * follow the second. Transitions wrap the same calls in a fade. Destroy ends the view but leaves
 * the component, which DestroyImmediately disposes.
 */
#include "ui/framework/ui_view.h"

#include <algorithm>

#include "engine/tween.h"
#include "engine/ui/texts.h"
#include "engine/ui/transition.h"
#include "ui/framework/ui_window_manager.h"

UIView::UIView(std::string url) : mUrl(std::move(url)) {
    static unsigned sViewCounter = 0;
    mId = fmt::format("{}_{}", mUrl, ++sViewCounter);
}

void UIView::SetComponentCreateHandler(ui::Component* component) {
    mCreator = Unguarded([made = Ref<ui::Component>(component)](Callback<void(ui::Component*)> done) { done(made); });
}

void UIView::Load(Callback<void()> callback) {
    // A view that is already loaded calls back at once, without running OnLoaded or Init again.
    if (IsLoaded()) return callback();
    mIsLoading = true;
    mCreator(Guard(this, [this, callback](ui::Component* component) { ComponentArrived(component, callback); }));
}

void UIView::ComponentArrived(ui::Component* component, const Callback<void()>& callback) {
    mIsLoading = false;
    mComponent = component;
    mHadComponent = component != nullptr;
    // The view was destroyed while its component was on the way: the component is disposed, and
    // neither the event nor the callback runs.
    if (component && mDestroyed) return DestroyImmediately();
    if (component) {
        OnLoaded();
        // Read after OnLoaded, so a view that hides its component there, as navigation windows do,
        // is not shown by loading.
        mVisible = mVisibleInHierarchy = component->Visible();
        Init();
    }
    onLoaded.Raise();
    FirstShowAfterInit();
    callback();
}

// After loading, the flags may say visible though OnShow has not run. Both are cleared so that
// SetVisible does not return early, and then the earlier hierarchy state is applied again. Show
// sets mShowCalled, so this happens once at most.
void UIView::FirstShowAfterInit() {
    if (!IsLoaded() || !mVisible || mShowCalled) return;
    const bool shown = std::exchange(mVisibleInHierarchy, false);
    mVisible = false;
    SetVisible(true);
    SetVisibleInHierarchy(shown);
}

void UIView::Show() {
    mShowCalled = true;
    mComponent->SetVisible(true);
    if (!mVisibleInHierarchy) ShowInHierarchy();
}

void UIView::Hide() {
    if (mVisibleInHierarchy && IsLoaded()) HideInHierarchy();
    // Asked again because OnHide or DestroyOnHide may have removed the component.
    if (IsLoaded()) mComponent->SetVisible(false);
}

void UIView::SetVisible(bool visible) {
    if (visible == mVisible || !IsLoaded()) return;
    if (visible) {
        mVisible = true;
        Show();
    } else {
        Hide();
        // Cleared only after Hide, since HideInHierarchy does nothing for a view that is not
        // visible.
        mVisible = false;
    }
}

void UIView::SetVisibleInHierarchy(bool visible) {
    if (visible == mVisibleInHierarchy || !IsLoaded()) return;
    if (visible) ShowInHierarchy();
    else HideInHierarchy();
}

// Notifies parents before their children.
void UIView::ShowInHierarchy() {
    if (!mVisible) return;
    if (mGameProxy) mGameProxy->OnViewShow();
    mVisibleInHierarchy = true;
    OnShow();
    // A copy, because OnShow of a child may add or remove children.
    for (UIView* child : std::vector(mChildren)) child->SetVisibleInHierarchy(true);
}

// The reverse of showing: children first, then this view, then its proxy. VisibleInHierarchy() is
// still true inside OnHide.
void UIView::HideInHierarchy() {
    if (!mVisible) return;
    for (UIView* child : std::vector(mChildren)) child->SetVisibleInHierarchy(false);
    OnHide();
    EndShowing(*this);
    if (mGameProxy) mGameProxy->OnViewHide();
    mVisibleInHierarchy = false;
    if (ShouldDestroyOnHide() && !mDestroyed) DestroyOnHide();
}

bool UIView::IsActiveInHierarchy() const { return IsLoaded() && mComponent->IsActiveInHierarchy(); }

void UIView::AddChild(UIView& view, bool stayComponent) {
    // A view has one parent at most, so it leaves the old one before it joins this one.
    if (UIView* old = view.mParent) old->RemoveChild(view, stayComponent);
    if (!stayComponent && IsLoaded() && view.IsLoaded()) mComponent->AddChild(view.mComponent);
    mChildren.push_back(&view);
    view.mParent = this;
    view.FollowParent();
}

void UIView::RemoveChild(UIView& view, bool stayComponent) {
    if (std::erase(mChildren, &view) == 0) return;
    if (!stayComponent && IsLoaded() && view.IsLoaded()) mComponent->RemoveChild(view.mComponent);
    view.mParent = nullptr;
    view.FollowParent();
}

void UIView::FollowParent() {
    // Without a parent, the view's own visibility decides. Under a parent that was never shown
    // nothing changes yet, as the parent's first show brings its children along.
    if (!mParent) SetVisibleInHierarchy(mVisible);
    else if (mParent->mShowCalled) SetVisibleInHierarchy(mParent->mVisibleInHierarchy);
}

void UIView::TransitionVisible(bool visible, Callback<void()> callback) {
    if (visible) TransitionShow(std::move(callback));
    else TransitionHide(std::move(callback));
}

void UIView::TransitionShow(Callback<void()> callback) {
    if (!mVisible && IsLoaded()) {
        mVisible = true;
        Show();
    }
    // Covers a loaded view that counts as visible but has not had its first show.
    FirstShowAfterInit();
    PlayFadeInAnimation(Guard(this, [this, callback] {
        OnFadeInCompleted();
        OnTransitionShow.Raise();
        callback();
    }));
}

void UIView::TransitionHide(Callback<void()> callback) {
    PlayFadeOutAnimation(Guard(this, [this, callback] {
        // The view stays visible during the fade-out, so OnHide runs after it and before
        // OnFadeOutCompleted.
        SetVisible(false);
        OnFadeOutCompleted();
        OnTransitionHide.Raise();
        callback();
    }));
}

void UIView::PlayFadeInAnimation(Callback<void()> callback) { PlayTransition(FADE_IN, FADE_OUT, std::move(callback)); }

void UIView::PlayFadeOutAnimation(Callback<void()> callback) {
    // Without this flag the view disappears at once, even if its component has a fade-out.
    if (mPlayFadeOutTransication) PlayTransition(FADE_OUT, FADE_IN, std::move(callback));
    else callback();
}

void UIView::PlayTransition(const char* played, const char* stopped, Callback<void()> callback) {
    if (!IsLoaded()) return callback();
    // A fade-out that is still running would work against the fade-in on the same component, and
    // the other way round.
    if (ui::Transition* other = mComponent->GetTransition(stopped)) other->Stop();
    ui::Transition* transition = mComponent->GetTransition(played);
    if (!transition) return callback();
    transition->timeScale = mFadeTimeScale;
    transition->ignoresPause = true;  // the pause window must fade in while the game is paused
    // A view behind a full-screen window fades without blocking the touches meant for that window.
    if (!EnableTouchableOnPlayTransition && !IsUnseen()) SetTouchableDisableOnPlayTransition(*transition);
    transition->Play(std::move(callback));
}

// Touches are allowed again after the transition, even if the view was destroyed.
void UIView::SetTouchableDisableOnPlayTransition(const ui::Transition& transition) {
    UIWindowManager::Instance().SetTouchableEnable(false);
    // Real time matches the transition, which also runs on during a pause.
    DelayedCall(transition.Duration(), Unguarded([] { UIWindowManager::Instance().SetTouchableEnable(true); }))
        .SetRealTime();
}

std::string UIView::GetProxyName() const {
    return fmt::format("ViewProxy_{}_{}", IsLoaded() ? mComponent->Id() : 0, mId);
}

void UIView::FillTexts(Callback<void()> fill) {
    mFillTexts = std::move(fill);
    ui::Texts::Instance().onLanguageChanged.Add(this, [this] {
        // A destroyed view lives on until the manager frees it, so a language change can still
        // reach it.
        if (!mDestroyed) mFillTexts();
    });
    mFillTexts();
}

void UIView::Destroy() {
    if (mDestroyed) return;
    // Hiding comes first, so that a shown view gets OnHide before OnDestroy.
    SetVisible(false);
    if (mDestroyed) return;  // OnHide may have destroyed the view
    OnDestroy();
    EndShowing(*this);  // also stops tasks that were started while the view was hidden
    mDestroyed = true;
    // The list is emptied before the loop and each child loses its parent first, so a child's
    // Destroy does not change what is being iterated.
    for (UIView* child : std::exchange(mChildren, {})) {
        child->mParent = nullptr;
        child->Destroy();
    }
    onLoaded.Clear();
    if (mParent) std::erase(mParent->mChildren, this);
    mParent = nullptr;
    onDestroy.Raise();
}

void UIView::DestroyImmediately() {
    // Returns early for a view that is already destroyed, and then only the component is left to
    // dispose.
    Destroy();
    if (ui::Component* component = mComponent) component->Dispose();
    mComponent = nullptr;
}
