/*
 * Moves between pages by changing the stack first and then running the pages' exit, preload and
 * init steps, which may finish later. Pages must be registered before BeginNavTo can find them. A
 * forward move starts the old page's exit without waiting for it, then runs both preloads and the
 * init; a backward move waits for the exit and has no preloads. Because a page can be destroyed
 * between two steps, the late callbacks test its life flag before they touch it.
 */
#include "ui/framework/navigation_view.h"

#include <algorithm>

void NavigationView::RegView(INavigationView& view) { mAllViews[view.Name()] = &view; }

void NavigationView::UnregView(const std::string& name) {
    // Searched by name and not through mAllViews, because RegView may have replaced the registered
    // page while the old one is still in the stack.
    const auto found = std::ranges::find(mNavViews, name, &INavigationView::Name);
    if (found != mNavViews.end()) {
        const bool wasTop = std::next(found) == mNavViews.end();
        mNavViews.erase(found);
        // The page below becomes current without its NavBeginInit being run.
        if (wasTop) mCurrentView = mNavViews.empty() ? nullptr : mNavViews.back();
    }
    if (const auto page = mAllViews.find(name); page != mAllViews.end()) {
        if (mCurrentView == page->second) mCurrentView = nullptr;
        // A page can be in the stack more than once, and the search above removes only its lowest
        // entry. No pointer to it may remain.
        std::erase(mNavViews, page->second);
        mAllViews.erase(page);
    }
}

INavigationView* NavigationView::GetView(const std::string& name) const {
    const auto found = std::ranges::find(mNavViews, name, &INavigationView::Name);
    if (found != mNavViews.end()) return *found;
    const auto registered = mAllViews.find(name);
    return registered == mAllViews.end() ? nullptr : registered->second;
}

void NavigationView::BeginNavTo(const std::string& name, std::any data, Callback<void()> callback) {
    // Asking for the current page adds no second entry and does not run the callback; nor does an
    // unknown name below.
    if (mCurrentView && mCurrentView->Name() == name) {
        LogWarning("别闹，当前就是{}", name);
        return;
    }
    const auto registered = mAllViews.find(name);
    if (registered == mAllViews.end()) return;
    INavigationView* const previous = std::exchange(mCurrentView, registered->second);
    INavigationView* const view = mCurrentView;
    mNavViews.push_back(view);

    // Copies the shared pointer, so the flag can still be read after the page is destroyed.
    const auto life = view->PageLife();
    // Life is tested before the page is used. If another move has changed the current page in the
    // meantime, this one stops before its next step.
    const auto isWanted = [this, view, life] { return *life && mCurrentView == view; };
    const Callback<void()> init = Guard(this, [=] {
        if (isWanted()) view->NavBeginInit(data, callback);
    });
    const Callback<void()> preload = Guard(this, [=] {
        if (isWanted()) view->PreloadBeforeViewInit(data, init);
    });
    // Without a previous page there is no exit to prepare for, so the move starts at
    // PreloadBeforeViewInit.
    if (!previous) try {
            return preload();
        } catch (...) {  // remove the page from the stack; otherwise, it could never be opened again
            std::erase(mNavViews, view);
            mCurrentView = nullptr;
            throw;
        }
    previous->NavBeginExit({});
    // Tested again, because the exit of the previous page may have run code that destroyed the new
    // one.
    if (*life) view->PreloadBeforeLastViewExit(data, preload);
}

bool NavigationView::HasPageBelow() const {
    if (mNavViews.size() > 1) return true;
    LogWarning("别闹，前方没有view");
    return false;
}

void NavigationView::Enter(INavigationView& view, INavigationView* previous, std::any data, Callback<void()> callback) {
    mCurrentView = &view;
    // If the page is destroyed before the previous one has exited, it is not entered and the
    // callback does not run.
    const Callback<void()> enter = Guard(this, [this, page = &view, life = view.PageLife(), data, callback] {
        if (!*life) return;
        mCurrentView = page;
        page->NavBeginInit(data, callback);
    });
    if (previous) previous->NavBeginExit(enter);
    else enter();
}

void NavigationView::BeginNavBack(std::any data, Callback<void(INavigationView*)> callback) {
    if (!HasPageBelow()) return;
    mNavViews.pop_back();
    INavigationView* const view = mNavViews.back();
    // mCurrentView is still the page being left here; Enter replaces it. From the stack A, B, C,
    // this removes C, enters B and calls back with B.
    Enter(*view, mCurrentView, std::move(data), Unguarded([=] { callback(view); }));
}

bool NavigationView::BeginNavBackTo(const std::string& name, std::any data, Callback<void()> callback) {
    if (!HasPageBelow()) return false;
    // If the page is in the stack twice, use the upper one.
    const auto found = std::ranges::find(mNavViews.rbegin(), mNavViews.rend(), name, &INavigationView::Name);
    if (found == mNavViews.rend()) return false;
    // base() of a reverse iterator points one past the element found, so the named page stays. In
    // the stack A, B, A, C, the name A finds index 2, and the erase starts at index 3 with C.
    mNavViews.erase(found.base(), mNavViews.end());
    Enter(*mNavViews.back(), mCurrentView, std::move(data), std::move(callback));
    return true;
}

void NavigationView::RemoveCurrentToView(const std::string& name) {
    const auto found = std::ranges::find(mNavViews, name, &INavigationView::Name);
    // Only the stack changes; mCurrentView stays as it is.
    if (found != mNavViews.end()) mNavViews.erase(std::next(found), mNavViews.end());
}

INavigationView* NavigationView::GetLastView() const {
    return HasPageBelow() ? mNavViews[mNavViews.size() - 2] : nullptr;
}

void NavigationView::Clear() {
    // No page's exit runs, and the pages stay registered, so they can be opened again.
    mNavViews.clear();
    mCurrentView = nullptr;
}

void NavigationView::Update() const {
    if (mCurrentView) mCurrentView->Update();
}

void NavigationView::LateUpdate() const {
    if (mCurrentView) mCurrentView->LateUpdate();
}

void NavigationView::FixedUpdate() const {
    if (mCurrentView) mCurrentView->FixedUpdate();
}

NavigationView& NavigatorManager::CreateLayer() {
    // The size before the insertion becomes the id, so layers are numbered 0, 1, 2 in order of
    // creation. Each layer has its own allocation, so the returned reference stays valid when the
    // vector grows.
    return *mNavigatorList.emplace_back(std::make_unique<NavigationView>(static_cast<int>(mNavigatorList.size())));
}

NavigationView* NavigatorManager::GetLayer(int layerId) const {
    const auto found = std::ranges::find(mNavigatorList, layerId, [](const auto& layer) { return layer->LayerId; });
    return found == mNavigatorList.end() ? nullptr : found->get();
}
