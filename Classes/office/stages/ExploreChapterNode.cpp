/*
 * Draws the row of chapter icons between two arrows and tells the owner when the chapter changes.
 * Icons and the onward arrow go through goToChapter, which lets only open chapters pass, while the
 * arrow back checks just the lower end. Both finish in setChapter, which stores the chapter,
 * redraws the icons and then calls back if asked to.
 */
#include "Classes/office/stages/ExploreChapterNode.h"

#include "Classes/data/records/battles/CStageInfo.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/data/tables/GameDataManager.h"
#include "Classes/office/kelMorOfficeLayer.h"
#include "Classes/office/stages/StageRules.h"
#include "engine/data/Format.h"

using namespace Office;

namespace {

constexpr int iconStep = 76;

int chapterCount() { return tables().getChapterDestoryCount(); }

}  // namespace

RefPtr<ExploreChapterNode> ExploreChapterNode::createWithChapter(int chapter) {
    return makeWith<ExploreChapterNode>(&ExploreChapterNode::initWithChapter, chapter);
}

bool ExploreChapterNode::initWithChapter(int chapter) {
    constexpr std::string_view arrow = "06_c-1_chap_next.png";
    chapter_ = chapter;
    setAnchor(Anchor::middle);
    // The count includes chapter 0, which has no icon. A count of 10 gives a width of 882 and nine
    // icons, from x = 137 to x = 745.
    setContentSize({static_cast<float>(122 + iconStep * chapterCount()), 57});
    SetButton(this, arrow, {this, &ExploreChapterNode::preChapter},
              {.name = "PreviousChapterButton", .x = 40, .z = OfficeZ::Panel});
    SetButton(this, arrow, {this, &ExploreChapterNode::nextChapter},
              {.name = "NextChapterButton", .x = width() - 40, .z = OfficeZ::Panel})
        ->setTurn({0, 180});
    addChild(chapterIcons_, OfficeZ::Panel);
    drawChapterIcons();
    return true;
}

void ExploreChapterNode::drawChapterIcons() {
    chapterIcons_->removeAllChildren();
    for (int chapter = 1; chapter < chapterCount(); ++chapter) {
        bool isOpen = chapter <= lastOpenChapter(*game().stageInfo);
        // Being open and being the current chapter each move the letter on by one: a closed
        // chapter gets "a", an open one "b" and the open current one "c". A closed chapter that is
        // on show gets "b".
        std::string look(1, static_cast<char>('a' + isOpen + (chapter == chapter_)));
        SetButton(chapterIcons_, formatted("06_c-1_chap%02d_%s.png", chapter, look),
                  {this, &ExploreChapterNode::ButtonChapterIcon},
                  {.name = formatted("Chapter%d", chapter),
                   .x = 137 + iconStep * (chapter - 1),
                   .y = height() / 2,
                   .tag = chapter})
            ->setEnabled(isOpen);
    }
}

void ExploreChapterNode::goToChapter(int chapter) {
    if (chapter >= 1 && chapter <= lastOpenChapter(*game().stageInfo)) setChapter(chapter, Notify::Yes);
}

void ExploreChapterNode::preChapter() {
    if (chapter_ > 1) setChapter(chapter_ - 1, Notify::Yes);
}

void ExploreChapterNode::setChapter(int chapter, Notify notify) {
    // The new chapter is stored before the icons are drawn, as they mark chapter_. Setting the
    // same chapter again ends here, without a redraw or a callback.
    if (std::exchange(chapter_, chapter) == chapter) return;
    drawChapterIcons();
    setVisible(true);
    if (notify == Notify::Yes) chapterChangedCallback(chapter);
}
