/*
 * Plays a talk page by page: each page is drawn anew with its figures, picture and paper, and its
 * lines are typed by a timer. The timer is also the state: while it is scheduled a touch completes
 * the line, otherwise NextButtonCB goes on to the next line, the next page or the end. page_ and
 * line_ say where the talk stands, and beginLine needs the text node that drawTalkBox has made.
 */
#include "Classes/onboarding/TalkBox.h"

#include "Classes/common/drawing/Buttons.h"
#include "Classes/common/drawing/Drawing.h"
#include "Classes/common/drawing/Figures.h"
#include "Classes/common/sound/Sounds.h"
#include "Classes/common/texts/CLocalizable.h"
#include "Classes/data/state/CGlobalData.h"
#include "engine/data/Utf.h"
#include "engine/draw/Shapes.h"
#include "engine/draw/Sprite.h"
#include "engine/scene/Actions.h"
#include "engine/scene/Director.h"
#include "engine/skeleton/Skeleton.h"
#include "engine/text/RichText.h"

namespace {

constexpr std::string_view typing = "TalkUpdate";
constexpr int boxZ = 5002;
constexpr Vec2 boxMiddle{MidX, 136};
constexpr TextStyle nameStyle{.size = 30, .color = {128, 57, 10}};

/// None when the page names no such figure.
Skeleton* drawSpeaker(Node* parent, const Value& page, std::string_view role, std::string_view faceKey) {
    std::string name(page[role].text());
    // A name that starts with the role's own key, such as "NPC", stands for the aide.
    if (name.starts_with(role)) name = "npc_aide";
    RefPtr<Skeleton> figure = name.size() < 4 ? nullptr : getSkeleton(name);
    if (!figure) return nullptr;
    drawSprite(parent, figure, {.x = MidX, .y = 0});
    figure->play(0, "normal", true);
    // Played on the same track, so the face takes over from "normal", which remains when the page
    // names none.
    if (page.has(faceKey)) figure->play(0, page[faceKey].text(), true);
    return figure;
}

/// Four mirrored quarters. Answers the upper left one, on which the others hang.
Node* drawPaper(Node* parent) {
    constexpr std::string_view quarter = "ui_tut_bg.png";
    // Anchored by its lower right corner, this quarter ends exactly at the paper's middle, and the
    // others are placed from its size.
    Node* box =
        drawSprite(parent, quarter, {.x = boxMiddle.x, .y = boxMiddle.y, .z = boxZ, .anchor = Anchor::bottomRight});
    for (auto [right, below] : {std::pair{true, false}, {false, true}, {true, true}}) {
        Sprite* mirrored =
            drawSprite(box, quarter,
                       {.x = right ? box->width() : 0, .y = below ? -box->height() : 0, .anchor = Anchor::bottomLeft});
        mirrored->setFlipX(right);
        mirrored->setFlipY(below);
    }
    return box;
}

// Relies on the order of the enum: Spanish and whatever follows it count as long.
bool hasLongWords(Language language) { return language == Language::English || language >= Language::Spanish; }

}  // namespace

RefPtr<TalkBox> TalkBox::create(const Value& pages, Callback<void()> done) {
    auto box = make<TalkBox>();
    box->init(pages, std::move(done));
    return box;
}

bool TalkBox::init(const Value& pages, Callback<void()> done) {
    pages_ = pages;
    done_ = std::move(done);
    setName("TalkBox");
    // An empty talk ends through the same method as a full one, but later, so that the caller has
    // its box before done runs.
    if (pages_.empty())
        Director::runLater(this, &TalkBox::NextButtonCB);
    else
        drawTalkBoxGuide();
    return true;
}

void TalkBox::drawTalkBoxGuide() {
    removeAllChildren();
    addChild(ColorLayer::create({0, 0, 0, 100}, {Width, Height + deepestDrop}));
    drawSpeakers();
    if (std::string_view picture = page()["AddonImage"].text(); picture.size() > 4)
        drawSprite(this, picture, {.x = Width - MidX / 2 - 100, .y = MidY + 80, .z = 1});
    drawTalkBox();
    beginLine();
}

