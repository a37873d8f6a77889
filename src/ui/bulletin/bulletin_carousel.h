// The lobby's button that shows the bulletins in turn.
#pragma once

#include "services/bulletin/bulletin_service.h"

namespace lobby {
class UI_Button_Bulletin;
}

class BulletinCarousel : public Tracked {
public:
    explicit BulletinCarousel(lobby::UI_Button_Bulletin& button);

    void SetBulletinButton();  // hides the button if there are no bulletins

private:
    static const BulletinService::Bulletins& List();
    size_t Index() const { return mCarouselBulletinIndex < List().size() ? mCarouselBulletinIndex : 0; }

    void InitAutoCarouselBulletin();
    void RefreshBulletinButton(const protocol::BulletinConfig& current, const protocol::BulletinConfig& next);
    void RefreshBulletinItem(size_t index);
    void StartAutoCarouselBulletin();
    std::pair<size_t, size_t> IncreaseCarouselBulletinInedex() const;  // indexes of the current and the next bulletin
    void Slide();
    void OnBullettinClick();

    Ref<lobby::UI_Button_Bulletin> mButton;
    size_t mCarouselBulletinIndex = 0;
    bool hasAddTimerTask = false;  // whether a timer for the next slide is running
};
