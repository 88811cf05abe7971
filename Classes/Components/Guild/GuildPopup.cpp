#include "Classes/Components/Guild/GuildPopup.h"

#include "Classes/Components/Guild/GuildLooks.h"
#include "Classes/common/sound/Sounds.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/office/kelMorOfficeLayer.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Widgets.h"

using namespace Office;

namespace GuildLayer {

bool GuildPopup::initWithLayout(std::string_view layout) {
    setName(layout);
    if (!CPopupLayer::init()) return false;
    bindCancelButtons(this);
    return true;
}

RefPtr<Node> GuildPopup::createRootNode() const { return Layouts::load(name()); }

Node* GuildPopup::addFrame(std::string_view layout, std::string_view title) {
    Node* frame = addBackground(this, layout);
    Layouts::part<TextWidget>(frame, "TitleText")->setText(title);
    if (frame) bindCancelButtons(frame);
    return frame;
}

void GuildPopup::bindCancelButtons(Node* root) {
    for (std::string_view name : {"CloseButton", "CancelButton"})
        if (auto* button = root->findBelow<Button>(name))
            button->setClickHandler({this, &GuildPopup::didTouchCancelButton});
}

void GuildPopup::showOnOffice(BackCode code) { show(&office(), OfficeZ::Alert, code); }

void GuildPopup::didTouchCancelButton() {
    game().PlayEffect(Effect::Close);
    close();
}

}  // namespace GuildLayer
