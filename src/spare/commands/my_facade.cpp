/*
 * Routes notifications by name: a registered command runs first, then the mediators that listed
 * the name when they were registered.
 */
#include "spare/commands/my_facade.h"

#include <algorithm>

MyFacade& GameCommand::Facade() { return MyFacade::GetInstance(); }
MyFacade& GameMediator::Facade() { return MyFacade::GetInstance(); }

void MyFacade::SendNotification(const std::string& name, std::any body, std::string type) {
    const Notification notification{name, std::move(body), std::move(type)};
    // A name without a command is no error; the mediators are still told. The command object lasts
    // just for this statement.
    if (const auto command = mCommands.find(name); command != mCommands.end()) command->second()->Execute(notification);

    std::vector<Ref<GameMediator>> interested;  // Ref, because a mediator may remove others
    // Collects the receivers before calling them, since a handler that registers or removes a
    // mediator changes mInterests.
    for (const Interest& interest : mInterests)
        if (std::ranges::find(interest.names, name) != interest.names.end()) interested.push_back(interest.mediator);
    for (GameMediator* mediator : interested)
        if (mediator) mediator->HandleNotification(notification);
}

void MyFacade::RegisterMediator(GameMediator& mediator) {
    // Registering a name again replaces its mediator and moves it to the end of the order.
    RemoveMediator(mediator.MediatorName);
    mInterests.push_back({mediator.MediatorName, mediator.ListNotificationInterests(), &mediator});
}

void MyFacade::RemoveMediator(const std::string& name) {
    std::erase_if(mInterests, [&](const Interest& interest) { return interest.mediatorName == name; });
}

void MyFacade::RegisterProxy(GameProxy& proxy) { mProxies[proxy.ProxyName] = &proxy; }

void MyFacade::RemoveProxy(const std::string& name) { mProxies.erase(name); }

GameProxy* MyFacade::RetrieveProxy(const std::string& name) const {
    const auto found = mProxies.find(name);
    return found == mProxies.end() ? nullptr : static_cast<GameProxy*>(found->second);
}
