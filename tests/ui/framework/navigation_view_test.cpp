/*
 * Drives a NavigationView through forward steps, backward steps, page removal and failing input,
 * then a SceneViewManager through scene changes. Page appends its calls to the shared string
 * steps, so a test compares their order with one literal. The fixture registers three pages, and
 * Go builds up a back stack and then clears steps, which leaves just the calls under test. Pages
 * that finish late queue their callback on the Clock, so navigation stays unfinished until the
 * test calls StepFrame.
 */
#include "ui/framework/navigation_view.h"

#include <gtest/gtest.h>

#include "base/clock.h"
#include "ui/framework/scene_view.h"

namespace {

std::string steps;

// Records its calls. A slow page takes a frame to leave.
struct Page : INavigationView, Tracked {
    explicit Page(std::string name, bool isSlow = false) : name(std::move(name)), isSlow(isSlow) {}

    std::string Name() const override { return name; }
    const std::shared_ptr<bool>& PageLife() const override { return Life(); }
    void NavBeginInit(std::any data, Callback<void()> callback) override {
        // The cast throws std::bad_any_cast for data that is not a std::string. That happens
        // before the append, so a failed entry leaves nothing in steps.
        steps += "+" + name + (data.has_value() ? std::any_cast<std::string>(data) : "") + " ";
        callback();
    }
    void NavBeginExit(Callback<void()> callback) override {
        steps += "-" + name + " ";
        if (isSlow) Clock::Instance().frames.After(1, std::move(callback));
        else callback();
    }
    void PreloadBeforeLastViewExit(std::any, Callback<void()> callback) override {
        steps += "preload" + name + " ";
        callback();
    }
    void PreloadBeforeViewInit(std::any, Callback<void()> callback) override { callback(); }

    const std::string name;
    const bool isSlow;
};

struct Navigation : testing::Test {
    Navigation() {
        for (Page* page : {&a, &b, &c}) stack.RegView(*page);
        steps.clear();
    }
    ~Navigation() override { DestroySingletons(); }

    // Does not step the Clock, so a page that is slow to leave, such as C, can only be the last
    // name.
    void Go(std::initializer_list<const char*> names) {
        for (const char* name : names) stack.BeginNavTo(name, {}, {});
        steps.clear();
    }

