/*
 * Opens, covers, hides and destroys small windows through UIWindowManager and checks what the
 * manager does at each stage. A test registers a window type with a URL and options, requests it,
 * and steps frames until it is loaded; before that GetWindow returns null. The test windows append
 * a word to one shared string from their callbacks, so a single comparison checks both which
 * callbacks ran and in which order. Other tests look at touch locks, camera masks or positions
 * instead.
 */
#include <gtest/gtest.h>

#include "base/log_watch.h"
#include "engine/draw/screen_blur.h"
#include "engine/render/camera.h"
#include "engine/scene/scene_object.h"
#include "engine/screen.h"
#include "engine/ui/loader.h"
#include "framework/assets/asset_load_kit.h"
#include "framework/device/notch_screen_ui_adaptor.h"
#include "game_fixture.h"
#include "ui/battle/UI_Campaign_Result.h"
#include "ui/common/UI_Button_Brass.h"
#include "ui/common/UI_Button_Close.h"
#include "ui/common/UI_Button_Common.h"
#include "ui/common/UI_Component_ScreenFade.h"
#include "ui/common/UI_Panel.h"
#include "ui/common/ui_loading.h"
#include "ui/framework/ui_ab_package.h"
#include "ui/framework/ui_view_manager.h"
#include "ui/help/help_windows.h"

