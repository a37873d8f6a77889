// A slot whose ship swims in a basin of its own, which a graph of the window shows through the basin's camera.
#pragma once

#include <optional>

#include "ui/hangar/ship_slot_base.h"

namespace ui {
class Graph;
}

class UIShipBasinSlot : public UIShipSlotBase {
public:
    UIShipBasinSlot(int slotIndex, ui::Graph& holder);
    void Hide();  // lets go of the model

protected:
    enum class Glow { AsItIs, Yellow, Blue };

    void ShowInBasin(const Ship& ship);  // as soon as the basin is there; null for none
    void ShowGlow(Glow glow);            // also makes her as long as all the others

private:
    void OnBasinLoaded(SceneObject& basin);

    Ref<SceneObject> mCamera;     // null until the basin is there
    std::optional<Ship> mWanted;  // none while it is hidden
};
