// Connects parts of the game by name: commands, the windows' proxies, and notifications to mediators.
#pragma once

#include <any>
#include <functional>
#include <memory>
#include <string>
#include <unordered_map>
#include <utility>
#include <vector>

#include "base/class_name.h"
#include "base/singleton.h"
#include "base/tracked.h"
#include "ui/framework/game_proxy.h"

class MyFacade;

// The sender and the receivers must agree on the body's exact type, as std::any_cast throws on
// another one. The type selects a variant, such as HIDE for LoadingCommand.
struct Notification {
    std::string name;
    std::any body;
    std::string type;
};

// Created anew for every notification that runs it.
class GameCommand : public Tracked {
public:
    virtual ~GameCommand() = default;
    virtual void Execute(const Notification& notification) = 0;

protected:
    static MyFacade& Facade();
};

class GameMediator : public Tracked {
public:
    explicit GameMediator(std::string name) : MediatorName(std::move(name)) {}
    virtual ~GameMediator() = default;
    // Read once, by RegisterMediator, so a later change has no effect until the mediator is
    // registered again. With the default, no notification arrives.
    virtual std::vector<std::string> ListNotificationInterests() const { return {}; }
    virtual void HandleNotification(const Notification&) {}

    static MyFacade& Facade();
    // Defined below, because it needs the complete MyFacade.
    template <class Command>
    static void SendCommand(std::any body = {}, std::string type = "");

    // The key for removal; if it changes while registered, RemoveMediator no longer finds the
    // entry by the new name.
    std::string MediatorName;
};

class MyFacade : public Singleton<MyFacade> {
public:
    static MyFacade& GetInstance() { return Instance(); }

    template <class FirstCommand>
    void Launch() {
        // Must come first, or SendCommand would find no command of that name.
        RegisterCommand<FirstCommand>();
        SendCommand<FirstCommand>();
    }

    template <class Command>
    void RegisterCommand() {
        // Stores how to create the command, not an instance. A lambda without captures converts to
        // the plain function pointer that mCommands holds.
        mCommands[ClassName<Command>()] = [] { return std::unique_ptr<GameCommand>(std::make_unique<Command>()); };
    }
    template <class Command>
    void RemoveCommand() {
        mCommands.erase(ClassName<Command>());
    }
    template <class Command>
    void SendCommand(std::any body = {}, std::string type = "") {
        // Goes through SendNotification, so mediators interested in the class name are notified
        // too, even if no such command is registered.
        SendNotification(ClassName<Command>(), std::move(body), std::move(type));
    }

    // Runs the command of that name, then notifies the interested mediators, oldest first.
    void SendNotification(const std::string& name, std::any body = {}, std::string type = "");

    // Mediators and proxies must be removed before they are destroyed.
    void RegisterMediator(GameMediator& mediator);
    void RemoveMediator(const std::string& name);
    void RegisterProxy(GameProxy& proxy);
    void RemoveProxy(const std::string& name);
    GameProxy* RetrieveProxy(const std::string& name) const;  // null if there is no such proxy

    template <class Proxy>
    void RemoveProxy() {
        RemoveProxy(ClassName<Proxy>());
    }
    template <class Proxy>
    Proxy* RetrieveProxy() const {
        GameProxy* proxy = RetrieveProxy(ClassName<Proxy>());
        // A reference cast throws std::bad_cast if the proxy registered under this name has
        // another class, so null is left to mean that none is found.
        return proxy ? &dynamic_cast<Proxy&>(*proxy) : nullptr;
    }

private:
    struct Interest {
        std::string mediatorName;
        std::vector<std::string> names;
        Ref<GameMediator> mediator;
    };

    std::unordered_map<std::string, std::unique_ptr<GameCommand> (*)()> mCommands;
    std::unordered_map<std::string, Ref<GameProxy>> mProxies;
    std::vector<Interest> mInterests;
};

template <class Command>
void GameMediator::SendCommand(std::any body, std::string type) {
    Facade().SendCommand<Command>(std::move(body), std::move(type));
}
