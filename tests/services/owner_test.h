// For tests of the player's possessions. The test decides what the player has, and what the server answers.
#pragma once

#include "client/script/waiting.h"
#include "game_fixture.h"
#include "protocol/ship/ship_bag_data.pb.h"
#include "sandbox/handlers.h"
#include "sandbox/sandbox.h"
#include "services/hangar/ship_bag_service.h"

struct OwnerTest : GameTest {
    using GameTest::GameTest;

    static constexpr char kPlayer[] = "fresh";
    static ShipBagService& Ships() { return Service<ShipBagService>(); }

    static protocol::ShipInfo Ship(uint32_t id, uint32_t kind, uint32_t rank = 1, uint32_t level = 1) {
        protocol::ShipInfo ship;
        ship.set_id(id);
        ship.set_cfg_id(kind);
        ship.set_rank(rank);
        ship.set_lv(level);
        return ship;
    }

    static protocol::CrewInfo Crew(uint32_t id, uint32_t kind) {
        protocol::CrewInfo crew;
        crew.set_id(id);
        crew.set_cfg_id(kind);
        return crew;
    }

    void Enter(const std::string& name = kPlayer) {
        EnterGame(name);
        Settle();
    }

    void EnterWith(const std::function<void(protocol::PlayerAssets&)>& give) {
        Server([&](sandbox::Player& player) { give(player.Assets()); });
        Enter();
    }

    void EnterWithShips(const std::vector<protocol::ShipInfo>& ships) {
        EnterWith([&](protocol::PlayerAssets& assets) {
            assets.mutable_ships()->mutable_ships()->Assign(ships.begin(), ships.end());
        });
    }

    void Server(const std::function<void(sandbox::Player&)>& act) {
        sandbox.Do([&] { act(*sandbox.FindPlayer(kPlayer)); });
        Settle();
    }

    template <class Notice>
    void Tell(const Notice& notice) {
        Server([&](sandbox::Player& player) { player.Send(notice); });
    }

    // Replaces the sandbox's handler for this request, if there is one.
    template <class Request, class... Answer>
    void Handle(void (*handler)(sandbox::Player&, const Request&, Answer&...)) {
        auto& handlers = const_cast<sandbox::Handlers&>(sandbox.world.handlers);
        const auto* usual = handlers.Find(kMessageId<Request>);
        if (!usual) return handlers.Add(handler);
        sandbox::Handlers own;
        own.Add(handler);
        *const_cast<sandbox::Handlers::Handler*>(usual) = *own.Find(kMessageId<Request>);
    }

    static auto Finish(auto task) {
        RunUntil([&] { return task.IsDone(); });
        return task.await_resume();
    }
};
