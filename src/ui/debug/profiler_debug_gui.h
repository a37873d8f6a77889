// Buttons that switch parts of a scene off and on, to see what each of them costs. Hidden until the component is
// switched on.
#pragma once

#include <vector>

#include "base/event.h"
#include "engine/scene/scene_object.h"

namespace ui {
class Component;
}

struct ProfilerDebugDisplayItem {
    std::string Name;  // on the button
    std::vector<Ref<SceneObject>> GameObjectArray;
    FIELDS(Name, GameObjectArray)

    void Click() const;
};

class ProfilerDebugGUI : public Component {
public:
    std::vector<ProfilerDebugDisplayItem> DisplayItems;
    FIELDS(DisplayItems)

    Event<const std::string&> OnClick;  // the name on the button

    void Awake() override { SetEnabled(false); }
    void OnEnable() override;
    void OnDisable() override;

private:
    void AddButton(int index);

    Ref<ui::Component> mButtons;
};
