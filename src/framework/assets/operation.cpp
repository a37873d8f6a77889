/*
 * Runs operations in the order they were started, within a time slice for each frame. Finish only
 * marks an operation as done; the Updater later takes it off the list and makes its callbacks.
 */
#include "framework/assets/operation.h"

#include "base/class_name.h"
#include "base/log.h"
#include "base/under_way.h"
#include "engine/frame.h"

void Operation::Start() {
    if (mListed) return;
    mListed = true;
    mStartedIn = Frame::Instance().count;
    Updater::Instance().mOperations.push_back(shared_from_this());
    // An operation that is already done, for example cancelled before its start, skips OnStart but
    // stays listed so that its callbacks are made.
    if (mDone) return;
    try {
        OnStart();
    } catch (const std::exception& failure) {
        Finish(failure.what());
    }
}

void Operation::WhenDone(Callback<void()> call) {
    mWhenDone.push_back(std::move(call));
    // Lists a finished operation again, so a late caller is also notified from the Updater and not
    // from within this call.
    if (mDone) Start();
}

void Operation::Finish(std::string problem) {
    error = std::move(problem);
    progress = 1;
    mDone = true;
}

Updater::Updater() { Frame::Instance().OnUpdate.Add(this, &Updater::Update); }

void Updater::Update() {
    mFrameStart = std::chrono::steady_clock::now();
    if (!mOperations.empty()) underWay.work = "a load";
    for (size_t i = 0; i < mOperations.size() && !IsBusy();) {
        // Copies the pointer, because the list may drop its own or move in memory when a callback
        // starts another operation.
        const auto operation = mOperations[i];
        // This operation and all later ones have only started in this frame.
        if (operation->mStartedIn == Frame::Instance().count) break;
        if (!operation->mDone) try {
                operation->Update();
            } catch (const std::exception& error) {
                operation->Finish(error.what());
            }
        if (!operation->mDone) {
            ++i;
            continue;
        }
        mOperations.erase(mOperations.begin() + static_cast<ptrdiff_t>(i));
        Complete(*operation);
    }
}

void Updater::Complete(Operation& operation) {
    operation.mListed = false;
    if (!operation.error.empty())
        LogWarning("Unable to complete {} with error: {}", ClassName(typeid(operation)), operation.error);
    // Empties the list first: a callback may call WhenDone on this operation again, which would
    // otherwise change the list during the loop.
    for (const auto& call : std::exchange(operation.mWhenDone, {})) RunAndLogErrors(call);
}
