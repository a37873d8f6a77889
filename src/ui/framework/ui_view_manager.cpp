/*
 * Drives the views from one update: queued ones start loading, loaded ones are brought in line
 * with their components, and destroyed ones are disposed and freed. One list owns the views, while
 * the others hold plain pointers that mark the stage each view is in. Destroying a view elsewhere
 * only marks it; Update frees it.
 */
#include "ui/framework/ui_view_manager.h"

#include <algorithm>

#include "base/clock.h"
#include "ui/framework/ui_ab_package.h"

void UIViewManager::QueueLoad(std::unique_ptr<UIView> view) {
    view->SetComponentCreateHandler(UIABPackage::Instance().CreatorOf(view->Url()));
    mNeedLoadViews.push_back(view.get());
    mViews.push_back(std::move(view));
}

void UIViewManager::Wrap(std::unique_ptr<UIView> view, ui::Component* component) {
    UIView& wrapping = *view;
    wrapping.SetComponentCreateHandler(component);
    mViews.push_back(std::move(view));
    // Goes straight to the loaded list, as the component exists and Load finishes within the call.
    mLoadedViews.push_back(&wrapping);
    wrapping.Load({});
}

void UIViewManager::Update() {
    // The queue is taken over first, so views created during a Load wait for the next update.
    for (UIView* view : std::exchange(mNeedLoadViews, {})) {
        mLoadingViews.push_back(view);
        // A view destroyed before its turn is not loaded, but it is in the loading list, where the
        // next loop frees it.
        if (!view->IsDestroyed()) RunAndLogErrors([&] { view->Load({}); });
    }
    for (UIView* view : std::vector(mLoadingViews))
        if (view->IsLoaded()) {
            std::erase(mLoadingViews, view);
            mLoadedViews.push_back(view);
        } else if (view->IsDestroyed() && !view->IsLoading()) {
            // The view was destroyed while it was loading.
            std::erase(mLoadingViews, view);
            Free(*view);
        }
    for (UIView* view : std::vector(mLoadedViews)) {
        // Other code may have shown the component directly; the view then catches up and gets its
        // OnShow.
        if (!view->IsDestroyed() && !view->Visible() && view->IsActiveInHierarchy())
            RunAndLogErrors([&] { view->SetVisible(true); });
        // Only views without a parent follow their component here, because they pass the change on
        // to their children.
        if (!view->IsDestroyed() && !view->Parent() && view->IsLoaded()) {
            const bool active = view->IsActiveInHierarchy();
            RunAndLogErrors([&] { view->SetVisibleInHierarchy(active); });
        }
        if (!view->IsDestroyed() && !view->NeedDestroy()) continue;
        RunAndLogErrors([&] { view->DestroyImmediately(); });
        std::erase(mLoadedViews, view);
        Free(*view);
    }
}

// The view must be in mViews, and callers take it out of their stage list first. DestroyLater
// keeps the object for code that is still running in it.
void UIViewManager::Free(UIView& view) {
    const auto found = std::ranges::find(mViews, &view, [](const auto& own) { return own.get(); });
    auto freed = std::move(*found);
    mViews.erase(found);
    DestroyLater(std::move(freed));
}

void UIViewManager::DestroyAll() {
    // By index, because destroying a view may create others and move the vector's contents.
    // Children are left to their parents.
    for (size_t i = 0; i < mViews.size(); ++i)
        if (!mViews[i]->Parent()) mViews[i]->Destroy();
}

void UIViewManager::OnStartLoadLevel(const std::string&) {
    for (size_t i = 0; i < mViews.size(); ++i)
        if (!mViews[i]->Parent() && !mViews[i]->MaskAsDontDestroyOnLoad) mViews[i]->Destroy();
}
