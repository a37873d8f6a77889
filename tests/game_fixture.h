// The game for a test: its tables, services and windows, the sandbox at the other end, and pictures.
//
//     TEST_F(Mail, IsRead) {
//         EnterGame("admiral");
//         Show<UIMailWindow>();
//         Do("tap List/1 \n see \"Supply drop\"");
//         Shot("mail");  // build/test/shots/mail.png
//     }
//
// With UI_LANGUAGE=CHS or UI_SCREEN=4:3 in the environment the pictures are such. Checks of English words fail then.
// Whatever a test does, no secret may reach the log.
#pragma once

#include <gtest/gtest.h>

#include <any>
#include <functional>
#include <memory>
#include <optional>

#include "base/log_watch.h"
#include "engine/test_folder.h"
#include "services/service_manager.h"
#include "ui/framework/ui_window_manager.h"

class Game;
struct ServerLoginResponse;

namespace sandbox {
class Sandbox;
}

class GameTest : public testing::Test, public Tracked {
public:
    GameTest() : GameTest(Start::WithoutScenes) {}
    ~GameTest() override;

    // --- The player. Developers log in with a name; without one it is the device's own account.
    const protocol::PlayerLoginAckMsg& EnterGame(const std::string& name);
    ServerLoginResponse SignIn(const std::string& name, bool createUser = true);  // only its first step

    // --- Time
    static void Step(double seconds = 0.5);
    static bool RunUntil(const std::function<bool()>& isSo);  // false when it does not come about

    // The event's argument once it has been raised.
    template <class Answer>
    static std::optional<Answer> Await(Event<const Answer&>& event, const std::function<void()>& start) {
        const Tracked listener;
        std::optional<Answer> answer;
        event.Add(&listener, [&](const Answer& got) { answer = got; });
        start();
        RunUntil([&] { return answer.has_value(); });
        return answer;
    }

    // --- Windows
    template <class Window>
    static Window* Show(std::any data = {}) {
        UIWindowManager::Instance().ShowWindow<Window>(std::move(data));
        Step();
        return UIWindowManager::Instance().GetWindow<Window>();
    }
    ui::Component& Board();  // behind all windows, to put components on

    static void Do(const std::string& script);              // content/scripts/README.md tells the language
    static void Tap(const ui::Object& object);              // on its middle, whatever lies there
    static std::string FindText(const std::string& thing);  // empty when it is not there
    static void ExpectBox(const std::string& textKey);      // the player reads this in a message box
    static void Shot(const std::string& name);

    TestFolder folder;
    const Tracked listener;

protected:
    enum class Start { WithoutScenes, AsThePlayerDoes };
    // With the writable folder of an earlier run, client and sandbox start again on its files.
    explicit GameTest(Start start, const std::filesystem::path& files = {});

private:
    std::unique_ptr<Game> mGame;
    std::unique_ptr<protocol::PlayerLoginAckMsg> mLogin;
    Ref<ui::Component> mBoard;

public:
    sandbox::Sandbox& sandbox;
};

// The whole client, before its first frame: with launcher, scenes and the login window.
struct ClientTest : GameTest {
    ClientTest() : GameTest(Start::AsThePlayerDoes) {}
};
