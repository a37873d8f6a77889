// Positions of a battle's texts between the ships' bars.
#include "ui/battle/text_places.h"

#include "engine/ui/ui_test.h"

namespace {

struct TextPlaces : UiTest {
    TextPlaces() {
        screen->SetSize(1000, 600);
        stage.Root().AddChild(screen);
    }
    const ui::Object* AddText(float x, float y, const Rect& bar) {
        auto* text = ui::Make<ui::Object>();
        text->SetSize(120, 40);
        text->SetPosition(x, y);
        screen->AddChild(text);
        texts.push_back({text, bar});
        return text;
    }
    Rect PlaceOf(const ui::Object* text) const { return text->TransformRect(text->Bounds(), *screen); }

    ui::Component* screen = ui::Make<ui::Component>();
    BattleTextPlaces places{*screen};
    std::vector<BattleTextPlaces::Text> texts;
};

TEST_F(TextPlaces, ANewTextCoversNeitherBarsNorOlderTexts) {
    const Rect bar{380, 270, 180, 60};
    const ui::Object* first = AddText(400, 335, bar);
    places.Update(texts, {bar}, {});
    EXPECT_EQ(PlaceOf(first), (Rect{400, 335, 120, 40}));

    const ui::Object *second = AddText(400, 320, bar), *atTheEdge = AddText(-50, 590, {}),
                     *gone = AddText(-500, 300, {});
    places.Update(texts, {bar}, {{0, 500, 80, 100}});
    EXPECT_EQ(PlaceOf(first), (Rect{400, 335, 120, 40}));
    EXPECT_EQ(PlaceOf(second), (Rect{400, 375, 120, 40}));
    EXPECT_EQ(PlaceOf(atTheEdge), (Rect{80, 560, 120, 40}));
    EXPECT_EQ(PlaceOf(gone).x, -500);
}

TEST_F(TextPlaces, ATextStandsNearerToItsOwnShipsBarThanToAnother) {
    const Rect own{400, 200, 180, 60}, other{400, 310, 180, 60};
    AddText(430, 262, own);
    const ui::Object* second = AddText(430, 262, own);
    places.Update(texts, {own, other}, {});
    EXPECT_EQ(PlaceOf(second), (Rect{430, 160, 120, 40}));  // and not below the other bar
}

TEST_F(TextPlaces, AMovingBarPushesATextAside) {
    const Rect own{380, 235, 180, 60};
    const ui::Object* text = AddText(400, 300, own);
    float last = 400;
    for (float x = 100; x <= 400; x += 5) {
        places.Update(texts, {own, {x, 296, 180, 80}}, {});
        EXPECT_EQ(PlaceOf(text).x, std::max(x + 180, 400.0f));
        EXPECT_LE(PlaceOf(text).x - last, 5);
        last = PlaceOf(text).x;
    }
    places.Update(texts, {own}, {});
    EXPECT_EQ(PlaceOf(text).x, last);

    texts[0].text->SetPosition(500, 300);  // the camera moves
    places.Update(texts, {{480, 235, 180, 60}}, {});
    EXPECT_EQ(PlaceOf(text), (Rect{500, 300, 120, 40}));
}

}  // namespace
