// Commands that check the screen, and take screenshots.
#include "base/log_watch.h"
#include "client/headless_screen.h"
#include "client/script/command.h"
#include "client/script/things.h"
#include "client/script/waiting.h"
#include "engine/frame.h"
#include "engine/ui/button.h"
#include "engine/ui/list.h"
#include "scenes/scene_load_manager.h"

namespace {

// Waits for the expected value, because a number on the screen may still be counting up to it.
void ExpectOf(const std::string& path, const TextPattern& expected,
              const std::function<std::string(ui::Object&)>& read) {
    // The lookup is kept as a Thing and not as an object, because the object on the screen may be
    // replaced or removed while this function waits.
    const Thing thing(path);
    // Reads once before polling, so that the message below has a text to quote even if the thing
    // vanishes meanwhile. An exception from the reader, such as that of AsKind, also leaves here
    // at once instead of after a useless wait.
    std::string found = read(thing.WaitUntilSeen());
    const auto isSo = [&] {
        // If the thing is out of sight at this moment, the last text read stays in place and is
        // compared again.
        if (ui::Object* object = thing.Seen()) found = read(*object);
        return expected.Fits(found);
    };
    if (!ComesAbout(isSo, 2))
        throw std::runtime_error(fmt::format(R"(it is "{}", not "{}")", found, expected.Written()));
}

// Lets a reader for ExpectOf use members of one kind of object.
template <class Kind>
Kind& AsKind(ui::Object& object, const char* kind) {
    // The cast of a pointer yields null for a wrong kind, where the cast of a reference would
    // throw std::bad_cast without naming the expected kind.
    if (auto* typed = dynamic_cast<Kind*>(&object)) return *typed;
    throw std::runtime_error(fmt::format("it is no {}", kind));
}

// Adds two commands for each state: for "grey", these are "expect THING is grey" and "expect THING
// is not grey". The state is turned into one of these texts and compared by ExpectOf, so both
// commands wait for a change, and a failure reads: it is "not grey", not "grey".
void AddState(ScriptCommands& commands, const std::string& state, bool (*isSo)(ui::Object&)) {
    for (const std::string& expected : {state, "not " + state})
        commands.Add("expect THING is " + expected, [=](const Arguments& say) {
            // The outer function copies its captures, because it runs long after AddState has
            // returned; this inner one may refer to them, since it is used only during the call.
            ExpectOf(say[0], TextPattern(expected), [&](ui::Object& it) { return isSo(it) ? state : "not " + state; });
        });
}

class Film : public Singleton<Film>, public Tracked {
public:
    // The picture number lives in the callback and starts anew with each film: "film a" begins
    // with a_0001, and so does a second "film a".
    void Begin(const std::string& name) {
        // Without this, an earlier film would go on beside the new one, and both would add to
        // mSince.
        Stop();
        Frame::Instance().OnDraw.Add(this, [this, name, pictures = 0]() mutable {
            constexpr double kSecondsBetween = 0.25;
            mSince += Frame::Instance().realDeltaTime;
            if (mSince < kSecondsBetween) return;
            // Starts from zero and drops the excess: with frames of 0.1 seconds, every third frame
            // is taken, at 0.3 seconds. A single long frame gives one picture, not several.
            mSince = 0;
            HeadlessScreen::Instance().Shot(fmt::format("{}_{:04}", name, ++pictures));
        });
    }
    // Begin calls this even when no film is running, so removing an absent callback must remain
    // allowed.
    void Stop() { Frame::Instance().OnDraw.Remove(this); }

private:
    double mSince = 0;
};

}  // namespace

GATHERED(ScriptCommands& commands) {
    commands.Add("see THING", [](const Arguments& say) { Thing(say[0]).WaitUntilSeen(); });
    // Succeeds at once if the thing was never there; to check that something closes, a script has
    // to see it first.
    commands.Add("see no THING", [](const Arguments& say) {
        WaitUntil([thing = Thing(say[0])] { return !thing.Shown(); }, "it does not go");
    });
    commands.Add("scene NAME", [](const Arguments& say) {
        if (!ComesAbout([&] { return SceneLoadManager::Instance().CurrentScene() == say[0]; }))
            throw std::runtime_error("the scene is " + SceneLoadManager::Instance().CurrentScene());
    });

    // Looks only once, unlike "see no THING", so a thing that is just about to close makes it
    // fail.
    commands.Add("expect no THING", [](const Arguments& say) {
        if (Thing(say[0]).Shown()) throw std::runtime_error("it is there");
    });
    commands.Add("expect THING reads TEXT",
                 [](const Arguments& say) { ExpectOf(say[0], TextPattern(say[1]), ShownText); });
    commands.Add("expect THING has COUNT rows", [](const Arguments& say) {
        ExpectOf(say[0], TextPattern(say[1]),
                 [](ui::Object& it) { return std::to_string(AsKind<ui::List>(it, "list").ItemCount()); });
    });
    AddState(commands, "grey", [](ui::Object& it) { return it.Grayed(); });
    // Only buttons have this state here: for any other kind, even "is not selected" fails.
    AddState(commands, "selected", [](ui::Object& it) { return AsKind<ui::Button>(it, "button").Selected(); });
    commands.AddSetting("expect error TEXT", [](const Arguments& say) { ExpectError(say.Text(0)); });
    commands.AddSetting("allow error TEXT", [](const Arguments& say) { AllowError(say.Text(0)); });

    commands.Add("shot NAME", [](const Arguments& say) {
        LogInfo("Picture: {}", HeadlessScreen::Instance().Shot(say.Text(0)).string());
    });
    commands.AddSetting("film NAME", [](const Arguments& say) { Film::Instance().Begin(say.Text(0)); });
    commands.AddSetting("stop filming", [](const Arguments&) { Film::Instance().Stop(); });
}
