#pragma once

#include "engine/draw/Sprite.h"

#include <optional>

class Label;

/// The framed card of a crest or an essence, or of cash or experience.
class ResourceItemSlotSprite : public NineSlice {
public:
    static constexpr int experienceId = 0;
    /// Without a count it shows none. None when its frame is missing.
    static RefPtr<ResourceItemSlotSprite> createWithResourceID(int id, std::optional<int> count, bool lack = false);
    bool initWithResourceID(int id, std::optional<int> count, bool lack);

    int resourceId() const { return id_; }
    /// Cash and experience have a card of another shape.
    bool isCurrency() const;
    int count() const { return count_; }
    void setCount(int count);
    /// The player has fewer than he needs.
    bool isLacking = false;

    enum class CoverType { Black, Check, Select, None };
    void setCoverType(CoverType type);

    /// What a panel has drawn around it, on the panel, and takes away with it.
    WeakPtr<Node> circleSprite;
    WeakPtr<Node> outlineSprite;

    /// On a small slot the icon stays large.
    void setScale(float x, float y) override;
    using NineSlice::setScale;

private:
    int id_ = 0;
    int count_ = 0;
    WeakPtr<Label> countLabel_;
    WeakPtr<Sprite> icon_;
    WeakPtr<Sprite> cover_;
};
