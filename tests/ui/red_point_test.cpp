/*
 * Tests badges that show a dot, a number or nothing. Controllers read their state from a shared
 * Mails object and refresh when its onChanged event is raised; a parent combines its children and
 * draws the result on the badge. The manager finds registered controllers by name and drops them
 * at logout. Change sets the state and raises the event, and Shown reads back what the badge
 * displays.
 */
#include <gtest/gtest.h>

#include "engine/ui/text.h"
#include "game_fixture.h"
#include "protocol/player/login.pb.h"
#include "ui/framework/ui_ab_package.h"
#include "ui/red_point/red_point.h"
#include "ui/red_point/red_point_manager.h"

namespace {

struct Mails : Tracked {
    int unread = 0;
    bool hasNews = false;
    Event<> onChanged;
};

struct MailRedPoint : RedPointBaseController {
    explicit MailRedPoint(Mails& mails, ui::Object* redPoint = nullptr)
        : RedPointBaseController(redPoint), mails(mails) {}
    std::string Name() const override { return "mail"; }
    int GetNum() override { return mails.unread; }
    void OnRegister() override { mails.onChanged.Add(this, &MailRedPoint::Refresh); }
    // Undoes OnRegister. Without it, a removed controller would still be called whenever the mails
    // change.
    void OnRemove() override {
        RedPointBaseController::OnRemove();
        mails.onChanged.Remove(this);
    }
    Mails& mails;
};

// Visible without a number: it asks for a dot through GetVisible and adds 0 to a parent's sum. It
// inherits the name "mail", which the logout test uses to register two controllers under one name.
struct NewsRedPoint : MailRedPoint {
    using MailRedPoint::MailRedPoint;
    int GetNum() override { return 0; }
    bool GetVisible() override { return mails.hasNews; }
};

struct RedPoints : GameTest {
    Mails mails;
    common::UI_Component_RedPoint* badge = nullptr;

    void SetUp() override {
        UIABPackage::Instance().AddPackage("Common", {});
        Step();
        badge = ui::CreateAs<common::UI_Component_RedPoint>(common::UI_Component_RedPoint::kUrl);
        badge->SetPosition(900, 500);
        badge->SetScale(2);
        Board().AddChild(badge);
    }
    std::string Shown() const {
        // Visibility comes first, because type and text may be left over from an earlier state.
        if (!badge->Visible()) return "nothing";
        return badge->Type() == RedPointType::Point ? "dot" : badge->m_Text_Mete->GetText();
    }
    void Change(int unread, bool hasNews) {
        // Both values are set before the single event, so no listener sees half a change.
        mails.unread = unread;
        mails.hasNews = hasNews;
        mails.onChanged.Raise();
    }
};

TEST_F(RedPoints, AParentCombinesTheStatesOfItsChildren) {
    auto& root = RedPointManager::Instance().Register<RedPointBaseController>(badge);
    EXPECT_EQ(Shown(), "nothing");
    root.AddChild(std::make_unique<MailRedPoint>(mails));
    Change(5, false);
    EXPECT_EQ(Shown(), "dot");  // a number needs several children

    root.AddChild(std::make_unique<NewsRedPoint>(mails));
    // Adding the child refreshes the parent without an event. With two children the sum 5 + 0 is
    // shown as a number.
    EXPECT_EQ(Shown(), "5");
    Shot("red_point");
    Change(0, true);
    EXPECT_EQ(Shown(), "dot");
    Change(0, false);
    EXPECT_EQ(Shown(), "nothing");

    // Null is returned for an index below 0, for one past the last child at 1, and for a child of
    // another class.
    EXPECT_FALSE(root.GetChildAt<MailRedPoint>(-1));
    EXPECT_FALSE(root.GetChildAt<MailRedPoint>(2));
    EXPECT_FALSE(root.GetChildAt<NewsRedPoint>(0));
    // One child is left afterwards, so 3 unread mails show as a dot again.
    root.RemoveChild(*root.GetChildAt<NewsRedPoint>(1));
    Change(3, true);
    EXPECT_EQ(Shown(), "dot");
}

TEST_F(RedPoints, AreRemovedAtLogout) {
    RedPointManager& manager = RedPointManager::Instance();
    auto& mail = manager.Register<MailRedPoint>(mails, badge);
    manager.Register<NewsRedPoint>(mails);
    EXPECT_EQ(manager.Get<MailRedPoint>("mail"), &mail);
    EXPECT_FALSE(manager.Get<NewsRedPoint>("mail"));  // the first one with a name is kept
    EXPECT_FALSE(manager.Get<MailRedPoint>("Mail"));
    Change(2, false);
    EXPECT_EQ(Shown(), "2");
    manager.ClearOnLogout();
    // The badge keeps its old text, which proves that the removed controller no longer listens.
    Change(9, false);
    EXPECT_EQ(Shown(), "2");
    EXPECT_FALSE(manager.Get<MailRedPoint>("mail"));
}

}  // namespace
