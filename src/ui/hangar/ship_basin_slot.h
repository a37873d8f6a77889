// A slot with a 3D ship in its own water basin. The window shows the picture of the basin's camera.
#pragma once

#include <optional>

#include "ui/hangar/ship_slot_base.h"

namespace ui {
class Graph;
}

class UIShipBasinSlot : public UIShipSlotBase {
public:
    UIShipBasinSlot(int slotIndex, ui::Graph& holder);
    void Hide();  // releases the model

protected:
    enum class Glow { AsItIs, Yellow, Blue };

    void ShowInBasin(const Ship& ship);  // pass nullptr for an empty slot
    void ShowGlow(Glow glow);            // also scales the ship's model to the length that all slots use

private:
    void OnBasinLoaded(SceneObject& basin);

    Ref<SceneObject> mCamera;     // null until the basin is loaded
    std::optional<Ship> mWanted;  // null for an empty slot; std::nullopt while hidden
};
