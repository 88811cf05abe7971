/*
 * Builds three pages of interface parts: single widgets, long lists, and a layout loaded by name.
 * On the first page the handlers report into one shared label, so a press can be seen to arrive.
 * The table on the second page asks its own layer for rows and reuses those that scrolled away.
 * The third page fills in a loaded layout and plays its movement when the page is entered.
 */
#include "desktop/gallery/Pages.h"
#include "engine/data/Format.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Menu.h"
#include "engine/ui/TableView.h"
#include "engine/ui/Widgets.h"

RefPtr<Layer> widgetsPage() {
    auto page = Layer::create();
    // Made first because the handlers below write into it. They hold a bare pointer, so the label
    // must live as long as they can be called; it hangs on the same page as the widgets.
    auto told = Label::create("Press something.", "", 24);
    told->setPosition(640, 60);
    page->addChild(told);

    addCaption(page, "buttons: usual, disabled, with a pressed picture", {300, 500});
    auto button = Button::create("button.png");
    // The middle is the part that stretches; the border around it keeps its size when the button
    // grows to 180 by 64.
    button->setMiddle({16, 16, 16, 16});
    button->setTitle("Attack");
    button->setContentSize({180, 64});
    button->setPosition(120, 570);
    button->setClickHandler({told, [told = told.get()] { told->setText("To arms!"); }});
    page->addChild(button);
    auto disabled = Button::create("button.png", "", "button_off.png");
    disabled->setMiddle({16, 16, 16, 16});
    disabled->setTitle("Sold out");
    disabled->setContentSize({180, 64});
    disabled->setPosition(320, 570);
    disabled->setEnabled(false);
    page->addChild(disabled);
    auto pressed = Button::create("button.png", "button_down.png");
    pressed->setContentSize({64, 64});
    pressed->setPosition(460, 570);
    page->addChild(pressed);

    addCaption(page, "check boxes", {700, 500});
    for (int i = 0; i < 2; ++i) {
        auto check = CheckBox::create("check.png", "tick.png");
        check->setChecked(i == 0);
        check->setPosition(670 + 60 * static_cast<float>(i), 570);
        // The text is right only if the box has changed its state before it calls the handler. The
        // box stores this handler itself, so a counted reference to the box in here would keep it
        // alive for good.
        check->setClickHandler({told, [told = told.get(), check = check.get()] {
                                    told->setText(check->isChecked() ? "Ticked." : "No longer ticked.");
                                }});
        page->addChild(check);
    }

    addCaption(page, "loading bars", {1000, 500});
    // Both bars stand at 65 percent; the second, lower one fills from the right.
    for (int i = 0; i < 2; ++i) {
        auto bar = LoadingBar::create("bar.png", 65);
        bar->setFromRight(i == 1);
        bar->setPosition(1000, 590 - 40 * static_cast<float>(i));
        page->addChild(bar);
    }

    addCaption(page, "slider", {220, 330});
    auto slider =
        Slider::create(Sprite::fromFrame("track.png"), Sprite::fromFrame("bar.png"), Sprite::fromFrame("thumb.png"));
    slider->setRange(0, 100);
    // The range comes first, so that 40 is measured against 0 to 100.
    slider->setValue(40);
    slider->setPosition(220, 390);
    // Set after the starting value, so that setting it cannot overwrite the label's first text.
    // The cast drops the fraction: 40.9 reads as "40 men".
    slider->setHandler(
        {told, [told = told.get()](Slider* s) { told->setText(formatted("%d men", static_cast<int>(s->value()))); }});
    page->addChild(slider);

    // The game's own buttons are menu items, one to a menu, whose faces are any nodes.
    addCaption(page, "menu items: plain, disabled, toggle", {700, 330});
    auto item =
        MenuItemSprite::fromPicture("shield.png", {told, [told = told.get()] { told->setText("The shield."); }});
    auto off = MenuItemSprite::fromPicture("shield.png");
    off->setColor({120, 120, 120});
    off->setEnabled(false);
    std::vector<RefPtr<MenuItem>> states{MenuItemSprite::fromPicture("check.png"),
                                         MenuItemSprite::fromPicture("coin.png")};
    auto toggle = MenuItemToggle::create(states);
    auto menu = Menu::create({item, off, toggle});
    // Places the items the menu already has, with gaps of 20, so it follows their creation.
    menu->alignHorizontally(20);
    menu->setPosition(700, 400);
    page->addChild(menu);

    addCaption(page, "images of any size", {1060, 330});
    auto image = ImageView::create("panel.png");
    image->setMiddle({20, 20, 20, 20});
    image->setContentSize({240, 80});
    image->setPosition(1060, 400);
    page->addChild(image);
    return page;
}

