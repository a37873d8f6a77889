// A step of the way to a task: it opens a window, finds a control in it, and presses that unless a finger is to show
// it.
#pragma once

#include "engine/ui/object.h"
#include "ui/jump/jump_target_config_data.h"

class GuideOpBase : public Tracked {
public:
    using Completed = Callback<void(GuideOpBase&)>;

    virtual ~GuideOpBase() = default;
    virtual void Start(const ::GuideOpData& opData, Completed) { mGuideOpData = opData; }
    virtual void Stop() {}
    const ::GuideOpData& GuideOpData() const { return mGuideOpData; }

private:
    ::GuideOpData mGuideOpData;
};

class WindowGuideOp : public GuideOpBase {
public:
    void Start(const ::GuideOpData& opData, Completed onCompleted) override;
    void Stop() override { mSearch = nullptr; }
    ui::Object* GuideGObject() const { return mGuideGObject; }  // null when it was not found, or none is named

    bool IsShowFinger = false;

private:
    void WindowOpened();
    void FindTargetGObject();
    void OnFound(ui::Object* target);

    Ref<ui::Object> mGuideGObject;
    Completed mGuideCompletedCallback;
    std::unique_ptr<Tracked> mSearch;  // what it waits for ends with this
};