void TalkBox::drawSpeakers() {
    Skeleton* first = drawSpeaker(this, page(), "NPC", "NPCface");
    Skeleton* second = drawSpeaker(this, page(), "EnemyNPC", "Enemyface");
    // The silent figure is darkened, and only when there are two: with TalkNPC at 0 that is the
    // second.
    if (first && second) (page()["TalkNPC"].toInt() == 0 ? second : first)->setColor({150, 150, 150});
}

void TalkBox::drawTalkBox() {
    Node* box = drawPaper(this);
    Node* plate = drawSprite(box, "ui_tut_name_tag.png", {.x = box->width() * 0.32f, .y = box->height() - 20});
    _putStr(plate, center, 34, localizable(page()["name"].text()), nameStyle);
    drawSprite(this, "ui_tut_next_btn.png", {.x = Width - 80, .y = 135, .z = boxZ})
        ->run(act::forever(act::sequence({act::moveBy(0.5f, {-15, 0}), act::moveBy(0.5f, {15, 0})})));

    auto face = Node::create();
    // The box is one quarter of the paper, so twice its width and height make the whole paper
    // touchable.
    face->setContentSize({box->width() * 2, box->height() * 2});
    SetButton(this, face, nullptr, nullptr, {this, &TalkBox::NextButtonCB},
              {.name = "TalkButton", .x = boxMiddle.x, .y = boxMiddle.y, .z = boxZ});

    const bool isSmall = hasLongWords(CLocalizable::getInstance()->language());
    text_ = _putStrRich(box, box->width() - 35, -15, "",
                        {.size = isSmall ? 24 : 28, .color = {91, 57, 13}, .align = Align::Left},
                        {box->width() * 1.6f, box->height() * 1.2f});
    text_->setAnchor(Anchor::middle);
    text_->setName("TalkRichText");
    text_->setLineSpacing(isSmall ? -4 : 0);
}

void TalkBox::beginLine() {
    const Value& lines = page()["contents"];
    // A page without lines types an empty text, which the first tick finds complete.
    words_ = lines.empty() ? "" : localizable(lines[line_].text());
    typed_ = 0;
    text_->setText("");
    schedule(typing, 0.01f, {this, &TalkBox::type});
}

void TalkBox::type() {
    // After a touch typed_ already has the full length and goes one past it here, so this relies
    // on firstCharacters stopping at the end.
    std::string_view shown = Utf::firstCharacters(words_, ++typed_);
    text_->setText(markUp(shown));
    // Sizes are in bytes, but what is shown is the beginning of the words, so equal sizes mean
    // that the line is complete.
    if (shown.size() == words_.size()) unschedule(typing);
}

std::string TalkBox::markUp(std::string_view line) {
    std::string text;
    // Going byte by byte does not split a letter, as the three signs are ASCII and do not occur
    // inside longer UTF-8 characters. "a_[b]" becomes an a, a line break and a large red b.
    for (char letter : line) {
        if (letter == '[')
            text += "<size=30><color=0XFF0000FF>";
        else if (letter == ']')
            text += "</color></size>";
        else
            text += letter == '_' ? '\n' : letter;
    }
    return text;
}

void TalkBox::NextButtonCB() {
    if (isScheduled(typing)) {
        // The next tick then shows the whole line and stops the timer itself.
        typed_ = Utf::length(words_);
        return;
    }
    // Once the talk has ended, further touches do nothing.
    if (!done_) return;
    game().PlayEffect(Effect::Button);
    // With three lines, line_ goes to 1 and 2 here; at 3 the page is over and counting starts
    // again at 0.
    if (++line_ < std::ssize(page()["contents"].items())) return beginLine();
    line_ = 0;
    if (++page_ < std::ssize(pages_.items())) return drawTalkBoxGuide();
    // Emptied before the call, so that done cannot run a second time.
    std::exchange(done_, {})();
}