namespace {

/// A list of a thousand rows, of which only the visible ones exist. It is its own source, as screens usually are.
class Ranking : public Layer, public TableSource, public TableDelegate {
public:
    // The layer is source and delegate of its own child table. Both are known before reload(),
    // which needs the source for the rows. Virtual calls made from here reach the versions in this
    // class, not those of a class derived from it.
    Ranking() {
        auto table = TableView::create(this, {360, 480});
        table->setDelegate(this);
        table->setOrder(TableView::Order::TopDown);
        table->setPosition(40, 120);
        addChild(table);
        table->reload();
        // Moves the rows up by 250, past three whole rows of 70 and 40 of the fourth, so that the
        // list opens with a row cut at the top. It needs the offset that is valid after reload().
        table->setOffset(table->offset() + Vec2{0, 250});
    }

    int numberOfCells(TableView*) override { return 1000; }
    // The rows add up to a height of 70,000, but a view of 480 touches eight of them at most.
    Size cellSize(TableView*, int) override { return {360, 70}; }
    RefPtr<TableCell> cellAt(TableView* table, int index) override {
        // A row that went out of sight is used again, with all that is in it.
        RefPtr<TableCell> cell = table->usedCell();
        // No row is free for reuse, so a new one is built with the parts that stay the same for
        // all indexes.
        if (!cell) {
            cell = TableCell::create();
            auto back = NineSlice::create("slot.png", {12, 12, 36, 36});
            // 4 less than the cell each way, which leaves a gap between rows. The empty anchor
            // puts the picture's lower left corner at the cell's origin.
            back->setContentSize({356, 66});
            back->setAnchor({});
            cell->addChild(back);
            auto text = Label::create("", "", 24);
            text->setAnchor({0, 0.5f});
            text->setPosition(20, 33);
            cell->addChild(text, 1, "Text");
        }
        // Stands outside the branch because a reused row still carries its old text. Index 15
        // gives "16. Sir Knight 5", as 15 * 7 is 105.
        cell->child<Label>("Text")->setText(formatted("%d. Sir Knight %d", index + 1, index * 7 % 100));
        return cell;
    }
    // The touch is stored nowhere but in this text, so it is gone once the row is filled again.
    void cellTouched(TableView*, TableCell* cell) override { cell->child<Label>("Text")->setText("Touched"); }
};

}  // namespace

RefPtr<Layer> listsPage() {
    auto page = make<Ranking>();
    addCaption(page, "a table of 1,000 rows", {220, 95});

    addCaption(page, "a scroll view, pulled beyond its top", {640, 95});
    auto scroll = ScrollView::create({360, 480});
    scroll->setPosition(460, 120);
    scroll->setInnerSize({360, 1000});
    // Ten rows of five fill the inner height of 1000, from y 950 down to 50; every seventh
    // picture, starting with the first, is a shield.
    for (int i = 0; i < 50; ++i) {
        auto coin = Sprite::fromFrame(i % 7 ? "coin.png" : "shield.png");
        coin->setPosition(36 + 72 * static_cast<float>(i % 5), 950 - 100 * static_cast<float>(i / 5));
        scroll->addChild(coin);
    }
    // The smallest offset shows the top of the content, so going 60 below it opens a gap there.
    scroll->setOffset(scroll->minOffset() - Vec2{0, 60});
    page->addChild(scroll);

    addCaption(page, "a list of entries of different heights", {1060, 95});
    auto list = ListView::create({360, 480});
    list->setPosition(880, 120);
    list->setMargin(10);
    for (int i = 1; i <= 12; ++i) {
        auto button = Button::create("button.png");
        button->setMiddle({16, 16, 16, 16});
        button->setTitle(formatted("Entry %d", i));
        // The heights repeat as 75, 100 and 50. The twelve entries come to 900 without margins,
        // more than the 480 in view, so the list can scroll.
        button->setContentSize({340, static_cast<float>(50 + i % 3 * 25)});
        list->append(button);
    }
    page->addChild(list);
    return page;
}

RefPtr<Layer> layoutPage() {
    auto page = Layer::create();
    addCaption(page, "Reward.layout, with its parts filled in and its movement played", {640, 120});
    RefPtr<Node> reward = Layouts::load("Reward");
    // If the layout cannot be loaded, the page shows its caption alone.
    if (!reward) return page;

    int day = 0;
    // The parts get 100, 200, 300 and so on in the order in which they are found. Each needs a
    // "CountText" of its own, as the result is used unchecked.
    for (Node* node : Layouts::parts<Node>(reward, "DayNode"))
        Layouts::part<TextWidget>(node, "CountText")->setText(formatted("%d", ++day * 100));
    reward->setPosition(320, 180);
    page->addChild(reward);
    // The movement starts when the page is entered, not while it is being built, when nobody could
    // see it.
    page->setOnEnter({reward, [reward = reward.get()] { Timeline::of(reward)->play("Show"); }});
    return page;
}
