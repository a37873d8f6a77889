// Whatever is built around one UI component: a window, a panel in it, a row. A view hears when it is really shown and
// hidden, has at most one proxy to the services, and may hold other views.
//
// Loaded it gets OnLoaded, Init; then OnShow and OnHide as often as it comes and goes; and OnDestroy at its end.
#pragma once

#include <any>
#include <memory>
#include <string>
#include <vector>

#include "base/event.h"
#include "engine/ui/component.h"
#include "ui/framework/game_proxy.h"
#include "ui/framework/while_shown.h"

using CreateComponentDelegate = Callback<void(Callback<void(ui::Component*)>)>;  // calls back with null when it failed

class UIView : public Tracked, public WhileShown {
public:
    static constexpr const char* FADE_IN = "FadeIn";
    static constexpr const char* FADE_OUT = "FadeOut";

    explicit UIView(std::string url);
    virtual ~UIView() = default;

    Event<> onLoaded;  // also when its component could not be made
    Event<> onDestroy, OnTransitionShow, OnTransitionHide;

    const std::string& Url() const { return mUrl; }
    const std::string& Id() const { return mId; }
    void SetComponentCreateHandler(CreateComponentDelegate creator) { mCreator = std::move(creator); }
    void SetComponentCreateHandler(ui::Component* component);
    virtual void Load(Callback<void()> callback);
    bool IsLoaded() const { return mComponent != nullptr; }
    bool IsLoading() const { return mIsLoading; }

    template <class T = ui::Component>
    T* GetComponent() const {  // null before it is loaded, and for another class
        return dynamic_cast<T*>(static_cast<ui::Component*>(mComponent));
    }

    // --- Shown and hidden
    bool Visible() const { return mVisible; }  // wants to be
    void SetVisible(bool visible);
    bool VisibleInHierarchy() const { return mVisibleInHierarchy; }  // is, with all above it
    void SetVisibleInHierarchy(bool visible);
    virtual bool IsActiveInHierarchy() const;  // what the screen says
    void TransitionShow(Callback<void()> callback = {});
    void TransitionHide(Callback<void()> callback = {});
    void TransitionVisible(bool visible, Callback<void()> callback = {});

    // --- Views in it. Unless stayComponent, its component moves along.
    UIView* Parent() const { return mParent; }
    void SetParent(UIView& parent, bool stayComponent) { parent.AddChild(*this, stayComponent); }
    void AddChild(UIView& view, bool stayComponent);
    void RemoveChild(UIView& view, bool stayComponent);

    // --- Its proxy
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

    // --- Its end
    void Destroy();  // its component is gone with the next update
    void DestroyImmediately();
    bool IsDestroyed() const { return mDestroyed; }
    // Others have disposed the component.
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
    virtual bool IsUnseen() const { return false; }  // something else hides it: its transitions lock no touches

    void SetTouchableDisableOnPlayTransition(const ui::Transition& transition);  // until it would have ended

    // For texts that are made of several: runs it now, and again whenever the language changes.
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

// The component of a view, as the class of its layout. Throws once it is gone.
template <class Layout>
struct LayoutOfView {
    Layout& operator*() const { return dynamic_cast<Layout&>(*component.operator->()); }
    Layout* operator->() const { return &**this; }

    const Ref<ui::Component>& component;
};

// A view that knows its layout, and so its address. Its header only declares the layout's class, so that nobody but its
// own .cpp file is compiled again when the layout changes; a constructor therefore stands there too.
template <class LayoutClass, class Base = UIView>
class ViewOf : public Base {
public:
    using Layout = LayoutClass;

    ViewOf() : Base(Layout::kUrl) {}

protected:
    const LayoutOfView<Layout> mMain{this->mComponent};  // from OnLoaded on
};

// For the managers: a view without a layout class is told its address.
template <class View>
std::unique_ptr<View> MakeView(const std::string& url) {
    if constexpr (std::is_default_constructible_v<View>) return std::make_unique<View>();
    else return std::make_unique<View>(url);
}
