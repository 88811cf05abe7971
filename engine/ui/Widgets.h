#pragma once

#include "engine/draw/Sprite.h"
#include "engine/text/Label.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Slider.h"

#include <string>
#include <string_view>
#include <vector>

/// The parts that layout files are made of. All may be made by code as well.
class Widget : public Node {
public:
    enum class Phase : uint8_t { Began, Moved, Ended = 2, Cancelled };

    Widget();

    /// Takes touches on its rectangle; they go no further. Buttons and check boxes do, others from their first click or
    /// touch handler on, unless told otherwise here.
    void setTouchable(bool touchable);
    bool isTouchable() const;
    /// A disabled widget lets touches through, and nothing clicks it. A button then shows its disabled picture.
    virtual void setEnabled(bool enabled) { enabled_ = enabled; }
    bool isEnabled() const { return enabled_; }
    /// Called when a finger is lifted on the widget.
    void setClickHandler(Callback<void(Widget*)> clicked);
    /// Hears every phase of a touch; after "ended" comes the click. A finger lifted elsewhere ends with "cancelled".
    void setTouchHandler(Callback<void(Widget*, Phase)> handler);
    void click();

    /// Free text that the layout file gives the widget.
    const std::string& customProperty() const { return customProperty_; }
    void setCustomProperty(std::string_view text) { customProperty_ = text; }

protected:
    virtual void pressed(bool) {}
    virtual void clicked() {}
    /// Draws what belongs to the widget's look without being its child, in the widget's colour and opacity.
    void drawPart(Node* part, Renderer& renderer, const Transform& world) const;

private:
    bool onTouchBegan(Touch& touch);
    void onTouchMoved(Touch& touch);
    void onTouchEnded(Touch& touch);
    void onTouchCancelled();

    WeakPtr<TouchListener> touches_;
    Callback<void(Widget*)> clicked_;
    Callback<void(Widget*, Phase)> touched_;
    std::string customProperty_;
    bool enabled_ = true;
    bool held_ = false;
};

/// A picture that takes the size it is given, as nine-slice if it has a middle.
class ImageView : public Widget {
public:
    static RefPtr<ImageView> create(std::string_view picture = "");
    ImageView();
    ~ImageView() override;

    /// From a sheet or a file; false, and the old one stays, when it is missing. "" shows none.
    bool setPicture(std::string_view picture);
    void setFrame(SpriteFrame* frame);
    SpriteFrame* frame() const { return frame_; }
    /// The stretching part, in the picture's points from its top left corner.
    void setMiddle(Rect middle);
    /// As large as its picture, also after a change of picture, until a size is set.
    void setOwnSize(bool own);
    void setContentSize(Size size) override;
    void setFlipX(bool flipped);
    void setFlipY(bool flipped);

    void draw(Renderer& renderer, const Transform& world) override;

private:
    void layOut();

    RefPtr<SpriteFrame> frame_;
    RefPtr<Node> picture_;
    Rect middle_;
    bool flipX_ = false;
    bool flipY_ = false;
    bool ownSize_ = true;
};

/// A text. Its label has all the rest.
class TextWidget : public Widget {
public:
    static RefPtr<TextWidget> create(std::string_view text = "", std::string_view font = "", float fontSize = 20);
    TextWidget();
    ~TextWidget() override;

    const std::string& text() const { return label_->text(); }
    void setText(std::string_view text);
    void setFont(std::string_view font);
    /// Ask for it anew for each change: that is how the widget learns of it.
    Label* label();
    /// The area of the text; none given: as large as the text.
    void setArea(Size area);
    Size area() const { return label_->box(); }

    Size contentSize() const override;
    void setContentSize(Size size) override { setArea(size); }
    void visit(Renderer& renderer, const Transform& parent, bool moved) override;

private:
    RefPtr<Label> label_;
    Size drawnSize_;
};

/// A button with a picture for each state, any of which may be empty.
class Button : public Widget {
public:
    static RefPtr<Button> create(std::string_view normal = "", std::string_view pressed = "",
                                 std::string_view disabled = "");
    Button();
    ~Button() override;

