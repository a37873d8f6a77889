/*
 * Checks when a UIView is shown, hidden and destroyed in relation to its component, its parent
 * view and a pool. Panel writes its name with + or - to the shared string calls, and Wrap empties
 * that string once the view exists. Setting visibility on a view notifies at once, while a change
 * made directly on a component is noticed during Step, which also lets packages load.
 */
#include <gtest/gtest.h>

#include "game_fixture.h"
#include "ui/common/UI_LoadingLogo.h"
#include "ui/framework/ui_view_component_pool.h"
#include "ui/framework/ui_view_manager.h"

namespace {

std::string calls;

struct Panel : UIView {
    using UIView::UIView;
    void OnShow() override { calls += name + "+ "; }
    void OnHide() override { calls += name + "- "; }
    std::string name = "panel";
};

// Counts living instances, so a test can tell whether a cancelled load left a component behind.
struct Logo : common::UI_LoadingLogo {
    Logo() { ++alive; }
    ~Logo() override { --alive; }
    static inline int alive = 0;
};

struct Views : GameTest {
    Views() { calls.clear(); }

    ui::Component* AddBox(ui::Component& parent) {
        auto* box = ui::Make<ui::Component>();
        parent.AddChild(box);
        return box;
    }
    Panel& Wrap(const char* name, ui::Component& component) {
        auto& view = UIViewManager::Instance().CreateView<Panel>(&component);
        view.name = name;
        // Drops what creation itself may have recorded under the default name.
        calls.clear();
        return view;
    }

    const std::string url{common::UI_LoadingLogo::kUrl};
};

TEST_F(Views, AreShownWithTheirParent) {
    Panel& outer = Wrap("outer", *AddBox(Board()));
    Panel& inner = Wrap("inner", *AddBox(Board()));
    outer.AddChild(inner, false);
    EXPECT_EQ(inner.GetComponent()->Parent(), outer.GetComponent());
    outer.SetVisible(false);
    // Hiding runs from the child to the parent, showing from the parent to the child.
    EXPECT_EQ(calls, "inner- outer- ");
    calls.clear();
    outer.SetVisible(true);
    EXPECT_EQ(calls, "outer+ inner+ ");

    Board().SetVisible(false);  // without notifying the view
    calls.clear();
    Step(0.02);
    EXPECT_EQ(calls, "inner- outer- ");
    outer.RemoveChild(inner, false);
    EXPECT_FALSE(inner.GetComponent()->Parent());
}

TEST_F(Views, AreShownWithTheirComponent) {
    ui::Component& hidden = *AddBox(Board());
    hidden.SetVisible(false);
    // The component is already hidden when it is wrapped, so the view must stay silent until the
    // component becomes visible.
    Wrap("panel", hidden);
    Step(0.02);
    EXPECT_EQ(calls, "");
    hidden.SetVisible(true);
    Step(0.02);
    EXPECT_EQ(calls, "panel+ ");
}

TEST_F(Views, AreDestroyedWithTheirComponent) {
    ui::Packages::Instance().Bind<Logo>(url);
    const Ref<Panel> late = &UIViewManager::Instance().CreateView<Panel>(url);
    Step(0.02);  // its package is loading now
    EXPECT_FALSE(late->IsLoaded());
    // Destroyed in the middle of loading: the load may still finish during the next Step, but no
    // Logo may remain.
    late->Destroy();
    Step(0.2);
    EXPECT_FALSE(late);
    EXPECT_EQ(Logo::alive, 0);

    ui::Component* component = AddBox(Board());
    const Ref<Panel> view = &Wrap("panel", *component);
    component->Dispose();  // not by the view
    Step(0.1);
    EXPECT_FALSE(view);
}

TEST_F(Views, AreReusedFromTheirPool) {
    ui::Component* row = AddBox(Board());
    UIViewComponentPool<Panel> pool(url, row);
    Panel* first = nullptr;
    pool.Get(Unguarded([&](Panel* view) { first = view; }));
    EXPECT_FALSE(first);
    Step(0.1);
    ASSERT_TRUE(first);
    // Without a callback the view is returned directly, which works here because the first Get has
    // loaded the package.
    Panel* second = pool.Get();
    EXPECT_EQ(row->ChildCount(), 2);
    pool.Return(first);
    // The second return must have no effect. If the view were stored twice, two later calls of Get
    // would hand out the same one.
    pool.Return(first);
    EXPECT_FALSE(first->Visible());
    // A returned view stays in the row, hidden and moved behind the one in use.
    EXPECT_EQ(row->GetChildAt(1), first->GetComponent());
    EXPECT_EQ(pool.Get(), first);
    EXPECT_TRUE(first->Visible());
    EXPECT_EQ(pool.AllocViews().size(), 2u);
    pool.ReturnAll();
    pool.Get(Unguarded([&](Panel* view) { EXPECT_EQ(view, second); }));
    pool.Clear();
    Step(0.1);
    EXPECT_EQ(row->ChildCount(), 0);
}

}  // namespace
