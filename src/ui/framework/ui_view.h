// Controls one UI component: a window, a panel in it, a row. A view has at most one proxy to the services, and may
// contain other views.
//
// Calls OnLoaded and Init once after loading, OnShow and OnHide whenever the visibility changes, and OnDestroy at the
// end.
#pragma once

#include <any>
#include <memory>
#include <string>
#include <vector>

#include "base/event.h"
#include "engine/ui/component.h"
#include "ui/framework/game_proxy.h"
#include "ui/framework/while_shown.h"

using CreateComponentDelegate = Callback<void(Callback<void(ui::Component*)>)>;  // calls back with null after an error

class UIView : public Tracked, public WhileShown {
public:
    static constexpr const char* FADE_IN = "FadeIn";
    static constexpr const char* FADE_OUT = "FadeOut";

    explicit UIView(std::string url);
    virtual ~UIView() = default;

    Event<> onLoaded;  // raised even after an error
    Event<> onDestroy, OnTransitionShow, OnTransitionHide;

    const std::string& Url() const { return mUrl; }
    const std::string& Id() const { return mId; }
    void SetComponentCreateHandler(CreateComponentDelegate creator) { mCreator = std::move(creator); }
    void SetComponentCreateHandler(ui::Component* component);
    virtual void Load(Callback<void()> callback);
    bool IsLoaded() const { return mComponent != nullptr; }
    bool IsLoading() const { return mIsLoading; }

    template <class T = ui::Component>
    T* GetComponent() const {  // null before loading, or if the component's class is not T
        return dynamic_cast<T*>(static_cast<ui::Component*>(mComponent));
    }

    // --- Shown and hidden
    bool Visible() const { return mVisible; }  // true even if a parent is hidden
    void SetVisible(bool visible);
    bool VisibleInHierarchy() const { return mVisibleInHierarchy; }  // false if a parent is hidden
    void SetVisibleInHierarchy(bool visible);
    virtual bool IsActiveInHierarchy() const;
    void TransitionShow(Callback<void()> callback = {});
    void TransitionHide(Callback<void()> callback = {});
    void TransitionVisible(bool visible, Callback<void()> callback = {});

    // --- Child views. The component moves along unless stayComponent is set.
    UIView* Parent() const { return mParent; }
    void SetParent(UIView& parent, bool stayComponent) { parent.AddChild(*this, stayComponent); }
    void AddChild(UIView& view, bool stayComponent);
    void RemoveChild(UIView& view, bool stayComponent);

    // --- Proxy
    template <class T>
    T* CreateProxy(std::any data = {}, Callback<void(T*)> onRegister = {}) {
        if (mGameProxy) return &dynamic_cast<T&>(*mGameProxy);
        auto proxy = std::make_unique<T>(GetProxyName());
        T* created = proxy.get();
        mGameProxy = std::move(proxy);
        created->SetData(std::move(data));
        onRegister(created);
        created->Init();
        return created;
    }
    template <class T>
    T* RetrieveProxy() const {
        return dynamic_cast<T*>(mGameProxy.get());
    }
    virtual std::string GetProxyName() const;

    // --- Destruction
    void Destroy();  // removes the component in the next update
    void DestroyImmediately();
    bool IsDestroyed() const { return mDestroyed; }
    // Returns true if the view must be destroyed, because other code has disposed its component.
    bool NeedDestroy() const { return !mDestroyed && mHadComponent && !IsLoaded(); }

    bool MaskAsDontDestroyOnLoad = false;  // survives scene loads
    bool EnableTouchableOnPlayTransition = false;
    virtual bool ShouldDestroyOnHide() const { return false; }

protected:
    virtual void OnLoaded() {}
    virtual void Init() {}
    virtual void OnShow() {}
    virtual void OnHide() {}
    virtual void OnDestroy() {}
    virtual void DestroyOnHide() {}
    virtual void OnFadeInCompleted() {}
    virtual void OnFadeOutCompleted() {}
    virtual void PlayFadeInAnimation(Callback<void()> callback);
    virtual void PlayFadeOutAnimation(Callback<void()> callback);
    // Whether a window covers the view.
    virtual bool IsUnseen() const { return false; }

    // Blocks touches until the transition ends.
    void SetTouchableDisableOnPlayTransition(const ui::Transition& transition);

    // Calls `fill` now and whenever the language changes. For texts composed of several parts.
    void FillTexts(Callback<void()> fill);

    std::string mUrl, mId;
    Ref<ui::Component> mComponent;
    std::unique_ptr<GameProxy> mGameProxy;
    bool mPlayFadeOutTransication = false;
    float mFadeTimeScale = 2;

private:
    void ComponentArrived(ui::Component* component, const Callback<void()>& callback);
    void FirstShowAfterInit();
    void Show();
    void Hide();
    void ShowInHierarchy();
    void HideInHierarchy();
    void FollowParent();
    void PlayTransition(const char* played, const char* stopped, Callback<void()> callback);

    CreateComponentDelegate mCreator;
    Callback<void()> mFillTexts;
    Ref<UIView> mParent;
    std::vector<UIView*> mChildren;
    bool mDestroyed = false, mHadComponent = false, mIsLoading = false;
    bool mVisible = false, mVisibleInHierarchy = false, mShowCalled = false;
};

// Casts a view's component to its layout class. Throws after the component is destroyed.
template <class Layout>
struct LayoutOfView {
    Layout& operator*() const { return dynamic_cast<Layout&>(*component.operator->()); }
    Layout* operator->() const { return &**this; }

    const Ref<ui::Component>& component;
};

// A view with a layout class. Headers only declare that class, so that a layout change recompiles only the view's .cpp
// file. Therefore, define constructors there too.
template <class LayoutClass, class Base = UIView>
class ViewOf : public Base {
public:
    using Layout = LayoutClass;

    ViewOf() : Base(Layout::kUrl) {}

protected:
    const LayoutOfView<Layout> mMain{this->mComponent};  // valid from OnLoaded on
};

// Creates a view. Only views without a layout class need the URL of their component.
template <class View>
std::unique_ptr<View> MakeView(const std::string& url) {
    if constexpr (std::is_default_constructible_v<View>) return std::make_unique<View>();
    else return std::make_unique<View>(url);
}
