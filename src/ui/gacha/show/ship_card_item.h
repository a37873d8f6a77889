// One card of a summon of ten, face down at first.
#pragma once

#include <memory>

#include "base/tracked.h"

class SceneObject;
class ShipItemData;

namespace lobby {
class UI_NewShipCard;
}

// Presents a ship. Must call onLoaded when the ship's model is loaded, and onEnd when the presentation is over.
using ShipRevealAction = Callback<void(Callback<void()> onEnd, Callback<void()> onLoaded)>;

struct ShipCardModel {
    int ShipIndex = 0;
    lobby::UI_NewShipCard* ShipButton = nullptr;
    std::shared_ptr<::ShipItemData> ShipItemData;
    ShipRevealAction ShowShipAnimEvent;
    bool IsHidingColor = false;  // the card's back suggests a lower rarity
    bool IsNew = false;
};

class UIShipCardItem : public Tracked {
public:
    Callback<void()> OnError, OnShowAnimationStart, OnShowAnimationLoaded, OnShowWithoutAnimationEnd;
    Callback<void(int shipIndex)> OnShowAnimationEnd;

    bool TryInitShipCard(ShipCardModel shipCardModel);  // calls OnError and returns false if the ship's aura is unknown
    void SetHideState() const;
    bool TryShowCard();
    void ShowCardsWhenBackToWindow(int currentShowIndex);
    void SkipWithoutShowingShip();
    void ClearEffect() const;

    void RefreshShipsEffects();
    void RefreshShipsCardState(int currentShowIndex);
    void PlayShowShipAnimation();
    bool TryShowCurrentShipWithAnimation();
    bool TryShowCurrentShipWithoutAnimation();

private:
    bool ShowAura() const;
    void ShowTrueColor() const;
    void ShowFace() const;
    void ShowGeneralCardEffect(const std::string& name, Callback<void()> extraCallback = {});
    int Rarity() const;

    ShipCardModel mShipCardModel;
    Ref<SceneObject> mEffect;
};
