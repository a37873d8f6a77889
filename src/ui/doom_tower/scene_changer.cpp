/*
 * Activates the objects listed for one difficulty and deactivates the rest, skipping empty
 * references; if two nodes share an object, the later node decides.
 */
#include "ui/doom_tower/scene_changer.h"

#include "base/gathered.h"
#include "engine/scene/prefab.h"

void UIDoomTowerSceneChanger::ChangeActiveNode(EDoomTowerDifficulty difficulty) {
    for (const Node& node : Nodes)
        for (const auto& object : node.Objects)
            if (object) object->SetActive(node.Difficulty == difficulty);
}

GATHERED(TextTypes& types) { types.AddComponent<UIDoomTowerSceneChanger>("UIDoomTowerSceneChanger"); }
