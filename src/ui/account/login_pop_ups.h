// The notices that may be open above the login screens. The game does not start by itself before the last one is
// closed.
#pragma once

#include <set>

#include "base/event.h"
#include "base/singleton.h"

enum class LoginPopUp { Announcement, Introduction };

class LoginPopUps : public Singleton<LoginPopUps> {
public:
    void Opened(LoginPopUp popUp) { mOpen.insert(popUp); }
    void Closed(LoginPopUp popUp) {
        mOpen.erase(popUp);
        OnClosed.Raise();
    }
    void Forget() { mOpen.clear(); }  // their scene has gone, and they with it
    bool AreOpen() const { return !mOpen.empty(); }

    Event<> OnClosed;

private:
    std::set<LoginPopUp> mOpen;
};
