#pragma once

#include "Classes/app/BackKeyTarget.h"
#include "Classes/data/records/battles/FormationRecords.h"
#include "engine/scene/Layer.h"

class Button;
class SummonLights;

namespace FormationLayer {

/// In which order the defenders are called into the battle: twenty places, each with a slot of the team or free. An
/// army may come again and again, a noble only once.
class CSummonSequenceLayer : public Layer, public BackKeyTarget {
public:
    static RefPtr<CSummonSequenceLayer> create(CArmyFormationInfo* formation);
    CSummonSequenceLayer();
    ~CSummonSequenceLayer() override;
    bool init(CArmyFormationInfo* formation);

    /// Back to the formation, after a question if something would be lost.
    void didPressBackKey() override;
    /// Back to the order as it was found, or last saved here.
    void dropChanges() { formationInfo_->summonSequence = kept_; }

private:
    void onTouchSlotButton(int slot);
    void onTouchSequenceButton(int place);
    void onTouchAllCancelButton();
    void onTouchAutoSaveButton();
    void onTouchSaveButton();
    void didSave(bool accepted);
    void ask(std::string_view textKey, Callback<void()> yes);
    void offerToArrange();

    bool isEmptySummonSequence() const;
    bool isChanged() const { return formationInfo_->summonSequence != kept_; }

    void updateViewState();
    void updateSlotButton(int slot);
    void updateSequenceButton(int place);

    RefPtr<CArmyFormationInfo> formationInfo_;
    decltype(CArmyFormationInfo::summonSequence) kept_{};
    RefPtr<Button> saveButton_;
    std::vector<RefPtr<Button>> slotButtons_;  // the armies, then the nobles
    std::vector<RefPtr<Button>> sequenceButtons_;
    RefPtr<SummonLights> lights_;
};

}  // namespace FormationLayer
