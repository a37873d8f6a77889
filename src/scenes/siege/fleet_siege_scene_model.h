// Data of the siege's map, filled by its controller and displayed by its view.
#pragma once

#include <algorithm>
#include <compare>
#include <map>
#include <stdexcept>
#include <string>

struct FleetSiegeSceneModel {
    enum class TowerState {
        None = 0,
        Attackable = 1,
        Fall = 2,
        Dissable = 3  // another tower must fall first
    };
    enum class RouteState { None = 0, TakeOver = 1 };

    struct Tower {
        int id = 0;
        std::string name;
        TowerState state = TowerState::None;
        int deployedSlotNum = 0, totalSlotNum = 0;
        bool takeOverByMe = false;  // the player has a team there
    };

    struct Route {
        int fromTower = 0, toTower = 0;
        RouteState state = RouteState::None;
    };

    // The same key identifies both directions of a route.
    struct RouteKey {
        RouteKey(int one, int other) : fromTower(std::min(one, other)), toTower(std::max(one, other)) {
            if (one == other) throw std::invalid_argument("Route key error.");
        }
        auto operator<=>(const RouteKey&) const = default;

        int fromTower, toTower;  // ids of the towers, the smaller id first
    };

    using Towers = std::map<int, Tower>;
    using Routes = std::map<RouteKey, Route>;

    explicit FleetSiegeSceneModel(bool isOpponent) : isOpponent(isOpponent) {}

    bool isOpponent;  // if true, shows the opponent's towers
    int mapId = 0;
    Towers towerDictionary;
    Routes routeDictionary;
};
