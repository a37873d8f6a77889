// A back stack of pages, of which the top one is current: full-screen windows, or the views of the scenes.
#pragma once

#include <any>
#include <memory>
#include <string>
#include <unordered_map>
#include <vector>

#include "framework/manager_base.h"

class INavigationView {
public:
    virtual ~INavigationView() = default;
    virtual std::string Name() const = 0;
    virtual const std::shared_ptr<bool>& PageLife() const = 0;  // false once the page is gone

    // Each step calls back when it is through, now or later. An empty data means none.
    virtual void NavBeginInit(std::any data, Callback<void()> callback) = 0;
    virtual void NavBeginExit(Callback<void()> callback) = 0;
    virtual void PreloadBeforeLastViewExit(std::any data, Callback<void()> callback) = 0;
    virtual void PreloadBeforeViewInit(std::any data, Callback<void()> callback) = 0;
    virtual void Update() {}
    virtual void LateUpdate() {}
    virtual void FixedUpdate() {}
};

class NavigationView : public Tracked {
public:
    explicit NavigationView(int layerId) : LayerId(layerId) {}

    const int LayerId;

    void RegView(INavigationView& view);  // replaces a page of the same name
    void UnregView(const std::string& name);
    INavigationView* GetView(const std::string& name) const;  // null when there is none

    void BeginNavTo(const std::string& name, std::any data, Callback<void()> callback);
    // One page back. Does not call back when there is none below.
    void BeginNavBack(std::any data, Callback<void(INavigationView*)> callback);
    // Back to a named page. False when it is not in the stack.
    bool BeginNavBackTo(const std::string& name, std::any data, Callback<void()> callback);
    void RemoveCurrentToView(const std::string& name);  // drops the pages above it, without any transition

    INavigationView* CurrentView() const { return mCurrentView; }
    INavigationView* GetLastView() const;  // below the current one; null when there is none
    void Clear();

    void Update() const;
    void LateUpdate() const;
    void FixedUpdate() const;

private:
    bool HasPageBelow() const;
    // The page's entry, after the old page has left.
    void Enter(INavigationView& view, INavigationView* previous, std::any data, Callback<void()> callback);

    std::unordered_map<std::string, INavigationView*> mAllViews;
    std::vector<INavigationView*> mNavViews;  // the bottom first
    INavigationView* mCurrentView = nullptr;
};

class NavigatorManager : public ManagerBase<NavigatorManager> {
public:
    NavigationView& CreateLayer();
    NavigationView* GetLayer(int layerId) const;  // null when there is none

private:
    std::vector<std::unique_ptr<NavigationView>> mNavigatorList;
};
