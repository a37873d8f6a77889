// The players that the servers know from the start, as players.json describes them.
#include <fstream>
#include <nlohmann/json.hpp>

#include "sandbox/sandbox.h"

namespace sandbox {

namespace {

void AddShips(protocol::PlayerAssets& assets, const nlohmann::json& ships) {
    for (const auto& entry : ships) {
        auto& ship = *assets.mutable_ships()->add_ships();
        ship.set_id(static_cast<uint32_t>(assets.ships().ships_size()));
        ship.set_cfg_id(entry.at("cfg_id"));
        ship.set_rank(entry.value("rank", 1));
        ship.set_lv(entry.value("lv", 1));
    }
}

void AddCrews(protocol::PlayerAssets& assets, const nlohmann::json& crews) {
    for (const auto& entry : crews) {
        auto& crew = *assets.mutable_crews()->add_crews();
        crew.set_id(static_cast<uint32_t>(assets.crews().crews_size()));
        crew.set_cfg_id(entry.at("cfg_id"));
        crew.set_lv(entry.value("lv", 1));
    }
}

void AddItems(protocol::PlayerAssets& assets, const nlohmann::json& items) {
    for (const auto& [id, count] : items.items()) {
        auto& item = *assets.mutable_item_bag()->add_info();
        item.set_cfg_id(static_cast<uint32_t>(std::stoul(id)));
        item.set_count(count);
    }
}

void Fill(protocol::PlayerLoginAckMsg& data, const nlohmann::json& player) {
    auto& info = *data.mutable_base_info();
    info.set_player_id(player.at("id"));
    info.set_key(std::to_string(info.player_id()));
    info.mutable_role()->set_name(player.at("name"));
    info.mutable_role()->set_lv(player.value("level", 1));
    info.mutable_icon()->set_icon(player.value("icon", 1));
    auto& assets = *data.mutable_player_assets();
    AddShips(assets, player.value("ships", nlohmann::json::array()));
    AddCrews(assets, player.value("crews", nlohmann::json::array()));
    AddItems(assets, player.value("items", nlohmann::json::object()));
}

}  // namespace

void Sandbox::AddStoredPlayers() {
    std::ifstream file("sandbox/players.json");
    const auto stored = nlohmann::json::parse(file);
    for (const auto& [account, player] : stored.items()) Fill(AddPlayer(account).data, player);
}

}  // namespace sandbox