namespace {

// Outlives the single test, so the fixture empties it each time. Every entry ends with a space,
// which the expected strings must have too.
std::string calls;

struct PanelProxy : GameProxy {
    using GameProxy::GameProxy;
    void OnViewShow() override { calls += "listen "; }
    void OnViewHide() override { calls += "unlisten "; }
};

struct PanelWindow : UIWindow {
    using UIWindow::UIWindow;
    void Init() override {
        UIWindow::Init();
        calls += "init ";
        CreateProxy<PanelProxy>();
        // The close button only hides the window; that it is also destroyed afterwards is the
        // manager's doing, which the first test checks.
        GetComponent<common::UI_Panel>()->m_Button_Close->onClick.Add(this, &PanelWindow::Hide);
    }
    void OnShow() override { UIWindow::OnShow(), calls += "show "; }
    void OnHide() override { UIWindow::OnHide(), calls += "hide "; }
    void OnDestroy() override { calls += "destroy "; }
    // The cast throws for anything but a std::string, so tests that really open this window pass
    // one, even if it is empty.
    void SetData(std::any data) override { calls += "data " + std::any_cast<std::string>(data) + " "; }
};

struct PageWindow : UINavigationWindow {
    using UINavigationWindow::UINavigationWindow;
    void OnShow() override { UINavigationWindow::OnShow(), calls += "show "; }
    void OnHide() override { UINavigationWindow::OnHide(), calls += "hide "; }
};
// The manager looks windows up by type, so pages that are open together need a type each, even
// with nothing to add.
struct FirstPage : PageWindow {
    using PageWindow::PageWindow;
};
struct SecondPage : PageWindow {
    using PageWindow::PageWindow;
};

struct SlowPage : PageWindow {
    using PageWindow::PageWindow;
};

// Takes any data or none. If it is registered as waiting for data, it stays out of sight until a
// test calls Ready.
struct SlowWindow : UIWindow {
    using UIWindow::UIWindow;
    void SetData(std::any) override { calls += "data "; }
    void Ready() { SetPreloadComplete(); }
    void PlayFadeOut() { PlayFadeOutAnimation({}); }
};

struct NotchedWindow : UIWindow {
    using UIWindow::UIWindow;
    void Init() override {
        // The child must have its name and its place in the component before UIWindow::Init runs,
        // so that the base class finds it there.
        room = ui::Make<ui::Component>();
        room->SetName("auto_notch");
        mComponent->AddChild(room);
        UIWindow::Init();
    }
    ui::Component* room = nullptr;
};

const std::string kPanelUrl(common::UI_Panel::kUrl);

struct Windows : GameTest {
    Windows() { calls.clear(); }
    UIWindowManager& manager = UIWindowManager::Instance();
};

TEST_F(Windows, CloseByTheirButtonAndAreDestroyed) {
    manager.AddWindow<PanelWindow>({kPanelUrl, UILayerOrder::POP});
    int answers = 0;
    for (int i = 0; i < 2; ++i)  // the second request comes while the window is loading, and gets no answer
        manager.ShowWindow<PanelWindow>(std::string("mail"),
                                        Unguarded([&](PanelWindow* window) { answers += window->IsLoaded(); }));
    // A request calls nothing at once; the window is made in the frames that follow.
    EXPECT_EQ(calls, "");
    Step();
    auto* window = manager.GetWindow<PanelWindow>();
    ASSERT_TRUE(window);
    // The proxy listens before the window is shown, and the data comes last. Two requests still
    // give one init and one data.
    EXPECT_EQ(calls, "init listen show data mail ");
    EXPECT_EQ(answers, 1);
    EXPECT_EQ(manager.GetCurrentTopWindow(), window);
    EXPECT_EQ(window->GetProxyName(), "(anonymous namespace)::PanelWindowProxy");
    Shot("panel_window");

    // Held to see the destruction: the reference becomes empty when the component dies, while the
    // plain window pointer must not be used after the tap.
    const Ref<ui::Component> component = window->GetComponent();
    Tap(*window->GetComponent<common::UI_Panel>()->m_Button_Close);
    EXPECT_EQ(calls, "init listen show data mail hide unlisten destroy ");
    EXPECT_FALSE(manager.GetWindow<PanelWindow>());
    EXPECT_FALSE(component);
    EXPECT_TRUE(manager.IsTouchable());
}

TEST_F(Windows, BackOnTheOnlyPageDoesNothing) {
    manager.AddWindow<FirstPage>({kPanelUrl});
    manager.AddWindow<SecondPage>({std::string(common::UI_Panel::kUrl) + "2"});
    ui::Packages::Instance();
    manager.NavToShowWindow<FirstPage>();
    Step();
    EXPECT_EQ(calls, "show ");
    EXPECT_EQ(manager.GetCurrentNavigationWindow(UILayerOrder::DEFAULT), manager.GetWindow<FirstPage>());
    int gone = 0;
    manager.NavBackShowWindow(UILayerOrder::DEFAULT, {}, Unguarded([&](UINavigationWindow*) { ++gone; }));
    EXPECT_EQ(gone, 0);  // there is no page below
    // Going back to a page that is not open does answer, with null, unlike the plain step back
    // above. So gone rises from 0 to 1.
    manager.NavBackToShowWindow<SecondPage>(Unguarded([&](SecondPage* page) { gone += page == nullptr; }));
    EXPECT_EQ(gone, 1);
    manager.OnStartLoadLevel("Port");
    EXPECT_FALSE(manager.GetCurrentNavigationWindow(UILayerOrder::DEFAULT));
    Step();
    EXPECT_EQ(calls, "show hide ");
}

TEST_F(Windows, APageThatIsDestroyedLeavesTheBackStack) {
    manager.AddWindow<FirstPage>({kPanelUrl});
    manager.AddWindow<SecondPage>({common::UI_Button_Brass::kUrl});
    manager.AddWindow<SlowPage>({common::UI_Button_Common::kUrl});
    manager.NavToShowWindow<FirstPage>();
    Step();
    manager.NavToShowWindow<SecondPage>();
    Step();
    manager.NavToShowWindow<SlowPage>();
    Step();
    // The stack is first, second, slow. With the middle page gone, going back from the top must
    // land on the first page and not on the destroyed one.
    manager.GetWindow<SecondPage>()->Destroy();
    Step();
    manager.GetWindow<SlowPage>()->Back();
    Step();
    EXPECT_TRUE(manager.GetWindow<FirstPage>()->Visible());
}

TEST_F(Windows, AWindowThatNeedsDataAppearsOnceItIsReady) {
    // After the layer come two flags: a blurred background, here off, and waiting for data, here
    // on.
    manager.AddWindow<SlowWindow>({kPanelUrl, UILayerOrder::POP, false, true});
    int shown = 0;
    manager.ShowWindow<SlowWindow>(1, Unguarded([&](SlowWindow*) { ++shown; }));
    Step();
    auto* window = manager.GetWindow<SlowWindow>();
    ASSERT_TRUE(window);
    // While it waits, the window is already loaded but parked far to the right of the 1920 wide
    // stage, and its callback has not run.
    EXPECT_EQ(window->GetComponent()->X(), 10000);
    EXPECT_EQ(shown, 0);
    window->Ready();
    // A second call must change nothing: shown stays at 1.
    window->Ready();
    EXPECT_EQ(window->GetComponent()->X(), 0);
    EXPECT_EQ(shown, 1);
    EXPECT_EQ(calls, "data ");
}

TEST_F(Windows, KeepClearOfTheNotch) {
    NotchScreenUIAdaptor& notch = NotchScreenUIAdaptor::Instance();
    const auto turn = [&](const Rect& safeArea) {
        Screen::Instance().safeArea = safeArea;
        notch.Update();
    };
    // The safe area counts from the bottom, the stage from the top. So y becomes 1080 - 40 - 1010
    // = 30, and x stays 80.
    turn({80, 40, 1840, 1010});  // a notch on the left, a bar at the bottom, round corners at the top
    manager.AddWindow<NotchedWindow>({kPanelUrl, UILayerOrder::POP});
    const auto* window = Show<NotchedWindow>();
    ASSERT_TRUE(window);
    ui::Component& room = *window->room;
    EXPECT_EQ(room.Position(), Vector2(80, 30));
    EXPECT_EQ(room.Size(), Vector2(1840, 1010));
    turn({0, 40, 1840, 1010});
    EXPECT_EQ(room.Position(), Vector2(0, 30));
    // With "w" only the width follows the safe area: y returns to 0 and the height to the full
    // 1080, while the width becomes 1800.
    room.customData["notch"] = "w";
    turn({0, 40, 1800, 1010});
    EXPECT_EQ(room.Position(), Vector2(0, 0));
    EXPECT_EQ(room.Size(), Vector2(1800, 1080));
}

TEST_F(Windows, FullScreenWindowsSwitchTheSceneOff) {
    auto& camera = SceneObject::Create("eye").AddComponent<Camera>();
    camera.Owner().tag = "MainCamera";
    const uint32_t seen = camera.layerMask;
    // With the layer last, the flags mean something else: full screen, here on, then waiting for
    // data, here off.
    manager.AddWindow<PanelWindow>({kPanelUrl, true, false, UILayerOrder::DEFAULT});
    manager.AddWindow<SlowWindow>({std::string(common::UI_Button_Close::kUrl), true, false, UILayerOrder::POP});
    auto* lower = Show<PanelWindow>(std::string());
    auto* upper = Show<SlowWindow>();
    EXPECT_EQ(camera.layerMask, 0u);
    // One full-screen window still covers the scene, so the mask stays 0. It comes back only when
    // the upper one is hidden too, whichever closes first.
    lower->Hide();
    EXPECT_EQ(camera.layerMask, 0u);
    upper->Hide();
    EXPECT_EQ(camera.layerMask, seen);
}

TEST_F(Windows, TheSceneStaysVisibleWhileAWindowFades) {
    auto& camera = SceneObject::Create("eye").AddComponent<Camera>();
    camera.Owner().tag = "MainCamera";
    const uint32_t seen = camera.layerMask;
    manager.AddWindow<SlowWindow>(
        {std::string(common::UI_Component_ScreenFade::kUrl), true, false, UILayerOrder::DEFAULT});
    manager.ShowWindow<SlowWindow>();
    // Short enough to catch the window while it still fades in and the scene shows through. The
    // full second below lets the fade end.
    Step(0.1);
    ASSERT_TRUE(manager.GetWindow<SlowWindow>());
    EXPECT_EQ(camera.layerMask, seen);
    Step(1);
    EXPECT_EQ(camera.layerMask, 0u);
    manager.GetWindow<SlowWindow>()->PlayFadeOut();
    // No frame is stepped in between: the scene must be back as soon as the fade out starts, or a
    // gap would show behind the window.
    EXPECT_EQ(camera.layerMask, seen);
}

TEST_F(Windows, HaveABlurredScreenshotAsBackground) {
    ScreenBlur& blur = ScreenBlur::Instance();
    blur.canPostProcessNow = true;
    manager.AddWindow<SlowWindow>({std::string(common::UI_Button_Close::kUrl), UILayerOrder::POP, true});
    manager.ShowWindow<SlowWindow>();
    // The request itself asks for a new picture, before any frame runs.
    EXPECT_TRUE(blur.isDirty);
    EXPECT_FALSE(manager.GetWindow<SlowWindow>());  // not before the picture is taken
    // The test delivers the picture itself, and the waiting window can then be made.
    blur.image = std::make_shared<Image>(4, 4);
    Step();
    const auto* window = manager.GetWindow<SlowWindow>();
    ASSERT_TRUE(window);
    // Child 0 is drawn first, so the picture lies behind everything else in the window.
    EXPECT_TRUE(dynamic_cast<ui::Loader*>(window->GetComponent()->GetChildAt(0)));
}

TEST_F(Windows, TheBackButtonClosesTheTopWindow) {
    manager.AddWindow<PanelWindow>({kPanelUrl, UILayerOrder::POP});
    manager.AddWindow<SlowWindow>({std::string(common::UI_Button_Close::kUrl), UILayerOrder::POP});
    manager.AddWindow<FirstPage>({std::string(common::UI_Button_Brass::kUrl)});
    manager.AddWindow<SecondPage>({std::string(common::UI_Button_Common::kUrl)});
    manager.NavToShowWindow<FirstPage>();
    Step();
    manager.NavToShowWindow<SecondPage>();
    Step();
    Show<PanelWindow>(std::string());
    auto* top = Show<SlowWindow>();
    const auto open = [&] {
        const auto isOpen = [](const UIWindow* window) { return window && window->Visible() ? "x" : "-"; };
        return fmt::format("{}{}{}{}", isOpen(manager.GetWindow<FirstPage>()), isOpen(manager.GetWindow<SecondPage>()),
                           isOpen(manager.GetWindow<PanelWindow>()), isOpen(manager.GetWindow<SlowWindow>()));
    };
    // The places are first page, second page, panel, slow window. The first is hidden because the
    // second page covers it in the navigation.
    EXPECT_EQ(open(), "-xxx");
    // A top window that refuses the button also shields those below: the panel must not close in
    // its place.
    top->DeviceBackButtonEnabled = false;
    UIWindow::UnlockDeviceBackButton();
    manager.OnClickDeviceBackButton();
    EXPECT_EQ(open(), "-xxx");
    top->DeviceBackButtonEnabled = true;
    manager.SetTouchableEnable(false);
    manager.OnClickDeviceBackButton();
    EXPECT_EQ(open(), "-xxx");
    manager.SetTouchableEnable(true);
    // The two popups close from the top down, then the second page gives way to the first. The
    // last press changes nothing, since the only page left stays.
    for (const char* left : {"-xx-", "-x--", "x---", "x---"}) {
        manager.OnClickDeviceBackButton();
        EXPECT_EQ(open(), left);
    }
}

TEST_F(Windows, AWindowFadingInBehindAFullScreenWindowBlocksNoTouches) {
    manager.AddWindow<SlowWindow>({battle::UI_Campaign_Result::kUrl});
    // Stops at the first moment the window is visible, while it still fades in, and tells whether
    // touches are accepted then.
    const auto takesTouchesWhileItComes = [&] {
        manager.ShowWindow<SlowWindow>();
        EXPECT_TRUE(RunUntil([&] { return manager.GetWindow<SlowWindow>()->VisibleInHierarchy(); }));
        return manager.IsTouchable();
    };
    EXPECT_FALSE(takesTouchesWhileItComes());
    Step(1);
    // Removes the window, so that the second run has to load it and fade it in again, this time
    // behind the help window.
    manager.UnloadAllWindows();
    Show<UIHelpForgeWindow>();
    EXPECT_TRUE(takesTouchesWhileItComes());
}

TEST_F(Windows, ASceneChangeWhileAWindowOpensLeavesNoLock) {
    manager.ShowWindow<UIHelpForgeWindow>();
    manager.AddWindow<SlowPage>({kPanelUrl, false, true, UILayerOrder::DEFAULT});
    manager.AddWindow<FirstPage>({std::string(common::UI_Button_Brass::kUrl)});
    manager.NavToShowWindow<FirstPage>();
    Step(0.1);
    manager.NavToShowWindow<SlowPage>();  // waits for data that never arrives
    Step(0.1);
    // The waiting page holds both the touch lock and the loading sign. As its data never comes,
    // only the scene change can release them.
    EXPECT_FALSE(manager.IsTouchable());
    EXPECT_TRUE(UILoading::IsShown());
    manager.OnStartLoadLevel("Port");
    EXPECT_TRUE(WasLogged("ui://Lobby/Help_Forge_Main closes for the scene Port"));
    // Each manager is told of the scene change separately, since the test loads no scene that
    // would do it.
    UIViewManager::Instance().OnStartLoadLevel("Port");
    UIABPackage::Instance().OnStartLevelLoad("Port");
    Step(1);
    EXPECT_TRUE(manager.IsTouchable());
    EXPECT_FALSE(UILoading::IsShown());
    EXPECT_FALSE(manager.GetWindow<UIHelpForgeWindow>());
    EXPECT_TRUE(Show<UIHelpForgeWindow>());
}

TEST_F(Windows, AWindowCanBeOpenedAgainAfterItsPackageFailed) {
    ExpectError("nowhere.xml");
    auto* infos = ResourcesManager::Instance().GlobalLoadKit.Load<ABPackageInfoList>(
        "Assets/InnerResources/UI/PackageInfos.asset");
    ABPackageInfo& lobby = *std::ranges::find(infos->PackageInfos, "Lobby", &ABPackageInfo::PackageName);
    // Puts the wrong name into the loaded list and keeps the right one, which is restored below
    // for the second attempt.
    const std::string file = std::exchange(lobby.DescName, "nowhere.xml");
    EXPECT_FALSE(Show<UIHelpForgeWindow>());
    ExpectError("The UI package Lobby cannot be loaded");
    ExpectError("The window UIHelpForgeWindow cannot be made");
    // A failed load must give back the touch lock, or the player could tap nothing any more.
    EXPECT_TRUE(manager.IsTouchable());
    lobby.DescName = file;
    EXPECT_TRUE(Show<UIHelpForgeWindow>());
}

TEST_F(Windows, UnknownWindowsOnlyLogAnError) {
    // Three different failures follow: a type that was never added, a URL that was never
    // registered, and a registered window whose URL leads to no component.
    manager.ShowWindow<PanelWindow>();
    manager.ShowWindow("ui://jdqkc2r1nowhere");
    manager.AddWindow<PanelWindow>({"ui://jdqkc2r1missing", UILayerOrder::POP});
    manager.ShowWindow<PanelWindow>();
    Step();
    EXPECT_FALSE(manager.GetWindow<PanelWindow>());
    ExpectError("Cannot found type(");
    ExpectError("Unregistered window, unable to load: ui://jdqkc2r1nowhere");
    ExpectError("Window not exist: ui://jdqkc2r1nowhere");
    ExpectError("ui://jdqkc2r1missing");
    manager.SetTouchableEnable(true);  // one call too many
    // The surplus call above must not be saved up. If it were, this one would merely cancel it and
    // touches would stay on.
    manager.SetTouchableEnable(false);
    EXPECT_FALSE(manager.IsTouchable());
}

}  // namespace
