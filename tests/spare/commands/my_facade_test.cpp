#include "spare/commands/my_facade.h"

#include <fmt/core.h>
#include <gtest/gtest.h>

namespace {

std::string seen;

struct CountCommand : GameCommand {
    void Execute(const Notification& notification) override {
        seen += fmt::format("{}{} ", std::any_cast<int>(notification.body), notification.type);
    }
};

struct View : GameMediator {
    using GameMediator::GameMediator;
    std::vector<std::string> ListNotificationInterests() const override { return {"SHOWN"}; }
    void HandleNotification(const Notification& notification) override {
        seen += MediatorName + std::any_cast<std::string>(notification.body) + " ";
        Facade().RemoveMediator(MediatorName);
    }
};

struct MailWindowProxy : GameProxy {
    using GameProxy::GameProxy;
    void RegisterMessageOnShow() override { seen += "listens "; }
    void UnregisterMessageOnHide() override { seen += "stops "; }
};

}  // namespace

TEST(MyFacade, RunsRegisteredCommandsAndTellsMediators) {
    seen.clear();
    auto& facade = MyFacade::GetInstance();
    facade.SendCommand<CountCommand>(1);
    facade.RegisterCommand<CountCommand>();
    facade.RegisterCommand<CountCommand>();
    GameMediator::SendCommand<CountCommand>(2, "x");
    facade.RemoveCommand<CountCommand>();
    facade.SendCommand<CountCommand>(3);

    View one("one"), two("two");
    facade.RegisterMediator(one);
    facade.RegisterMediator(two);
    facade.SendNotification("HIDDEN", std::string("?"));
    facade.SendNotification("SHOWN", std::string("!"));
    facade.SendNotification("SHOWN", std::string("?"));
    EXPECT_EQ(seen, "2x one! two! ");
    DestroySingletons();
}

TEST(MyFacade, FindsProxiesByClassWhileTheyLive) {
    seen.clear();
    auto& facade = MyFacade::GetInstance();
    {
        MailWindowProxy proxy(ClassName<MailWindowProxy>());
        facade.RegisterProxy(proxy);
        EXPECT_EQ(facade.RetrieveProxy<MailWindowProxy>(), &proxy);
        proxy.OnViewShow();
        proxy.OnViewHide();
    }
    EXPECT_EQ(facade.RetrieveProxy<MailWindowProxy>(), nullptr);
    EXPECT_EQ(seen, "listens stops ");
    DestroySingletons();
}
