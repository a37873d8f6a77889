#include <gtest/gtest.h>

#include <regex>

#include "engine/draw/graphics_device.h"
#include "engine/file_writer.h"
#include "engine/files.h"
#include "engine/preferences.h"
#include "engine/test_folder.h"
#include "platform/outside_platform.h"
#include "platform/platform_manager.h"
#include "platform/system_information.h"

namespace {

struct FakeSignIn : OutsideSignIn {
    void SignIn(Callback<void(PlatformCode, const Account&)> onResult) override {
        ++signIns;
        answer = onResult;
    }
    void SignOut() override { ++signOuts; }

    Callback<void(PlatformCode, const Account&)> answer;
    int signIns = 0, signOuts = 0;
};

TEST(Platforms, AnOutsideAccountSignsInOnceForAllWhoAsk) {
    const TestFolder folder;
    auto& manager = PlatformManager::Instance();
    std::string codes;
    const auto note = Unguarded([&](PlatformCode code) { codes += std::to_string(static_cast<int>(code)) + " "; });
    manager.Init(note);
    EXPECT_TRUE(manager.IsExistBindPlatform());
    manager.LoginBindPlatform(protocol::ChannelType_GooglePlay, note);  // not supported on this device
    EXPECT_EQ(codes, "200 100 ");

    auto& service = static_cast<FakeSignIn&>(
        *(OutsideSignIns::Instance().byChannel[protocol::ChannelType_GooglePlay] = std::make_unique<FakeSignIn>()));
    codes.clear();
    manager.LoginBindPlatform(protocol::ChannelType_GooglePlay, note);
    manager.LoginBindPlatform(protocol::ChannelType_GooglePlay, note);
    EXPECT_EQ(service.signIns, 1);
    service.answer(PlatformCode::UserCancel, {});
    EXPECT_EQ(codes, "101 101 ");

    codes.clear();
    manager.SetLoginPlatform(protocol::ChannelType_GooglePlay);
    manager.Login(true, note);
    service.answer(PlatformCode::Ok, {"anna", "token"});
    manager.Login(false, note);  // already logged in
    EXPECT_EQ(codes, "200 200 ");
    EXPECT_EQ(manager.LoginPlatform()->UserId(), "anna");
    manager.Logout(true);
    EXPECT_EQ(manager.LoginPlatform()->UserToken(), "");
    EXPECT_EQ(service.signOuts, 2);
}

TEST(Platforms, TheDeviceKnowsItsPlayerWhicheverFileIsDamaged) {
    const TestFolder folder;
    const auto player = [&] {
        DestroySingletons();
        folder.Use();
        PlatformManager::Instance().LocalPlatform().Login({});
        return PlatformManager::Instance().LocalPlatform().UserId();
    };
    const auto damage = [&](const std::string& file, const Callback<void(std::string&)>& change) {
        FileWriter::Instance().Finish();
        std::string bytes = *ReadFile(folder.path / "writable" / file);
        change(bytes);
        WriteFile(folder.path / "writable" / file, bytes);
    };
    for (const std::string file : {"preferences.json", "local_player"})
        for (const auto& change : std::vector<Callback<void(std::string&)>>{
                 Unguarded([](std::string& bytes) { bytes.clear(); }),
                 Unguarded([](std::string& bytes) { bytes.resize(bytes.size() / 2); }),
                 Unguarded([](std::string& bytes) { bytes[bytes.find("anna") + 1] ^= 1; })}) {
            player();
            PlatformManager::Instance().LocalPlatform().SetUserId("anna");
            damage(file, change);
            EXPECT_EQ(player(), "anna") << file;
        }
}

TEST(Platforms, ANameSentOnlyAtTheFirstSignInIsKept) {
    const TestFolder folder;
    auto& service = static_cast<FakeSignIn&>(
        *(OutsideSignIns::Instance().byChannel[protocol::ChannelType_AppleStore] = std::make_unique<FakeSignIn>()));
    PlatformManager::Instance().AddBindPlatform(std::make_unique<OutsidePlatform>(protocol::ChannelType_AppleStore));
    for (const char* name : {"Anna", ""}) {
        PlatformManager::Instance().LogoutBindPlatform(protocol::ChannelType_AppleStore, {});
        PlatformManager::Instance().LoginBindPlatform(protocol::ChannelType_AppleStore, {});
        service.answer(PlatformCode::Ok, {"anna", "token", name, *name ? "anna@example.com" : ""});
    }
    EXPECT_EQ(Preferences::Instance().GetString("AppleNickName"), "Anna");
    EXPECT_EQ(Preferences::Instance().GetString("AppleEmail"), "anna@example.com");
    DestroySingletons();
}

TEST(SystemInformation, TellsDevicesApart) {
    const std::tuple<const char*, bool, const char*, const char*> cases[] = {
        {"iPadOS 17", true, "iOS", "iPad"},      {"Android OS 14 for Windows", false, "Android", "Android Phone"},
        {"Mac OS X 13", true, "Mac OSX", "Mac"}, {"Linux 6.1", true, "Linux", "PC"},
        {"", false, "Unknown", "Unknown"},
    };
    for (const auto& [system, isTablet, family, type] : cases) {
        const auto kind = SystemInformation::KindOf(system, isTablet);
        EXPECT_EQ(kind.operationSystem, family);
        EXPECT_EQ(kind.deviceType, type);
    }
    EXPECT_TRUE(SystemInformation::IsTablet(2048, 1536));
    EXPECT_FALSE(SystemInformation::IsTablet(2340, 1080));
    EXPECT_TRUE(SystemInformation::IsTablet(2340, 0));
    EXPECT_GT(SystemInformation::Instance().MemSize(), 100);
    EXPECT_GT(SystemInformation::Instance().GraphicMemorySize(), 100);
    EXPECT_GT(SystemInformation::Instance().ProcessorCount(), 0);

    EXPECT_EQ(SystemInformation::Instance().GraphicDeviceInfo(), "0000000-0-0-0-0-0-0-False-False-False-False-False");
    { const auto device = GraphicsDevice::WithoutDisplay(8, 8); }
    const std::string info = SystemInformation::Instance().GraphicDeviceInfo();
    EXPECT_TRUE(std::regex_match(info, std::regex("0111[01]{2}1(-[0-9]+){6}(-(True|False)){2}(-True){3}"))) << info;
    DestroySingletons();
}

}  // namespace
