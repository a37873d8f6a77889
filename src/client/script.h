// A player made of text, for tests and pictures: a line for each thing that is done, waiting until it can be.
//
//     see LoginStart              # wait until it can be touched: a name, or Parent/Name where there are several
//     tap LoginStart
//     type Component_ID/InputText admiral
//     wait 1.5                    # seconds of the game
//     scene Port                  # wait until its view is entered
//     drag 800,400 500,420        # on the stage of 1920 x 1080
//     shot port.png
#pragma once

#include <functional>
#include <string>
#include <vector>

namespace ui {
class Object;
}

class Script {
public:
    explicit Script(const std::string& text);

    // Steps frames until all is done. Throws, naming the line, when something cannot be done within a minute.
    void Play(const std::function<void(const std::string& file)>& saveShot) const;

    // The topmost object that is shown and has this name; null when there is none.
    static ui::Object* Find(const std::string& path);

private:
    struct Line {
        int number;
        std::vector<std::string> words;
    };
    std::vector<Line> mLines;
};
