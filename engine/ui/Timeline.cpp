/*
 * Plays named parts of a timeline on the nodes below a root. Timeline::play looks the part up and
 * runs a TimelineAction on the root; its start finds the node of each track by name, and its
 * progress reads the unfinished tracks with valuesAt and hands the numbers to the setters in the
 * properties table. The data is shared and const; what a play changes lies in its action.
 */
#include "engine/ui/LayoutFile.h"

#include "engine/scene/Actions.h"
#include "engine/scene/Node.h"

#include <algorithm>

// ---- What moves

using Numbers = std::array<float, 3>;

// Cut before the cast, since converting a float that doesn't fit into uint8_t is undefined: 300
// becomes 255.
static uint8_t channel(float value) { return static_cast<uint8_t>(std::clamp(value, 0.0f, 255.0f)); }

static constexpr TimelineProperty properties[] = {
    {"at", TimelineProperty::Kind::Numbers, 2,
     [](Node& n, const Numbers& v) {
         n.setPosition({v[0], v[1]});
     }},
    {"scale", TimelineProperty::Kind::Numbers, 1, [](Node& n, const Numbers& v) { n.setScale(v[0]); }},
    {"rotate", TimelineProperty::Kind::Numbers, 1, [](Node& n, const Numbers& v) { n.setRotation(v[0]); }},
    {"opacity", TimelineProperty::Kind::Numbers, 1, [](Node& n, const Numbers& v) { n.setOpacity(channel(v[0])); }},
    {"tint", TimelineProperty::Kind::Color, 3,
     [](Node& n, const Numbers& v) {
         n.setColor({channel(v[0]), channel(v[1]), channel(v[2])});
     }},
    {"visible", TimelineProperty::Kind::Steps, 1, [](Node& n, const Numbers& v) { n.setVisible(v[0] != 0); }},
};

const TimelineProperty* TimelineProperty::find(std::string_view word) {
    auto found = std::ranges::find(properties, word, &TimelineProperty::word);
    return found == std::end(properties) ? nullptr : found;
}

const Timeline::Data::Part* Timeline::Data::find(std::string_view name) const {
    auto found = std::ranges::find(parts, name, &Part::name);
    return found == parts.end() ? nullptr : &*found;
}

// Needs at least one key, and the keys sorted by time. Before the first key its values hold, after
// the last one those of the last. With 10 at time 1 and 50 at time 3, a time of 1.5 gives a part
// of 0.25 and so 20 without easing.
static Numbers valuesAt(const Timeline::Data::Track& track, float time) {
    auto next = std::ranges::upper_bound(track.keys, time, {}, &Timeline::Data::Key::time);
    if (next == track.keys.begin()) return next->values;
    const Timeline::Data::Key& before = next[-1];
    if (next == track.keys.end() || track.property->kind == TimelineProperty::Kind::Steps) return before.values;

    // next lies strictly after time and before doesn't, so the divisor is above 0 even when two
    // keys share a time.
    float part = (time - before.time) / (next->time - before.time);
    if (next->ease) part = eased(*next->ease, part);
    Numbers values;
    for (size_t i = 0; i < values.size(); ++i)
        values[i] = before.values[i] + (next->values[i] - before.values[i]) * part;
    return values;
}

/// One play of a part.
class TimelineAction : public TimedAction {
public:
    TimelineAction(std::shared_ptr<const Timeline::Data> data, const Timeline::Data::Part& part)
        : TimedAction(part.length), data_(std::move(data)), part_(part) {}

    void start(Node* target) override {
        TimedAction::start(target);
        shown_ = 0;
        nodes_.clear();
        for (auto& track : part_.tracks) {
            Node* node = target->findBelow(track.node);
            if (node) track.property->set(*node, valuesAt(track, 0));
            // Missing nodes are entered as well, so that nodes_ and the tracks share their
            // indices.
            nodes_.emplace_back(node);
        }
    }

    void progress(float part) override {
        float time = part * part_.length;
        for (size_t i = 0; i < nodes_.size(); ++i) {
            auto& track = part_.tracks[i];
            // What stands still after its last key is left alone, so that a screen can put it elsewhere.
            if (nodes_[i] && shown_ < track.keys.back().time) track.property->set(*nodes_[i], valuesAt(track, time));
        }
        // Set after the loop, which needs the time of the previous call: with a last key at 1.0
        // and calls at 0.9, 1.1 and 1.3, the second still sets the final values and the third sets
        // nothing.
        shown_ = time;
    }

    RefPtr<Action> copy() const override { return make<TimelineAction>(data_, part_); }

private:
    std::shared_ptr<const Timeline::Data> data_;
    // Refers into what data_ keeps alive.
    const Timeline::Data::Part& part_;
    std::vector<WeakPtr<Node>> nodes_;
    float shown_ = 0;
};

// ---- Timeline

Timeline::Timeline(Node* root, std::shared_ptr<const Data> data) : root_(root), data_(std::move(data)) {}
Timeline::~Timeline() = default;

bool Timeline::play(std::string_view part, Callback<void()> finished) {
    const Data::Part* found = data_->find(part);
    if (!found || !root_) return false;
    // Comes after the check, so that an unknown part leaves the running one alone.
    stop();
    playing_ = act::sequence({make<TimelineAction>(data_, *found), act::call(finished)});
    root_->run(playing_);
    return true;
}

void Timeline::stop() {
    if (isPlaying()) root_->stopAction(playing_);
    playing_ = nullptr;
}

// playing_ stays set when a part has run out, so the action's target tells whether it still runs.
bool Timeline::isPlaying() const { return root_ && playing_ && playing_->target() == root_; }

float Timeline::length(std::string_view part) const {
    const Data::Part* found = data_->find(part);
    return found ? found->length : 0;
}
