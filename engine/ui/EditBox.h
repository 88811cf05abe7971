#pragma once

#include "engine/text/Label.h"

class ColorLayer;
class NineSlice;

/// A box to type a text into, in one line.
class EditBox : public Node {
public:
    enum class ReturnKey : uint8_t { Done, Search };
    /// How editing came to its end.
    enum class End : uint8_t { ReturnKey, TouchElsewhere, ByCode };

    static RefPtr<EditBox> create(Size size, NineSlice* background = nullptr);
    EditBox();
    ~EditBox() override;
    bool initWithSize(Size size, NineSlice* background);

    const std::string& text() const { return text_; }
    /// Without "changed".
    void setText(std::string_view text);
    void setFont(std::string_view font, float fontSize);
    /// Alpha 0 is allowed: the screen then shows the text itself.
    void setTextColor(Color4 color);
    void setAlign(Align align);
    void setPlaceholder(std::string_view text, std::string_view font, float fontSize, Color4 color);
    Label* placeholderLabel() const { return placeholder_; }

    /// In characters; 0 is no limit.
    void setMaxLength(int characters) { maxLength_ = characters; }
    void setDigitsOnly(bool digits) { digitsOnly_ = digits; }
    /// What stands on the keyboard's return key.
    void setReturnKey(ReturnKey key) { returnKey_ = key; }
    ReturnKey returnKey() const { return returnKey_; }

    /// A disabled box takes no touches.
    bool isEnabled() const { return enabled_; }
    void setEnabled(bool enabled);
    bool isEditing() const { return edited() == this; }
    /// Opens and closes the keyboard by code, also when the box is hidden or disabled.
    void openKeyboard();
    void closeKeyboard();

    /// Every end of editing drops the spaces at the end of the text and calls `ended`, then `returned`, which tells how
    /// it came.
    Callback<void(EditBox*)> began;
    Callback<void(EditBox*, const std::string&)> changed;
    Callback<void(EditBox*)> ended;
    Callback<void(EditBox*, End)> returned;

    /// What the keyboard puts into the box that is being edited; nothing happens when there is none.
    static EditBox* edited();
    static void type(std::string_view text);
    static void eraseBackwards();
    /// The backspace of a phone's keyboard, which changes a word by taking it back and typing it anew. It also takes
    /// back what the box has refused, as it doesn't know.
    static void takeBack();
    static void pressReturn();

    void setContentSize(Size size) override;
    void onExit() override;
    void cleanup() override;

private:
    void finish(End how);
    void change(std::string text);
    void refresh();

    std::string text_;
    /// How long the text was before each character that was typed in this edit, also before those that were refused.
    std::vector<int> lengthsBefore_;
    RefPtr<NineSlice> background_;
    RefPtr<Label> label_;
    RefPtr<Label> placeholder_;
    RefPtr<ColorLayer> caret_;
    WeakPtr<Node> scene_;
    WeakPtr<TouchListener> touchesElsewhere_;
    Align align_ = Align::Left;
    int maxLength_ = 0;
    bool digitsOnly_ = false;
    bool enabled_ = true;
    ReturnKey returnKey_ = ReturnKey::Done;
};

/// Where the platform shows and hides its keyboard; the window installs it.
class Keyboard {
public:
    /// Hears of the keyboard's opening, with the place of the text on the screen, and of its closing.
    static void setHandler(std::function<void(bool open, Rect screen)> handler);
    /// The phone's back key: it puts an open keyboard away, and only otherwise reaches the game.
    static void pressBack();
};
