/*
 * Checks that a manager makes objects by tag from a table of registered classes, each stored with
 * its attribute, and how it answers an unknown tag.
 */
#include "framework/manager_base.h"

#include <gtest/gtest.h>

#include "base/log_watch.h"

namespace {

struct Page {
    virtual ~Page() = default;
    virtual std::string Title() const = 0;
};
struct MailPage : Page {
    explicit MailPage(int count) : count(count) {}
    std::string Title() const override { return fmt::format("mail {}", count); }
    int count;
};
struct ShopPage : Page {
    // Ignores the number but has to accept it, since the manager passes the same arguments to
    // whichever class it makes.
    explicit ShopPage(int) {}
    std::string Title() const override { return "shop"; }
};

struct PageAttribute {
    std::string Tag;
    bool IsDefault = false;
};
struct PageManager : ManagerBaseWithAttr<PageManager, Page, PageAttribute, int> {};

}  // namespace

TEST(ManagerBase, MakesObjectsOfTheClassesInItsTable) {
    auto& pages = PageManager::Instance();
    pages.AddClass<ShopPage>({.Tag = "Mail"});
    // Both classes share the tag; the one marked as default is made.
    pages.AddClass<MailPage>({.Tag = "Mail", .IsDefault = true});
    EXPECT_EQ(pages.CreateInstance("Mail", 3)->Title(), "mail 3");
    EXPECT_TRUE(pages.GetCalssData("Mail")->attribute.IsDefault);

    ExpectError("没有找到:Shop");
    // An unknown tag logs an error and gives null, so callers have to check the result.
    EXPECT_EQ(pages.CreateInstance("Shop", 0), nullptr);
    DestroySingletons();
}
