/*
 * Times frames on the processor and the graphics card with a ring of four queries. Begin collects
 * finished answers and starts a query, End closes it and keeps the processor's time beside it, and
 * a later Begin publishes both together.
 */
#include "engine/draw/frame_timing.h"

#include <GLES3/gl32.h>
// must follow gl32.h
#include <GLES2/gl2ext.h>

#include <utility>

#include "engine/draw/graphics_card.h"

bool FrameTiming::IsSupported() { return GraphicsCard::Instance().hasTimer; }

FrameTimer::FrameTimer() {
    for (Query& query : mQueries) glGenQueries(1, &query.name);
    Shown();
}

FrameTimer::~FrameTimer() {
    for (Query& query : mQueries) glDeleteQueries(1, &query.name);
}

void FrameTimer::Begin() {
    if (mIsMeasuring || !FrameTiming::Instance().isWanted || !FrameTiming::IsSupported()) return;
    TakeAnswers();
    // Both counters only grow, and their difference is the number of queries in flight. With 5
    // asked and 1 answered all four are busy, so this frame goes unmeasured.
    mIsMeasuring = mAsked - mAnswered < mQueries.size();
    if (mIsMeasuring) glBeginQuery(GL_TIME_ELAPSED_EXT, mQueries[mAsked % mQueries.size()].name);
}

void FrameTimer::End() {
    const std::chrono::duration<double, std::milli> work = std::chrono::steady_clock::now() - mWorkBegan;
    Shown();
    if (!std::exchange(mIsMeasuring, false)) return;
    glEndQuery(GL_TIME_ELAPSED_EXT);
    mQueries[mAsked++ % mQueries.size()].cpu = work.count();
}

void FrameTimer::Shown() { mWorkBegan = std::chrono::steady_clock::now(); }

void FrameTimer::TakeAnswers() {
    int wasDisturbed = 0;
    glGetIntegerv(GL_GPU_DISJOINT_EXT, &wasDisturbed);
    // Answers are taken in the order asked; the first one missing ends the search without waiting.
    for (; mAnswered < mAsked; ++mAnswered) {
        const Query& query = mQueries[mAnswered % mQueries.size()];
        unsigned isThere = 0, nanoseconds = 0;
        glGetQueryObjectuiv(query.name, GL_QUERY_RESULT_AVAILABLE, &isThere);
        if (!isThere) return;
        glGetQueryObjectuiv(query.name, GL_QUERY_RESULT, &nanoseconds);
        // After a disturbance the card's times are meaningless, so they are consumed but not
        // published.
        if (!wasDisturbed) FrameTiming::Instance().latest = {nanoseconds / 1e6, query.cpu};
    }
}
