// Keeps unused views of one class and component URL, to show them again in the same parent.
#pragma once

#include <algorithm>
#include <deque>

#include "engine/ui/packages.h"
#include "ui/framework/ui_view_manager.h"

template <class View>
class UIViewComponentPool : public Tracked {
public:
    UIViewComponentPool(const std::string& url, ui::Component* parent)
        : mViewUrl(ui::Packages::Instance().NormalizeUrl(url)), mParent(parent) {}

    // Calls back immediately if a view is free, otherwise after loading one.
    void Get(Callback<void(View*)> callback) {
        if (View* free = TakeFree()) return callback(HandOut(free));
        View& view = UIViewManager::Instance().CreateView<View>(mViewUrl);
        mViews.push_back(&view);
        view.onLoaded.Add(this, [this, view = &view, callback] {
            if (!view->IsLoaded()) return;
            if (mParent) mParent->AddChild(view->GetComponent());
            callback(HandOut(view));
        });
    }

    // The package that contains the view's component must be loaded.
    View* Get() {
        if (View* free = TakeFree()) return HandOut(free);
        auto* component = ui::CreateAs<ui::Component>(mViewUrl);
        if (!component) return nullptr;
        if (mParent) mParent->AddChild(component);
        View& view = UIViewManager::Instance().CreateView<View>(component);
        mViews.push_back(&view);
        return HandOut(&view);
    }

    void Return(View* view) {
        const auto isIt = [view](const Ref<View>& other) { return other == view; };
        if (!view || std::ranges::any_of(mViewPool, isIt)) return;
        std::erase_if(mAllocViewPool, isIt);
        TakeBack(view);
    }

    void ReturnAll() {
        for (const Ref<View>& view : std::exchange(mAllocViewPool, {}))
            if (view) TakeBack(view);
    }

    void Clear() {
        for (const Ref<View>& view : mViews)
            if (view) view->Destroy();
        mViews.clear();
        mViewPool.clear();
        mAllocViewPool.clear();
    }

    const std::vector<Ref<View>>& AllocViews() const { return mAllocViewPool; }

private:
    View* TakeFree() {  // null if no view is free
        View* view = nullptr;
        while (!view && !mViewPool.empty()) {  // skip destroyed views
            view = mViewPool.front();
            mViewPool.pop_front();
        }
        if (view) view->SetVisible(true);
        return view;
    }

    View* HandOut(View* view) {
        mAllocViewPool.push_back(view);
        return view;
    }

    void TakeBack(View* view) {
        view->SetVisible(false);
        mViewPool.push_back(view);
        if (mParent) mParent->AddChild(view->GetComponent());
    }

    const std::string mViewUrl;
    Ref<ui::Component> mParent;
    std::deque<Ref<View>> mViewPool;  // the oldest first
    std::vector<Ref<View>> mAllocViewPool, mViews;
};
