// Tracks the open notices above the login screens. The game starts automatically only when all are closed.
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
    void Forget() { mOpen.clear(); }  // call after a scene change, which destroys open notices
    bool AreOpen() const { return !mOpen.empty(); }

    Event<> OnClosed;

private:
    std::set<LoginPopUp> mOpen;
};
