// Buttons that toggle parts of a scene, to measure their cost. Hidden until the component is enabled.
#pragma once

#include <vector>

#include "base/event.h"
#include "engine/scene/scene_object.h"

namespace ui {
class Component;
}

struct ProfilerDebugDisplayItem {
    std::string Name;
    std::vector<Ref<SceneObject>> GameObjectArray;
    FIELDS(Name, GameObjectArray)

    void Click() const;
};

class ProfilerDebugGUI : public Component {
public:
    std::vector<ProfilerDebugDisplayItem> DisplayItems;
    FIELDS(DisplayItems)

    Event<const std::string&> OnClick;  // passes the button's text

    void Awake() override { SetEnabled(false); }
    void OnEnable() override;
    void OnDisable() override;

private:
    void AddButton(int index);

    Ref<ui::Component> mButtons;
};
