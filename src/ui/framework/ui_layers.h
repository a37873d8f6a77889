// The layers of the windows, in drawing order.
#pragma once

#include "base/names.h"
#include "base/singleton.h"

namespace ui {
class Component;
}

ENUM(UILayerOrder, BACKGROUND = 0, DEFAULT = 5, RECEIVED_SHIP_INFO = 7, POP = 10, TUTORIAL = 15, TUTORIAL_MASK = 16,
     LOADING = 20, MESSAGE_BOX = 40, TOP_FINGER_EFFECT = 50)

class UILayerManager : public Singleton<UILayerManager> {
public:
    void Init();
    ui::Component* GetLayer(UILayerOrder order) const;  // null if the layer does not exist
    void SetLayerVisible(UILayerOrder order, bool visible);
};
