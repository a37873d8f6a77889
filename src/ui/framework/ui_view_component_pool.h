// Views of one class and address that come and go inside a container, such as the panels of a list.
#pragma once

#include <algorithm>
#include <deque>

#include "engine/ui/packages.h"
#include "ui/framework/ui_view_manager.h"

template <class View>
class UIViewComponentPool : public Tracked {
public:
    UIViewComponentPool(const std::string& url, ui::Component* parent) : mViewUrl(ui::Packages::Instance().NormalizeUrl(url)), mParent(parent) {}

    // At once when one is free, else when it is loaded.
    void Get(Callback<void(View*)> callback) {
        if (!mViewPool.empty()) return callback(HandOut(TakeFree()));
        View& view = UIViewManager::Instance().CreateView<View>(mViewUrl);
        mViews.push_back(&view);
        view.onLoaded.Add(this, [this, view = &view, callback] {
            if (!view->IsLoaded()) return;
            if (mParent) mParent->AddChild(view->GetComponent());
            callback(HandOut(view));
        });
    }

    // Its package is loaded.
    View* Get() {
        if (!mViewPool.empty()) return HandOut(TakeFree());
        auto* component = ui::CreateAs<ui::Component>(mViewUrl);
        if (!component) return nullptr;
        if (mParent) mParent->AddChild(component);
        View& view = UIViewManager::Instance().CreateView<View>(component);
        mViews.push_back(&view);
        return HandOut(&view);
    }

    void Return(View* view) {
        if (!view || std::ranges::find(mViewPool, view) != mViewPool.end()) return;
        std::erase(mAllocViewPool, view);
        TakeBack(view);
    }

    void ReturnAll() {
        for (View* view : std::exchange(mAllocViewPool, {})) TakeBack(view);
    }

    void Clear() {
        for (const Ref<View>& view : mViews)
            if (view) view->Destroy();
        mViews.clear();
        mViewPool.clear();
        mAllocViewPool.clear();
    }

    const std::vector<View*>& AllocViews() const { return mAllocViewPool; }

private:
    View* TakeFree() {
        View* view = mViewPool.front();
        mViewPool.pop_front();
        view->SetVisible(true);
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
    std::deque<View*> mViewPool;  // free ones, the oldest first
    std::vector<View*> mAllocViewPool;
    std::vector<Ref<View>> mViews;
};
