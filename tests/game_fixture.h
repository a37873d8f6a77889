// Runs the game in a test, with its tables, services and windows, the sandbox as its servers, and screenshots.
//
//     TEST_F(Mail, IsRead) {
//         EnterGame("admiral");
//         Show<UIMailWindow>();
//         Do("tap List/1 \n see \"Supply drop\"");
//         Shot("mail");  // build/test/shots/mail.png
//     }
//
// The environment variables UI_LANGUAGE=CHS and UI_SCREEN=4:3 change the screenshots. Checks of English texts fail
// then. Secrets must never appear in the log, whatever a test does.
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

    // --- The player. The name selects a developer's account; an empty name is the device's own account.
    const protocol::PlayerLoginAckMsg& EnterGame(const std::string& name);
    ServerLoginResponse SignIn(const std::string& name, bool createUser = true);  // only the first step of the login

    // --- Time
    static void Step(double seconds = 0.5);
    static bool RunUntil(const std::function<bool()>& isSo);  // returns false after a timeout

    // Returns the event's argument after it was raised.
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
    ui::Component& Board();  // behind all windows, for a test's own components

    static void Do(const std::string& script);              // see content/scripts/README.md for the language
    static void Tap(const ui::Object& object);              // at its centre, even if it is covered
    static std::string FindText(const std::string& thing);  // empty if it doesn't exist
    static void ExpectBox(const std::string& textKey);      // expects a message box with this text
    static void Shot(const std::string& name);

    TestFolder folder;
    const Tracked listener;

protected:
    enum class Start { WithoutScenes, AsThePlayerDoes };
    // With the writable folder of an earlier run, client and sandbox continue with its files.
    explicit GameTest(Start start, const std::filesystem::path& files = {});

private:
    std::unique_ptr<Game> mGame;
    std::unique_ptr<protocol::PlayerLoginAckMsg> mLogin;
    Ref<ui::Component> mBoard;

public:
    sandbox::Sandbox& sandbox;
};

// The whole client before its first frame, with launcher, scenes and the login window.
struct ClientTest : GameTest {
    ClientTest() : GameTest(Start::AsThePlayerDoes) {}
};
