/*
 * Builds three popups about the attributes of an army: the question before a roll, the notice for
 * a closed slot and the list of all attributes. Each create() runs an init that loads a layout and
 * fills its named parts, and fails if the layout is missing. The roll itself does not happen here:
 * the first popup only shows price and stock and calls back when the player agrees.
 */
#include "Classes/office/detail/AttributePopups.h"

#include "Classes/common/drawing/Drawing.h"
#include "Classes/common/drawing/LayoutParts.h"
#include "Classes/common/sound/Sounds.h"
#include "Classes/common/texts/CLocalizable.h"
#include "Classes/common/texts/GameNumbers.h"
#include "Classes/common/texts/GameStrings.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/data/tables/CardValues.h"
#include "Classes/data/tables/TableIds.h"
#include "Classes/office/armies/ArmyPanel.h"
#include "Classes/office/detail/CAttributeNode.h"
#include "Classes/office/detail/DetailRules.h"
#include "engine/text/RichText.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Widgets.h"

using namespace Office;

namespace DetailLayer {

namespace {

constexpr TextStyle messageStyle{.size = 28, .color = {222, 200, 136}};

// During the guide the roll is shown as free, and in crests of the player's own civilisation if he
// has one: civilisation 2 gives resource 5. With a count of 0 the stock is always enough, so the
// popup does not turn red. This changes only what is shown; rollPriceOf() is untouched.
RollPrice shownPriceOf(const CArmyData& army, int slot) {
    constexpr int crestsBeforeAsia = 3;
    RollPrice price = rollPriceOf(army, slot);
    if (!isGuideAt(attributeGuide)) return price;
    bool hasCivil = game().civil >= Civil::Asia && game().civil <= Civil::America;
    return {.resourceId = hasCivil ? game().civil + crestsBeforeAsia : price.resourceId, .count = 0};
}

/// Each language names the four things in its own order.
std::string rollQuestion(const CArmyData& army, int slot, RollPrice price) {
    using enum Language;
    _AMRY_DATA_INFO stats = game().GetArmyInfo(army.armyId, army.grade, army.level);
    // Decides how the means of payment is named: crests by their civilisation, anything else by
    // the name in the resource table. Nobles fall under the second even if they have a
    // civilisation.
    bool paysCrests =
        army.grade <= lastNormalGrade && stats.activeCivil >= Civil::Asia && stats.activeCivil <= Civil::America;
    std::string pattern = localizable("CAttributeUseLayer_004"), count = CommaNumber(price.count);
    std::string means = paysCrests ? getCivilString(stats.activeCivil)
                                   : localizable(tables().getResourceData(price.resourceId)["name"].text());

    Language language = CLocalizable::getInstance()->language();
    // The arguments must follow the placeholders of the translated pattern, so a translation that
    // reorders them needs its branch here. A language added behind Indonesian gets the English
    // order by itself; those not named take the order at the end.
    if (language == Spanish || language == Portuguese)
        return formatted(pattern, count, means, slotNumeral(slot), stats.armyName);
    if (language == English || language >= Indonesian)
        return formatted(pattern, count, means, stats.armyName, slotNumeral(slot));

    constexpr std::string_view crestInKorean = "문장";
    std::string question = formatted(pattern, stats.armyName, slotNumeral(slot), means, count);
    // The Korean pattern has the word for crest built in, which is wrong for other means of
    // payment, so its first occurrence is cut out. Position and length both count bytes, so the
    // whole word goes. Texts without the word stay as they are.
    if (size_t at = question.find(crestInKorean); !paysCrests && at != std::string::npos)
        question.erase(at, crestInKorean.size());
    return question;
}

}  // namespace

// ---- The roll

RefPtr<CAttributeUseLayer> CAttributeUseLayer::create(const CArmyData* army, int slot, Callback<void()> confirmed) {
    auto popup = makeWith<CAttributeUseLayer>(&CAttributeUseLayer::initWithSlot, army, slot);
    // Can be set after the init, as nothing before a touch on OK uses it.
    popup->confirmed_ = std::move(confirmed);
    return popup;
}

bool CAttributeUseLayer::initWithSlot(const CArmyData* army, int slot) {
    if (!initWithLayout("AttributeUseLayer")) return false;
    RollPrice price = shownPriceOf(*army, slot);
    int owned = game().GetResource(price.resourceId);
    _putStrRich(this, MidX, 420, rollQuestion(*army, slot, price), messageStyle, {750})->setAnchor(Anchor::middle);
    part<Sprite>("CivilSprite")->setFrame(GetPicture(tables().getResourceData(price.resourceId)["img"].text()));
    showText(this, "CivilText", formatted(localizable("CLimitBreakLayer_001"), CommaNumber(owned)));

    TextWidget* priceText = showNumber(this, "PriceText", price.count);
    auto* ok = part<Button>("OKButton");
    ok->setClickHandler({this, &CAttributeUseLayer::didTouchOKButton});
    // The handler is already set at this point, and what follows changes colours only. A grey
    // button still answers a touch and calls confirmed_().
    if (owned >= price.count) return true;
    priceText->setColor({255, 0, 0});
    ok->setColor({128, 128, 128});
    return true;
}

void CAttributeUseLayer::didTouchOKButton() {
    game().PlayEffect(Effect::Button);
    // Closes first, so that confirmed_() runs when this popup is already on its way out.
    close();
    confirmed_();
}

// ---- A closed slot

RefPtr<CAttributeAlertLayer> CAttributeAlertLayer::create(int slot) {
    return makeWith<CAttributeAlertLayer>(&CAttributeAlertLayer::initWithSlot, slot);
}

bool CAttributeAlertLayer::initWithSlot(int slot) {
    // Read by the slot, which counts from 0: slot 0 names C, slot 5 names SSS. A slot outside this
    // range must not get here.
    constexpr std::string_view gradeLetters[attributeSlots] = {"C", "B", "A", "S", "SS", "SSS"};
    if (!initWithLayout("AttributeAlertLayer")) return false;
    // There is nothing to agree to, so OK does the same as cancel.
    part<Button>("OKButton")->setClickHandler({this, &CAttributeAlertLayer::didTouchCancelButton});
    std::string line = formatted(localizable("CAttributeAlertLayer_000"), slotNumeral(slot), gradeLetters[slot]);
    std::string message = formatted(localizable("AttributeAlertLayer_001"), "<color=0xff2323ff>" + line + "</color>");
    // Comes after the texts are joined, so quotation marks vanish from the inserted line as well
    // as from the message around it.
    std::erase(message, '"');
    _putStrRich(this, 635, 400, message, messageStyle, {740}, 10)->setAnchor(Anchor::middle);
    return true;
}

// ---- All of them

RefPtr<CAttributeListLayer> CAttributeListLayer::create() {
    return makeWith<CAttributeListLayer>(&CAttributeListLayer::initWithAttributes);
}

bool CAttributeListLayer::initWithAttributes() {
    if (!initWithLayout("AttributeListLayer")) return false;
    auto placeOf = [this](std::string_view name) { return part(name)->position(); };
    // The layout holds three markers: the first entry, its right neighbour and the one below.
    // Their distances give the steps, so the grid can be changed in the layout alone.
    float stepX = placeOf("RightNode").x - placeOf("BaseNode").x;
    float stepY = placeOf("BaseNode").y - placeOf("BottomNode").y;
    // Two entries share a row and an odd one gets a row to itself: 5 entries make 3 rows.
    float height = stepY * static_cast<float>((tables().getAttributeData().size() + 1) / 2);
    auto* list = part<ScrollView>("ScrollView");
    list->setInnerSize({list->width(), height});

    for (int index = 0; const auto& [id, row] : tables().getAttributeData().entries()) {
        RefPtr<Node> entry = Layouts::load("AttributeNode");
        // Without the layout for an entry none of them can be drawn, but the popup still opens.
        if (!entry) break;
        Layouts::part<Sprite>(entry, "IconSprite")->setFrame(GetPicture(attributeIcon(Value(id).toInt())));
        scaleToUIText(showText(entry, "EffectText", localizable(row["Effect"].text())), {280, 40}, 2);
        showText(entry, "DescriptionText", localizable(row["Contents"].text()));
        // Even entries stand left, odd ones right, and rows go down from the top. Entry 3 is in
        // the right column of the second row, at stepX and height - stepY.
        entry->setPosition(stepX * static_cast<float>(index % 2), height - stepY * static_cast<float>(index / 2));
        list->addChild(entry);
        ++index;
    }
    return true;
}

}  // namespace DetailLayer
