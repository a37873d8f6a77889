// Controls when a badge is shown. A derived class queries a service, and calls Refresh when the result may have
// changed; see ui/mail/mail_red_points.h for examples.
//
// A controller with children shows their combined state; the children draw nothing themselves.
#pragma once

#include <memory>
#include <string>
#include <vector>

#include "base/event.h"

namespace ui {
class Object;
}

class RedPointBaseController : public Tracked {
public:
    explicit RedPointBaseController(ui::Object* redPoint = nullptr);  // shows nothing unless redPoint is an IRedPoint
    virtual ~RedPointBaseController() = default;

    Event<> OnChanged;  // raised after every refresh

    virtual std::string Name() const { return "RedPointBaseController"; }
    int Num() const { return mNum; }
    bool Visible() const { return mVisible; }
    RedPointBaseController* Parent() const { return mParent; }

    void AddChild(std::unique_ptr<RedPointBaseController> child);
    void RemoveChild(RedPointBaseController& child);
    template <class T>
    T* GetChildAt(int index) const {  // returns null if there is no such child
        return index < 0 || index >= static_cast<int>(mChildRedPoints.size())
                   ? nullptr
                   : dynamic_cast<T*>(mChildRedPoints[index].get());
    }

    virtual void Refresh();
    virtual int GetTotalNum();  // returns the sum of GetNum() for this badge and its direct children
    virtual int GetNum() { return 0; }
    virtual bool GetVisible();
    virtual void OnRegister() {}
    virtual void OnRemove();

private:
    void Draw() const;

    Ref<ui::Object> mRedPoint;
    int mNum = 0;
    bool mVisible = false;
    RedPointBaseController* mParent = nullptr;
    std::vector<std::unique_ptr<RedPointBaseController>> mChildRedPoints;
};
