// A back stack of pages, with the current one on top. Pages are full-screen windows, or views of scenes.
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
    virtual const std::shared_ptr<bool>& PageLife() const = 0;  // false after the page is destroyed

    // These functions run `callback` when they have finished, immediately or later. `data` may be empty.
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
    INavigationView* GetView(const std::string& name) const;  // null if the page does not exist

    void BeginNavTo(const std::string& name, std::any data, Callback<void()> callback);
    // Does not call back if there is no previous page.
    void BeginNavBack(std::any data, Callback<void(INavigationView*)> callback);
    // Returns false if the named page is not in the stack.
    bool BeginNavBackTo(const std::string& name, std::any data, Callback<void()> callback);
    void RemoveCurrentToView(const std::string& name);  // removes the pages above the named one, without transitions

    INavigationView* CurrentView() const { return mCurrentView; }
    INavigationView* GetLastView() const;  // the page below the current one, or null
    void Clear();

    void Update() const;
    void LateUpdate() const;
    void FixedUpdate() const;

private:
    bool HasPageBelow() const;
    // Enters the page when `previous` has exited.
    void Enter(INavigationView& view, INavigationView* previous, std::any data, Callback<void()> callback);

    std::unordered_map<std::string, INavigationView*> mAllViews;
    std::vector<INavigationView*> mNavViews;  // the top page last
    INavigationView* mCurrentView = nullptr;
};

class NavigatorManager : public ManagerBase<NavigatorManager> {
public:
    NavigationView& CreateLayer();
    NavigationView* GetLayer(int layerId) const;  // null if the layer does not exist

private:
    std::vector<std::unique_ptr<NavigationView>> mNavigatorList;
};
