// Checks how positions, rows and grids place the children, and how they react to changes.
#include "engine/ui/group.h"
#include "engine/ui/progress_bar.h"
#include "engine/ui/text.h"
#include "engine/ui/ui_test.h"

using LayoutTest = UiTest;

namespace {
Rect PlaceOf(const ui::Component* parent, const char* name) {
    const ui::Object* child = parent->GetChild(name);
    return {child->X(), child->Y(), child->Width(), child->Height()};
}
}  // namespace

TEST_F(LayoutTest, DistancesToTheEdgesAreKept) {
    AddPackage(R"(
        <component name='Window' size='400,300'>
            <graph name='all' fill='yes'/>
            <graph name='corner' size='50,40' right='10' bottom='20'/>
            <graph name='bar' height='30' left='20' right='30' top='5'/>
            <graph name='middle' size='100,50' center='0' middle='10'/>
            <graph name='anchored' size='40,40' pivot='0.5,0.5' anchor='yes' right='0' top='0'/>
        </component>)");
    auto* window = Show("Window");
    window->SetSize(600, 400);
    EXPECT_EQ(PlaceOf(window, "all"), (Rect{0, 0, 600, 400}));
    EXPECT_EQ(PlaceOf(window, "corner"), (Rect{540, 340, 50, 40}));
    EXPECT_EQ(PlaceOf(window, "bar"), (Rect{20, 5, 550, 30}));
    EXPECT_EQ(PlaceOf(window, "middle"), (Rect{250, 185, 100, 50}));
    EXPECT_EQ(PlaceOf(window, "anchored"), (Rect{580, 20, 40, 40}));
}

TEST_F(LayoutTest, RowsShareTheRoomAndCloseGaps) {
    AddPackage(R"(
        <component name='Bar' size='400,100'>
            <row name='row' left='0' right='0' top='10' height='80' gap='10' pad='10' align='center'>
                <graph name='a' size='50,20'/>
                <column name='column' grow='1' gap='5'> <graph name='b' size='30,20'/> <graph name='c' size='30,10' grow='1'/> </column>
                <graph name='d' size='40,40' grow='3'/>
            </row>
        </component>)");
    auto* bar = Show("Bar");
    EXPECT_EQ(bar->ChildCount(), 4);  // rows are no children
    EXPECT_EQ(PlaceOf(bar, "a"), (Rect{10, 40, 50, 20}));
    EXPECT_EQ(PlaceOf(bar, "b"), (Rect{70, 20, 30, 20}));
    EXPECT_EQ(PlaceOf(bar, "c"), (Rect{70, 45, 30, 35}));
    EXPECT_EQ(PlaceOf(bar, "d"), (Rect{157.5f, 30, 232.5f, 40}));
    bar->GetChild("a")->SetVisible(false);
    EXPECT_EQ(PlaceOf(bar, "b").x, 10);
    bar->SetWidth(500);
    EXPECT_EQ(PlaceOf(bar, "d").Right(), 490);

    ui::Group* row = bar->GetChildGroup("row");
    row->SetVisible(false);
    EXPECT_FALSE(bar->GetChild("c")->IsActiveInHierarchy());
    row->SetY(30);  // moves the whole row
    EXPECT_EQ(PlaceOf(bar, "b").y, 40);
    bar->GetChild("b")->SetPosition(5, 5);  // removes it from its column
    bar->SetWidth(600);
    EXPECT_EQ(PlaceOf(bar, "b"), (Rect{5, 5, 30, 20}));
}

TEST_F(LayoutTest, AGridPlacesItsChildrenAndFitsTheirSize) {
    AddPackage(R"(
        <component name='Grid' size='400,100'>
            <grid name='grid' xy='10,10' columns='2' gap='4'>
                <graph name='a' size='50,20'/> <graph name='b' size='30,30'/> <graph name='c' size='30,20'/>
            </grid>
        </component>)");
    auto* component = Show("Grid");
    EXPECT_EQ(component->GetChildGroup("grid")->Size(), Vector2(104, 64));
    EXPECT_EQ(PlaceOf(component, "b"), (Rect{64, 10, 30, 30}));
    EXPECT_EQ(PlaceOf(component, "c"), (Rect{10, 44, 30, 20}));
}

TEST_F(LayoutTest, ATextShrinksALittleToKeepAWordWhole) {
    AddPackage(R"(
        <component name='Page' size='600,400'>
            <text name='free' text='Thunderhead'/> <text name='boxed' size='60,300' shrink='yes' text='Thunderhead'/>
        </component>)");
    auto* page = Show("Page");
    const Vector2 word = page->GetChild("free")->Size();
    auto* boxed = Child<ui::Text>(page, "boxed");
    boxed->SetWidth(word.x * 0.9f);
    EXPECT_LE(boxed->TextSize().y, word.y);
    boxed->SetWidth(word.x * 0.5f);
    EXPECT_GT(boxed->TextSize().y, word.y);
    boxed->SetText("Thunderhead ahead");
    boxed->SetSize({word.x * 0.95f, word.y * 2});
    EXPECT_GT(boxed->TextSize().x, word.x * 0.85f);  // shrinks less than it would for three lines
}

TEST_F(LayoutTest, TextsGrowWithTheirContent) {
    AddPackage(R"(
        <component name='Page' size='600,400'>
            <column left='0' right='0' top='0' height='400' align='fill'>
                <text name='story' text='one'/> <text name='below' text='two'/>
            </column>
            <text name='right' right='10' bottom='10' text='9'/>
            <text name='small' size='60,40' shrink='yes' wrap='no'/>
            <text name='narrow' width='60' shrink='yes' wrap='no'/>
        </component>)");
    auto* page = Show("Page");
    const float oneLine = page->GetChild("below")->Y();
    EXPECT_GT(oneLine, 10);
    page->GetChild("story")->SetText(
        "A story that is long enough to need more than one line of the column it stands in.");
    EXPECT_GT(page->GetChild("below")->Y(), oneLine * 1.9f);
    auto* number = page->GetChild("right");
    const float width = number->Width();
    number->SetText("99999");
    EXPECT_GT(number->Width(), width * 3);
    EXPECT_NEAR(number->X() + number->Width(), 590, 0.01);
    for (const char* name : {"small", "narrow"}) {
        auto* small = Child<ui::Text>(page, name);
        small->SetText("too long for it");
        EXPECT_LE(small->TextSize().x, 60) << name;
    }
}

TEST_F(LayoutTest, AResizedProgressBarKeepsItsValue) {
    AddPackage(R"(
        <component name='Bar' size='400,28' kind='bar'><graph name='bar' left='4' right='4' top='4' bottom='4'/></component>
        <component name='Box' size='800,100'><use name='progress' type='Bar' left='0' right='0'/></component>)");
    auto* box = Show("Box");
    auto* progress = Child<ui::ProgressBar>(box, "progress");
    const ui::Object* bar = progress->GetChild("bar");
    EXPECT_EQ(bar->Width(), 0);
    progress->SetValue(50);
    EXPECT_EQ(bar->Width(), 396);
    box->SetWidth(1000);
    EXPECT_EQ(bar->Width(), 496);
}
