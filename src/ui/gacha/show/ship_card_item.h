// One card of a ten summon: face down at first, then turned, perhaps after its ship has shown herself in the scene.
#pragma once

#include <memory>

#include "base/tracked.h"

class SceneObject;
class ShipItemData;

namespace lobby {
class UI_NewShipCard;
}

// Shows a ship in the scene. It tells when that is over, and before that when her model is there.
using ShipRevealAction = Callback<void(Callback<void()> onEnd, Callback<void()> onLoaded)>;

struct ShipCardModel {
    int ShipIndex = 0;
    lobby::UI_NewShipCard* ShipButton = nullptr;
    std::shared_ptr<::ShipItemData> ShipItemData;
    ShipRevealAction ShowShipAnimEvent;  // may be empty
    bool IsHidingColor = false;          // its back has the colour of the rarity below hers
    bool IsNew = false;
};

class UIShipCardItem : public Tracked {
public:
    Callback<void()> OnError, OnShowAnimationStart, OnShowAnimationLoaded, OnShowWithoutAnimationEnd;
    Callback<void(int shipIndex)> OnShowAnimationEnd;

    bool TryInitShipCard(ShipCardModel shipCardModel);  // false after OnError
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
