#include "client/script.h"

#include <algorithm>
#include <chrono>
#include <sstream>
#include <thread>

#include "base/log.h"
#include "engine/fingers.h"
#include "engine/frame.h"
#include "engine/screen.h"
#include "engine/ui/input.h"
#include "engine/ui/stage.h"
#include "scenes/scene_load_manager.h"

namespace {

constexpr double kFrame = 1 / 60.0;

void Step(double seconds) {
    for (; seconds > 0; seconds -= kFrame) Frame::Instance().Step(kFrame);
}

// Servers answer in real time, however fast the frames go by.
void WaitUntil(const std::function<bool()>& isSo) {
    const auto end = std::chrono::steady_clock::now() + std::chrono::minutes(1);
    while (!isSo()) {
        if (std::chrono::steady_clock::now() > end) throw std::runtime_error("this did not happen within a minute");
        Frame::Instance().Step(kFrame);
        std::this_thread::sleep_for(std::chrono::milliseconds(2));
    }
}

// The name may have its parent's before a slash.
ui::Object* FindBelow(const ui::Component& below, const std::string& path) {
    const size_t slash = path.rfind('/');
    const std::string name = path.substr(slash == path.npos ? 0 : slash + 1),
                      parent = slash == path.npos ? "" : path.substr(0, slash);
    const auto& children = below.Children();
    for (auto child = children.rbegin(); child != children.rend(); ++child) {
        if (!(*child)->IsActiveInHierarchy()) continue;
        if (auto* component = dynamic_cast<ui::Component*>(*child))
            if (ui::Object* found = FindBelow(*component, path)) return found;
        if ((*child)->Name() == name && (parent.empty() || below.Name() == parent)) return *child;
    }
    return nullptr;
}

Vector2 ToPixels(const Vector2& onStage) {
    const Vector2 pixels = onStage * ui::Stage::Instance().ContentScale();
    return {pixels.x, static_cast<float>(Screen::Instance().height) - pixels.y};
}

// The object can be touched: it is there, nothing lies above it, and the touches are not locked.
ui::Object* WaitForObject(const std::string& path) {
    ui::Object* found = nullptr;
    WaitUntil([&] {
        found = Script::Find(path);
        if (!found) return false;
        for (const ui::Object* hit = ui::Stage::Instance().Root().HitTest(found->LocalToStage(found->Size() * 0.5f));
             hit; hit = hit->Parent())
            if (hit == found) return true;
        return false;
    });
    return found;
}

void Tap(const Vector2& pixels) {
    Fingers::Instance().Down(0, pixels);
    Step(0.05);
    Fingers::Instance().Up(0, pixels);
    Step(0.05);
}

Vector2 ReadPoint(const std::string& text) {
    Vector2 point(0);
    char comma = 0;
    std::istringstream(text) >> point.x >> comma >> point.y;
    return ToPixels(point);
}

void Drag(const Vector2& from, const Vector2& to) {
    Fingers::Instance().Down(0, from);
    for (int i = 1; i <= 20; ++i) {
        Step(kFrame);
        Fingers::Instance().Move(0, from + (to - from) * (i / 20.0f));
    }
    Step(0.1);
    Fingers::Instance().Up(0, to);
    Step(0.3);
}

}  // namespace

ui::Object* Script::Find(const std::string& path) { return FindBelow(ui::Stage::Instance().Root(), path); }

Script::Script(const std::string& text) {
    std::istringstream lines(text);
    std::string line;
    for (int number = 1; std::getline(lines, line); ++number) {
        std::istringstream words(line.substr(0, line.find('#')));
        std::vector<std::string> read;
        for (std::string word; words >> word;) read.push_back(word);
        if (!read.empty()) mLines.push_back({number, read});
    }
}

void Script::Play(const std::function<void(const std::string& file)>& saveShot) const {
    for (const Line& line : mLines) try {
            const std::string& what = line.words[0];
            const auto word = [&](size_t index) { return line.words.at(index); };
            if (what == "tap") {
                const ui::Object* object = WaitForObject(word(1));
                Tap(ToPixels(object->LocalToStage(object->Size() * 0.5f)));
            } else if (what == "see") {
                WaitForObject(word(1));
            } else if (what == "type") {
                auto* input = dynamic_cast<ui::Input*>(WaitForObject(word(1)));
                if (!input) throw std::runtime_error("nothing can be typed there");
                input->Focus();
                ui::Stage::Instance().Type(word(2));
            } else if (what == "wait") {
                Step(std::stod(word(1)));
            } else if (what == "scene") {
                WaitUntil([&] { return SceneLoadManager::Instance().CurrentScene() == word(1); });
            } else if (what == "drag") {
                Drag(ReadPoint(word(1)), ReadPoint(word(2)));
            } else if (what == "shot") {
                saveShot(word(1));
            } else {
                throw std::runtime_error("nobody can do this");
            }
        } catch (const std::exception& error) {
            throw std::runtime_error(
                fmt::format("line {}, {}: {}", line.number, fmt::join(line.words, " "), error.what()));
        }
}
