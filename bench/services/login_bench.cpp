// Measures the client's work for the login of the sandbox's collector, who has 300 ships and 2,000 crews: parsing the
// answer, filling all services, and calculating every ship's power, as on a new device.
#include <benchmark/benchmark.h>

#include "config/force_init_tables.h"
#include "config/system_config.h"
#include "config/test_database.h"
#include "engine/test_folder.h"
#include "sandbox/player.h"
#include "sandbox/sandbox.h"
#include "services/crews/crew_service.h"
#include "services/hangar/ship_bag_service.h"
#include "services/profile/user_service.h"
#include "services/service_manager.h"

namespace {

std::string CollectorsLogin() {
    sandbox::Sandbox servers;
    std::string bytes;
    servers.Do([&] { bytes = servers.FindPlayer("collector")->data.SerializeAsString(); });
    return bytes;
}

void LoginWithAllPowers(benchmark::State& state) {
    logSink = [](LogLevel, const std::string&) {};
    const TestFolder folder;
    OpenGameDatabase();
    SystemConfig::Initialize();
    ForceInitTables(true);
    const std::string bytes = CollectorsLogin();
    auto& services = ServiceManager::Instance();
    services.Init();
    auto& ships = *services.GetService<ShipBagService>();
    const auto card = std::make_shared<PlayerCardInfoData>();
    card->SetCupNum(300, 300);

    uint64_t playerId = 0;
    for (auto _ : state) {
        protocol::PlayerLoginAckMsg answer;
        answer.ParseFromString(bytes);
        answer.mutable_base_info()->set_player_id(++playerId);  // prevents the use of caches
        services.InitOnLogin(answer);
        services.GetService<UserService>()->UpdatePlayerCardInfo(card);
        while (ships.PlayerPowerLocalCache().player_total_power() == 0) Clock::Instance().StepFrame(1 / 60.0);
        services.ClearOnLogout();  // saves the powers
    }

    const auto& crews = *services.GetService<CrewService>();
    size_t crewCount = crews.GetBagCrews().size();
    for (const auto& [ship, aboard] : crews.GetShipCrews()) crewCount += aboard.size();
    state.counters["ships"] = ships.GetShipNum();
    state.counters["crews"] = static_cast<double>(crewCount);
}
BENCHMARK(LoginWithAllPowers)->Unit(benchmark::kMillisecond)->Iterations(10);

}  // namespace
