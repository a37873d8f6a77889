// Text copied by the player. A window connects it to the system's clipboard.
#pragma once

#include <string>

#include "base/singleton.h"
#include "base/tracked.h"

class Clipboard : public Singleton<Clipboard> {
public:
    std::string Text() const { return readSystem ? readSystem() : mText; }
    void SetText(const std::string& text) {
        mText = text;
        writeSystem(text);
    }

    Callback<std::string()> readSystem;
    Callback<void(const std::string&)> writeSystem;

private:
    std::string mText;
};
