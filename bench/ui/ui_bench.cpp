// Measures the UI: a frame in which everything moves, an idle one, scrolling a long list, and opening a window.
#include <benchmark/benchmark.h>

#include <cstdlib>
#include <new>

#include "engine/files.h"
#include "engine/folders.h"
#include "engine/frame.h"
#include "engine/ui/children.h"
#include "engine/ui/packages.h"
#include "engine/ui/scroll_pane.h"
#include "engine/ui/stage.h"

namespace {

// Raised by the operator new at the end of this file. Only differences are of use, since objects
// created before a measurement count too.
size_t allocations = 0;

// Cards of five objects each, as in a bag or a hangar, in a window with some texts.
constexpr const char* kPackage = R"(<package name='Bench'>
    <component name='Card' size='90,90' kind='button'>
        <controller name='button' pages='up down'/>
        <graph frame='card' fill='yes' show='button:up'/>
        <graph frame='button-down' fill='yes' show='button:down'/>
        <image src='Common/tick' size='48,48' center='0' middle='-10'/>
        <text name='title' style='number' left='4' right='4' bottom='4' height='30' align='end'/>
    </component>
    <component name='Window' size='1920,1080'>
        <use name='panel' type='Common/Panel' left='20' right='20' top='20' bottom='20'/>
        <list name='cards' item='Card' left='40' right='40' top='120' bottom='40' flow='grid' gap='4'/>
        <list name='rows' item='Common/Button_Common' left='40' width='400' top='120' bottom='40' gap='4' virtual='yes'/>
    </component>
</package>)";

// Sets up the stage, theme and packages for one benchmark, and destroys the singletons afterwards
// so that the next one starts anew. Common is added before Bench, whose components refer to it.
struct Screen {
    Screen() {
        ui::Stage::Instance().SetScreenSize(1920, 1080);
        const auto folder = Folders::Instance().readOnly / "Assets/InnerResources/UI";
        ui::Theme::Instance().Load(ReadFile(folder / "theme.xml").value());
        ui::Packages::Instance().Add(
            ReadFile(folder / "Common/Common.xml").value(),
            Unguarded([folder](const std::string& file) { return ReadFile(folder / "Common" / file); }));
        ui::Packages::Instance().Add(kPackage);
    }
    ~Screen() { DestroySingletons(); }

    // Adds a new window to the stage. Its cards stay empty until the caller sets their number, by
    // which time the renderer is in place.
    ui::Component* Open() const {
        auto* window = ui::CreateAs<ui::Component>("ui://Bench/Window");
        ui::Stage::Instance().Root().AddChild(window);
        auto* cards = dynamic_cast<ui::List*>(window->GetChild("cards"));
        // Gives the cards different titles: card 7 reads 259.
        cards->renderer = Unguarded([](int index, ui::Object& card) { card.SetText(std::to_string(index * 37)); });
        return window;
    }
};

// 200 cards with 1,000 visible objects.
void MovingScreen(benchmark::State& state) {
    const Screen screen;
    ui::Component* window = screen.Open();
    dynamic_cast<ui::List*>(window->GetChild("cards"))->SetItemCount(200);
    float shift = 0;
    for (auto _ : state) {
        // Alternates between 1 and 0, so the window has moved in every frame and none equals the
        // one before.
        window->SetX(shift = 1 - shift);
        Frame::Instance().Step(0.016);
        benchmark::DoNotOptimize(ui::Stage::Instance().Draw());
    }
    // Drawn once more after the loop, only to read the counters. Three indices make a triangle, so
    // 600 indices count as 200.
    const DrawList& list = ui::Stage::Instance().Draw();
    state.counters["draw calls"] = static_cast<double>(list.batches.size());
    state.counters["triangles"] = static_cast<double>(list.indices.size() / 3);
}
BENCHMARK(MovingScreen)->Unit(benchmark::kMillisecond);

void StillScreen(benchmark::State& state) {
    const Screen screen;
    dynamic_cast<ui::List*>(screen.Open()->GetChild("cards"))->SetItemCount(200);
    // Taken after the cards are set, so the counter shows how far DrawCount rises during the loop,
    // in which nothing on the screen is changed.
    const int drawn = ui::Stage::Instance().DrawCount();
    for (auto _ : state) {
        Frame::Instance().Step(0.016);
        benchmark::DoNotOptimize(ui::Stage::Instance().Draw());
    }
    state.counters["drawn"] = ui::Stage::Instance().DrawCount() - drawn;
}
BENCHMARK(StillScreen)->Unit(benchmark::kMicrosecond);

// Moves the scroll position without stepping a frame or drawing, so only the list's own work is
// measured.
void ScrollTenThousandRows(benchmark::State& state) {
    const Screen screen;
    auto* rows = dynamic_cast<ui::List*>(screen.Open()->GetChild("rows"));
    rows->SetItemCount(10000);
    auto scroll = [&, place = 0.0f]() mutable {
        place += 20;
        // Starts again at the top after 40,000 moves of 20, so any number of iterations can run.
        if (place > 800000) place = 0;
        rows->GetScrollPane()->SetPosition({0, place});
    };
    // Scrolls the first 2,000 units unmeasured, so that what the list allocates at the start stays
    // out of the count.
    for (int i = 0; i < 100; ++i) scroll();
    const size_t before = allocations;
    for (auto _ : state) scroll();
    // The sum over all iterations, not the number for each one.
    state.counters["allocations"] = static_cast<double>(allocations - before);
    // Shows how many objects the virtual list keeps for its 10,000 rows.
    state.counters["rows that exist"] = rows->ChildCount();
}
BENCHMARK(ScrollTenThousandRows)->Unit(benchmark::kMicrosecond);

// 40 cards with 200 objects, created, laid out and drawn once.
void OpenWindow(benchmark::State& state) {
    const Screen screen;
    for (auto _ : state) {
        ui::Component* window = screen.Open();
        dynamic_cast<ui::List*>(window->GetChild("cards"))->SetItemCount(40);
        benchmark::DoNotOptimize(ui::Stage::Instance().Draw());
        state.PauseTiming();
        // The window is removed outside the measured time. The two frames give work that the
        // disposal puts off a chance to run before the next round.
        window->Dispose();
        Frame::Instance().Step(0.016);
        Frame::Instance().Step(0.016);
        state.ResumeTiming();
    }
}
BENCHMARK(OpenWindow)->Unit(benchmark::kMillisecond);

}  // namespace

// Replaces the allocation of the whole program. The standard array form calls this one, so arrays
// are counted as well.
void* operator new(size_t size) {
    ++allocations;
    if (void* memory = std::malloc(size)) return memory;
    throw std::bad_alloc();
}
// Memory from malloc must go back through free, so both forms of delete are replaced: the compiler
// may call either.
void operator delete(void* memory) noexcept { std::free(memory); }
void operator delete(void* memory, size_t) noexcept { std::free(memory); }
