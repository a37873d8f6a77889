// How many notices are open above the login screens. The game does not start by itself before the last one is closed.
#pragma once

#include "base/event.h"
#include "base/singleton.h"

class LoginPopUps : public Singleton<LoginPopUps> {
public:
    void Opened() { ++mOpen; }
    void Closed() {
        --mOpen;
        OnClosed.Raise();
    }
    bool AreOpen() const { return mOpen > 0; }

    Event<> OnClosed;

private:
    int mOpen = 0;
};
