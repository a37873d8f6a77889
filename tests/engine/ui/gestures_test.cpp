// Checks the result of finger movements: a tap, a scrolled list, a moved or zoomed scene, or nothing.
#include <numeric>

#include "engine/fingers.h"
#include "engine/screen.h"
#include "engine/ui/list.h"
#include "engine/ui/scroll_pane.h"
#include "engine/ui/ui_test.h"

namespace {

struct Way {
    int finger;
    std::vector<Vector2> points;  // the finger goes down at the first one
};

class GesturesTest : public UiTest {
protected:
    GesturesTest() {
        Screen::Instance().width = 1920, Screen::Instance().height = 1080;
        AddPackage(R"(
            <component name='Row' size='300,50' kind='button'/>
            <component name='Card' size='600,400' kind='button'/>
            <component name='Page' size='1920,1080' touch='children'>
                <list name='list' item='Row' size='300,210' gap='30'/>
                <use name='card' type='Card' xy='400,0'/>
                <use name='marker' type='Row' xy='400,500'/>
                <use name='note' type='Row' xy='400,850'/>
            </component>)");
        auto* page = Show("Page");
        auto* list = Child<ui::List>(page, "list");
        list->SetItemCount(20);
        lines = list->GetScrollPane();
        for (ui::Object* row : list->Children()) row->SetName("row");
        for (ui::Object* button : list->Children()) Tell(button);
        Tell(page->GetChild("card"));
        Tell(page->GetChild("marker"));
        page->GetChild("marker")->takesOnlyTaps = true;
        Tell(page->GetChild("note"));
        page->GetChild("note")->takesOnlyTaps = true;
    }

    void Tell(ui::Object* button) {
        button->onClick.Add(&stage, [this, button] { heard += button->Name() + " "; });
    }

    // Each finger in turn goes down and moves; then all are lifted.
    std::string OutcomeOf(const std::vector<Way>& ways) {
        Fingers& fingers = Fingers::Instance();
        const auto pixels = [](const Vector2& point) { return Vector2(point.x, 1080 - point.y); };
        FingerFilter scene;
        float moved = 0, zoomed = 1;
        const auto frame = [&] {
            moved += glm::length(Fingers::ScaledDelta(scene.Passed()));
            zoomed *= Fingers::PinchRatio(scene.Passed());
            Step(0.016f);
        };
        heard.clear();
        float before = lines->Position().y;
        for (const Way& way : ways) {
            Vector2 place = way.points.front();
            fingers.Down(way.finger, pixels(place));
            frame();
            for (const Vector2& next : way.points) {
                for (int i = 1; i <= 5; ++i) {
                    fingers.Move(way.finger, pixels(glm::mix(place, next, i / 5.0f)));
                    frame();
                }
                place = next;
            }
        }
        for (const Way& way : ways) fingers.Up(way.finger, pixels(way.points.back()));
        Step(0.1f, 20);
        if (std::abs(lines->Position().y - before) > 10) heard += "scrolled ";
        if (moved > 5) heard += "moved ";
        if (std::abs(zoomed - 1) > 0.1f) heard += "zoomed ";
        return heard;
    }

    std::string heard;
    ui::ScrollPane* lines;
};

TEST_F(GesturesTest, ATapIsNoDragAndADragNoTap) {
    const struct {
        const char* what;
        std::vector<Way> ways;
        std::string outcome;
        float glidesTo = 0;
    } gestures[] = {
        {"a tap", {{1, {{50, 25}}}}, "row "},
        {"a tap that is not quite still", {{1, {{50, 25}, {55, 33}}}}, "row "},
        {"a swipe on a row", {{1, {{50, 185}, {50, 85}}}}, "scrolled "},
        {"a swipe that begins between two rows", {{1, {{50, 145}, {50, 45}}}}, "scrolled "},
        {"a swipe that begins sideways", {{1, {{50, 185}, {75, 180}, {80, 60}}}}, "scrolled "},
        {"a swipe across a list", {{1, {{50, 25}, {290, 25}}}}, ""},
        {"a finger on a list that glides", {{1, {{50, 25}}}}, "", 900},
        {"a tap on a list that has nearly come to rest", {{1, {{50, 25}}}}, "row ", 328},
        {"a hurried tap on a large card", {{1, {{500, 200}, {560, 200}}}}, "card "},
        {"a swipe over a large card", {{1, {{500, 200}, {600, 200}}}}, ""},
        {"a tap while a thumb rests on the scene", {{1, {{1200, 800}}}, {2, {{500, 200}}}}, "card "},
        {"a tap while a strayed thumb rests there",
         {{1, {{1200, 800}, {1220, 800}}}, {2, {{500, 200}}}},
         "card moved "},
        {"two thumbs that tap", {{1, {{50, 25}}}, {2, {{500, 200}}}}, "row card "},
        {"two fingers that spread on a card", {{1, {{500, 200}}}, {2, {{700, 200}, {720, 200}}}}, ""},
        {"a tap on a marker", {{1, {{500, 525}}}}, "marker "},
        {"a drag from a marker", {{1, {{500, 525}, {560, 525}}}}, "moved "},
        {"a tap on a note over the scene", {{1, {{500, 875}}}}, "note "},
        {"a drag through a note", {{1, {{500, 875}, {560, 875}}}}, "moved "},
        {"a drag from a card to the scene", {{1, {{500, 300}, {500, 800}}}}, ""},
        {"a pinch with the thumb on a marker", {{1, {{500, 525}}}, {2, {{900, 525}, {1300, 525}}}}, "moved zoomed "},
        {"a drag over the scene", {{1, {{1200, 800}, {1400, 800}}}}, "moved "},
    };
    for (const auto& gesture : gestures) {
        SCOPED_TRACE(gesture.what);
        lines->SetPosition({0, 320});
        if (gesture.glidesTo > 0) lines->SetPosition({0, gesture.glidesTo}, true);
        if (gesture.glidesTo > 0) Step(0.016f, 2);
        EXPECT_EQ(OutcomeOf(gesture.ways), gesture.outcome);
    }
}

}  // namespace
