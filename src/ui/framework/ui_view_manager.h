// Owns and loads all views.
#pragma once

#include <memory>
#include <vector>

#include "framework/manager_base.h"
#include "ui/framework/ui_view.h"

class UIViewManager : public ManagerBase<UIViewManager> {
public:
    // The view is loaded in the next update.
    template <class View>
    View& CreateView(const std::string& url) {
        return AddFromUrl(MakeView<View>(url));
    }
    template <class View>
    View& AddFromUrl(std::unique_ptr<View> view) {
        View& added = *view;
        QueueLoad(std::move(view));
        return added;
    }

    // Creates a view for an existing component, and loads it immediately.
    template <class View>
    View& CreateView(ui::Component* component) {
        auto view = MakeView<View>(component->Url());
        View& added = *view;
        Wrap(std::move(view), component);
        return added;
    }

    // Creates a view for the loader's current content.
    template <class View>
    View* CreateViewFromLoader(ui::Object& loader, ui::Component* shown, bool setComSizeToFitLoader,
                               bool setRelationWithLoader) {
        if (!shown) return nullptr;
        if (setComSizeToFitLoader) shown->SetSize(loader.Size());
        if (setRelationWithLoader) shown->AddRelation(&loader, ui::Relation::Size);
        return &CreateView<View>(shown);
    }

    void DestroyAll();
    void OnStartLoadLevel(const std::string& levelName);  // destroys views that do not survive scene loads

    void Update() override;
    void OnDestroy() override { DestroyAll(); }

private:
    void QueueLoad(std::unique_ptr<UIView> view);
    void Wrap(std::unique_ptr<UIView> view, ui::Component* component);
    void Free(UIView& view);

    std::vector<std::unique_ptr<UIView>> mViews;
    std::vector<UIView*> mNeedLoadViews, mLoadingViews, mLoadedViews;
};
