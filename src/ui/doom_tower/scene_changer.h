// Shows only the selected difficulty's objects on the tower's map.
#pragma once

#include "engine/scene/component.h"
#include "services/doom_tower/doom_tower_data.h"

struct UIDoomTowerSceneChanger : Component {
    struct Node {
        EDoomTowerDifficulty Difficulty = EDoomTowerDifficulty::Normal;
        std::vector<Ref<SceneObject>> Objects;
        FIELDS(Difficulty, Objects)
    };
    std::vector<Node> Nodes;
    FIELDS(Nodes)

    void ChangeActiveNode(EDoomTowerDifficulty difficulty);
};
