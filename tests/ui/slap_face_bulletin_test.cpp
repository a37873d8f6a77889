#include <gtest/gtest.h>

#include "engine/ui/outside_pictures.h"
#include "game_fixture.h"
#include "protocol/operator_data/event_config.pb.h"
#include "ui/bulletin/slap_face_bulletin_window.h"
#include "ui/common/UI_Button_Close.h"
#include "ui/lobby/UI_Component_Slapface_Bulletin_Transition.h"
#include "ui/lobby/UI_Slapface_Picture.h"
#include "ui/pop_window/notification_pop_window_manager.h"

namespace {

struct SlapFaceBulletin : GameTest {
    SlapFaceBulletin() {
        ui::OutsidePictures::Instance().load =
            Unguarded([this](const std::string& url, Callback<void(std::shared_ptr<Image>)> onLoaded) {
                EXPECT_EQ(url, "https://pictures/regatta.webp");
                arrive = std::move(onLoaded);
            });
    }

    lobby::UI_Slapface_Picture& Open(const std::string& jumpUrl) {
        protocol::BulletinConfig bulletin;
        bulletin.set_picture_url("https://pictures/regatta.webp");
        bulletin.set_jump_url(jumpUrl);
        return *Show<UISlapFaceBulletinWindow>(bulletin)
                    ->GetComponent<lobby::UI_Component_Slapface_Bulletin_Transition>()
                    ->m_imageArea;
    }
    static bool IsOpen() { return UIWindowManager::Instance().GetWindow<UISlapFaceBulletinWindow>(); }

    Callback<void(std::shared_ptr<Image>)> arrive;
};

TEST_F(SlapFaceBulletin, StaysOpenUntilItsPictureHasLoaded) {
    auto& picture = Open("");
    Shot("slap_face_bulletin");
    Tap(*picture.m_exitArea);
    Tap(*picture.m_clickArea);
    Step();
    EXPECT_TRUE(IsOpen());
    arrive(std::make_shared<Image>(800, 400));
    EXPECT_EQ(picture.Size(), Vector2(800, 400));
    Tap(*picture.m_clickArea);  // it has no link
    Step();
    EXPECT_FALSE(IsOpen());

    auto& second = Open("");
    arrive(nullptr);  // the download has failed
    Tap(*second.m_exitArea);
    Step();
    EXPECT_FALSE(IsOpen());
}

TEST_F(SlapFaceBulletin, StaysWhenItsLinkLeadsNowhere) {
    auto& picture = Open("https://elsewhere");
    arrive(nullptr);
    Tap(*picture.m_clickArea);
    Step();
    EXPECT_TRUE(IsOpen());
    EXPECT_FALSE(NotificationPopWindowManager::Instance().Pause);
}

}  // namespace