    Page a{"A"}, b{"B"}, c{"C", true};
    // Declared after the pages and therefore destroyed before them, as it keeps pointers to them.
    NavigationView stack{0};
};

TEST_F(Navigation, LeavesOnePageForTheNext) {
    int entered = 0;
    stack.BeginNavTo("A", {}, Unguarded([&] { ++entered; }));
    stack.BeginNavTo("C", std::string("1"), Unguarded([&] { ++entered; }));
    stack.BeginNavTo("C", {}, Unguarded([&] { ++entered; }));  // already there
    stack.BeginNavTo("nowhere", {}, Unguarded([&] { ++entered; }));
    // C preloads after A has left and enters with its data "1". The repeated and the unknown
    // target add no step and do not call back, hence two entries from four calls.
    EXPECT_EQ(steps, "+A -A preloadC +C1 ");
    EXPECT_EQ(entered, 2);
    EXPECT_EQ(stack.CurrentView(), &c);
    EXPECT_EQ(stack.GetLastView(), &a);
}

TEST_F(Navigation, CanEnterAPageAgainAfterAnError) {
    // The int makes the cast in NavBeginInit throw. The half-entered page must not stay current,
    // or the next call would count as already there.
    EXPECT_THROW(stack.BeginNavTo("A", 7, {}), std::bad_any_cast);
    EXPECT_EQ(stack.CurrentView(), nullptr);
    stack.BeginNavTo("A", {}, {});
    EXPECT_EQ(steps, "+A ");
}

TEST_F(Navigation, GoesBackOnePageOrToANamedPage) {
    Go({"A", "B", "C"});
    INavigationView* shown = nullptr;
    stack.BeginNavBack({}, Unguarded([&](INavigationView* page) { shown = page; }));
    EXPECT_EQ(steps, "-C ");  // the page below appears after this one has left
    Clock::Instance().StepFrame(0.02);
    EXPECT_EQ(steps, "-C +B ");
    EXPECT_EQ(shown, &b);

    // The stack is A, B after the step back, so this makes it A, B, C again. Going back to A then
    // passes B without entering it.
    Go({"C"});
    EXPECT_FALSE(stack.BeginNavBackTo("nowhere", {}, {}));
    EXPECT_TRUE(stack.BeginNavBackTo("A", std::string("2"), {}));
    Clock::Instance().StepFrame(0.02);
    EXPECT_EQ(steps, "-C +A2 ");
    stack.BeginNavBack({}, Unguarded([](INavigationView*) { FAIL() << "there is no page below"; }));
    EXPECT_EQ(stack.CurrentView(), &a);
    EXPECT_FALSE(stack.GetLastView());
}

TEST_F(Navigation, SkipsAPageThatWasLeftBeforeItLoaded) {
    struct LatePage : Page {
        using Page::Page;
        void PreloadBeforeLastViewExit(std::any, Callback<void()> callback) override {
            Clock::Instance().frames.After(1, std::move(callback));
        }
    } late{"Late"};
    stack.RegView(late);
    Go({"A", "Late"});
    // Late is left while its preload still waits for a frame. The callback that arrives afterwards
    // must not enter it, so no "+Late" may appear.
    stack.BeginNavBack({}, {});
    Clock::Instance().StepFrame(0.02);
    EXPECT_EQ(steps, "-Late +A ");
}

TEST_F(Navigation, RemovedPagesLeaveTheBackStack) {
    Go({"A", "B", "C"});
    stack.UnregView("B");
    EXPECT_EQ(stack.GetLastView(), &a);
    EXPECT_FALSE(stack.GetView("B"));
    stack.UnregView("C");
    EXPECT_EQ(stack.CurrentView(), &a);

    stack.RegView(b);
    Go({"B"});
    // This takes A out of the stack as well: removing B afterwards leaves no current page, whereas
    // removing C above uncovered A.
    stack.RemoveCurrentToView("A");
    EXPECT_EQ(stack.CurrentView(), &b);  // until the next step
    stack.UnregView("B");
    EXPECT_FALSE(stack.CurrentView());
    EXPECT_EQ(steps, "");
}

struct HarbourView : SceneView {
    void BeginInit() override {
        OnUpdate.Add(this, [this] { ++updates; });
    }
    int updates = 0;
};
struct BattleView : SceneView {};

TEST(SceneViews, AreUpdatedWhileTheirSceneIsThere) {
    SceneViewManager& manager = SceneViewManager::Instance();
    manager.AddClass<HarbourView>({"Harbour", true});
    manager.AddClass<BattleView>({"Battle"});
    manager.Init();
    // Runs before Start and must not reach the view: after the second Update the count is 1, not
    // 2.
    manager.Update();
    manager.Start();
    manager.Update();
    auto* harbour = manager.GetCurrentSceneView<HarbourView>();
    ASSERT_TRUE(harbour);
    EXPECT_EQ(harbour->updates, 1);
    manager.NavToSceneView("Battle");
    manager.Update();
    EXPECT_FALSE(manager.GetCurrentSceneView<HarbourView>());
    // The view of a scene that was left is kept but not updated. Returning reuses it, and a count
    // of 2 shows that its listener runs once per update again.
    EXPECT_EQ(manager.GetSceneView<HarbourView>(), harbour);
    EXPECT_EQ(harbour->updates, 1);
    manager.NavToSceneView("Harbour");
    manager.Update();
    EXPECT_EQ(harbour->updates, 2);
    DestroySingletons();
}

}  // namespace