    void setPictures(std::string_view normal, std::string_view pressed = "", std::string_view disabled = "");
    void setNormalPicture(std::string_view picture);
    void setPressedPicture(std::string_view picture);
    void setDisabledPicture(std::string_view picture);
    /// Of the normal picture.
    SpriteFrame* frame() const { return faces_[Normal]->frame(); }
    void setMiddle(Rect middle);
    /// As large as its normal picture, also after a change of picture, until a size is set.
    void setOwnSize(bool own);
    /// Without a pressed picture, the button grows a little while it is held; switch that off here.
    void setPressEffect(bool effect) { pressEffect_ = effect; }

    void setTitle(std::string_view text, std::string_view font = "", float fontSize = 24);
    Label* title() const { return title_; }

    void setContentSize(Size size) override;
    void visit(Renderer& renderer, const Transform& parent, bool moved) override;
    void draw(Renderer& renderer, const Transform& world) override;

protected:
    void pressed(bool down) override { down_ = down; }

private:
    enum Face { Normal, Pressed, Disabled };

    void resize(Size size);

    RefPtr<ImageView> faces_[3];
    RefPtr<Label> title_;
    bool down_ = false;
    bool grown_ = false;
    bool pressEffect_ = true;
    bool ownSize_ = true;
};

/// Ticks itself before its click handler is called.
class CheckBox : public Widget {
public:
    static RefPtr<CheckBox> create(std::string_view box = "", std::string_view mark = "");
    CheckBox();
    ~CheckBox() override;

    bool isChecked() const { return checked_; }
    void setChecked(bool checked);
    void setPictures(std::string_view box, std::string_view mark);
    ImageView* box() const { return box_; }
    ImageView* mark() const { return mark_; }

protected:
    void clicked() override { setChecked(!checked_); }

private:
    RefPtr<ImageView> box_;
    RefPtr<ImageView> mark_;
    bool checked_ = false;
};

class ProgressPicture;

/// A picture that shows up to a percentage of its width, and stretches to the size it is given.
class LoadingBar : public Widget {
public:
    static RefPtr<LoadingBar> create(std::string_view picture = "", float percent = 100);
    LoadingBar();
    ~LoadingBar() override;

    float percent() const { return percent_; }
    /// 0 to 100; what lies outside is cut.
    void setPercent(float percent);
    void setPicture(std::string_view picture);
    void setFromRight(bool fromRight);

    void draw(Renderer& renderer, const Transform& world) override;

private:
    RefPtr<ProgressPicture> picture_;
    float percent_ = 100;
    bool fromRight_ = false;
};

class EditBox;

/// An edit box as part of a layout.
class TextField : public Widget {
public:
    TextField();
    ~TextField() override;

    const std::string& text() const;
    void setText(std::string_view text);
    /// In characters.
    int length() const;
    EditBox* box() const { return box_; }
    void setPlaceholder(std::string_view placeholder, std::string_view font, float fontSize);

    void setEnabled(bool enabled) override;
    void setContentSize(Size size) override;

private:
    RefPtr<EditBox> box_;
};

/// Sets its entries one below the other, or side by side, in the order of adding.
class ListView : public ScrollView {
public:
    static RefPtr<ListView> create(Size view, ScrollDirection direction = ScrollDirection::Vertical);
    ListView();
    ~ListView() override;

    using ScrollView::addChild;
    void addChild(Node* child, int z, int tag) override;
    void addChild(Node* child, int z, const std::string& name) override;
    void append(Node* entry) { insert(entry, entryCount()); }
    /// Many at once: one by one, each sets all those before it anew.
    void append(const std::vector<RefPtr<Node>>& entries);
    void insert(Node* entry, int index);
    void clear() { removeAllChildren(); }
    /// None when there is none of that index.
    Node* entry(int index) const;
    int entryCount() const;
    void setMargin(float points);
    /// After an entry has changed its size or removed itself.
    void layOut();

    void removeChild(Node* child, bool cleanup = true) override;
    void removeAllChildren(bool cleanup = true) override;

private:
    void enter(Node* child);
    void forgetRemoved() const;

    mutable std::vector<RefPtr<Node>> entries_;
    float margin_ = 0;
};
