#include <gtest/gtest.h>

#include "engine/ui/text.h"
#include "game_fixture.h"
#include "protocol/player/login.pb.h"
#include "services/lobby/system_unlock_service.h"
#include "services/service_manager.h"
#include "ui/common/UI_Button_Common.h"
#include "ui/common/UI_Component_MessageTips.h"
#include "ui/common/UI_Component_MessageTips_Transition.h"
#include "ui/common/toast.h"
#include "ui/common/unlock_button_controller.h"

namespace {

struct UnlockButtons : GameTest {
    UnlockButtons() {
        ui::Component& board = Board();
        button = common::UI_Button_Common::CreateInstance();
        button->SetPosition(700, 600);
        button->SetText("Forge");
        board.AddChild(button);
    }

    void Unlock(protocol::SystemFunctionType type) {
        protocol::PlayerLoginAckMsg login;
        login.add_sys_id(type);
        Service<SystemUnlockService>().InitOnLogin(login);
    }

    std::string TapAndReadToast() {
        Tap(*button);
        Step();
        auto* toast = UIWindowManager::Instance().GetWindow<UIToast>();
        if (!toast || !toast->Visible()) return "";
        const std::string text =
            toast->GetComponent<common::UI_Component_MessageTips_Transition>()->m_MessageTips->m_title->GetText();
        Shot("unlock_button");
        Step(3);
        return text;
    }

    common::UI_Button_Common* button;
};

TEST_F(UnlockButtons, AreGreyAndShowTheRequiredLevelUntilUnlocked) {
    UnlockButtonController forge(protocol::SysForge, button);
    EXPECT_FALSE(forge.IsUnlock());
    EXPECT_TRUE(button->Grayed());
    EXPECT_EQ(TapAndReadToast(), "Unlocks with captain's level 26");
    Unlock(protocol::SysForge);
    EXPECT_FALSE(button->Grayed());
    EXPECT_EQ(TapAndReadToast(), "");
}

TEST_F(UnlockButtons, CanBeHiddenUntilUnlocked) {
    UnlockButtonController tips(protocol::SysPopTips, button);
    EXPECT_FALSE(button->Visible());
    Unlock(protocol::SysPopTips);
    EXPECT_TRUE(button->Visible());
}

TEST_F(UnlockButtons, AreNeverLockedWithoutATableRow) {
    UnlockButtonController ads(protocol::SysInGameAds, button);
    EXPECT_TRUE(ads.IsUnlock());
    EXPECT_EQ(TapAndReadToast(), "");
}

TEST_F(UnlockButtons, AskTheScreensOwnConditionsFirst) {
    struct Check : IUnlockButtonExtraCheckInfo {
        bool IsUnlock() const override { return isMet; }
        void ShowTips() override { ++told; }
        bool isMet = false;
        int told = 0;
    };
    const auto check = std::make_shared<Check>();
    UnlockButtonController market(protocol::SysMarket, button);
    market.AddExtraUnlockCheckInfo(check);
    EXPECT_EQ(TapAndReadToast(), "");
    EXPECT_EQ(check->told, 1);
    Unlock(protocol::SysMarket);
    EXPECT_FALSE(market.IsUnlock());
    check->isMet = true;
    market.RefreshUnlockState();
    EXPECT_TRUE(market.IsUnlock());

    UnlockButtonController soon(protocol::SysMine, button, {.useRectCheckClick = true, .isMarkedAsComingSoon = true});
    EXPECT_EQ(TapAndReadToast(), "This part of the harbour is still being built.");
    button->Parent()->RemoveChild(button);
    Unlock(protocol::SysMarket);  // no listener is left
}

}  // namespace
