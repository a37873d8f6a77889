/*
 * Moves an untouchable loader with one finger and hands over the data when the finger lifts. Start
 * puts the loader on the stage root and takes over the touch, whose moves and release then arrive
 * here. Cancel undoes both and drops the data.
 */
#include "engine/ui/drag_drop.h"

#include "engine/ui/stage.h"
#include "engine/ui/touches.h"

namespace ui {

void DragDrop::Start(const std::string& icon, std::any data, int touchId) {
    Cancel();
    Touches& touches = Touches::Instance();
    mData = std::move(data);
    auto* carried = Make<Loader>();
    mCarried = carried;
    carried->SetTouchable(false);
    carried->SetUrl(icon);
    carried->SetSize(carried->ContentSize());
    carried->SetPivot(0.5f, 0.5f, true);
    carried->SetPosition(touches.Position());
    Stage::Instance().Root().AddChild(carried);
    touches.GiveTo(this, touchId);
}

void DragDrop::Cancel() {
    if (!mCarried) return;
    Touches::Instance().DropOwner(this);
    mCarried->Dispose();
    mCarried = nullptr;
    mData.reset();
}

void DragDrop::OnTouchMoved(EventContext& context) {
    if (mCarried) mCarried->SetPosition(context.position);
}

void DragDrop::OnTouchReleased(EventContext& context) {
    if (!mCarried) return;
    // Must precede Cancel, which resets mData. Cancel in turn precedes the listener, so onDrop may
    // start a new drag.
    context.data = std::move(mData);
    Cancel();
    if (context.cancelled) return;
    Object* target = Stage::Instance().Root().HitTest(context.position);
    context.initiator = target;
    while (target && !target->onDrop.HasListeners()) target = target->Parent();
    if (!target) return;
    context.sender = target;
    target->onDrop.Raise(context);
}

}  // namespace ui
