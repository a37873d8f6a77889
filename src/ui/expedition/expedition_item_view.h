// A level's card on the expedition's map.
#pragma once

#include "ui/expedition/expedition_window_proxy.h"
#include "ui/framework/ui_view.h"

namespace lobby {
class UI_NewerExpedition_Item;
}

class UIExpeditionItemView : public ViewOf<lobby::UI_NewerExpedition_Item> {
public:
    Callback<void(const ExpeditionItemModel&)> OnClick;

    void SetData(const ExpeditionItemModel& model);
    bool IsEqual(const ExpeditionItemModel& model) const;
    bool IsOnScreen() const { return mModel && mModel->IsVisible(); }
    void Update();    // moves and scales the card
    void SetIndex();  // draws the card behind the others

private:
    void Init() override;
    void ShowBoss();
    void ShowRewards();

    std::optional<ExpeditionItemModel> mModel;
};
