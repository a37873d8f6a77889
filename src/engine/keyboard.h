// The few keys that the game listens to by itself. What a player types goes to the UI.
#pragma once

#include <map>

#include "engine/frame.h"

enum class Key { Escape, Space, F9 };  // Escape is a device's back key

class Keyboard : public Singleton<Keyboard> {
public:
    void Press(Key key) { mPressedIn[key] = Frame::Instance().count + 1; }  // counts in the frame that comes

    bool WentDown(Key key) const {  // in this frame
        const auto found = mPressedIn.find(key);
        return found != mPressedIn.end() && found->second == Frame::Instance().count;
    }

private:
    std::map<Key, int64_t> mPressedIn;
};
