// Shows the ship fragments that the player won on a special floor of the tower.
#pragma once

#include <vector>

#include "ui/framework/ui_window.h"

namespace protocol {
class Items;
}

namespace lobby {
class UI_Component_Receive_FragmentBox;
}

class UIDoomTowerReceiveFragmentBox : public WindowOf<lobby::UI_Component_Receive_FragmentBox> {
public:
    using Fragments = std::vector<protocol::Items>;

    static void Show(const Fragments& fragments);
    void SetData(std::any fragments) override;

private:
    void Init() override;
    void OnShow() override;
    void OnFadeInCompleted() override;
};
