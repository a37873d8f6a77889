// Keys that the game handles itself. Text input goes to the UI.
#pragma once

#include <map>

#include "engine/frame.h"

enum class Key { Escape, Space, F9 };  // Escape is also a device's back key

class Keyboard : public Singleton<Keyboard> {
public:
    // The key counts as pressed in the next frame.
    void Press(Key key) { mPressedIn[key] = Frame::Instance().count + 1; }

    bool WentDown(Key key) const {  // whether the key was pressed in this frame
        const auto found = mPressedIn.find(key);
        return found != mPressedIn.end() && found->second == Frame::Instance().count;
    }

private:
    std::map<Key, int64_t> mPressedIn;
};
