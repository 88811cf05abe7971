#pragma once

#include "engine/scene/Node.h"

#include <string_view>
#include <vector>

/// Something to press inside a `Menu`. Outside one it is a plain node.
class MenuItem : public Node {
public:
    using Function = Callback<void(Node* item)>;

    /// Only a size, without a face.
    static RefPtr<MenuItem> create(Size size, Function function = {});
    MenuItem();

    void setCallback(Function function) { function_ = std::move(function); }

    /// Disabled items let touches through, and nothing activates them.
    bool isEnabled() const { return enabled_; }
    virtual void setEnabled(bool enabled) { enabled_ = enabled; }
    /// The finger is on it.
    bool isSelected() const { return selected_; }

    /// Pressed, released and activated: by the menu or by code. Overrides call the base first.
    virtual void selected() { selected_ = true; }
    virtual void unselected() { selected_ = false; }
    virtual void activate();

protected:
    Function function_;

private:
    bool enabled_ = true;
    bool selected_ = false;
};

/// An item with a face for each state. A face is any node tree, and stays where it was put: its lower left corner
/// stands at its position. The item is as large as the normal one.
class MenuItemSprite : public MenuItem {
public:
    static RefPtr<MenuItemSprite> create(Node* normal, Node* selected = nullptr, Node* disabled = nullptr,
                                         Function function = {});
    /// One picture for all states, from a sheet or a file; none when it is missing.
    static RefPtr<MenuItemSprite> fromPicture(std::string_view picture, Function function = {});
    MenuItemSprite();
    ~MenuItemSprite() override;
    bool initWithFaces(Node* normal, Node* selected, Node* disabled, Function function);

    Node* normalImage() const { return normal_; }
    Node* selectedImage() const { return selectedFace_; }
    Node* disabledImage() const { return disabled_; }
    void setNormalImage(Node* face);
    void setSelectedImage(Node* face);
    void setDisabledImage(Node* face);

    void setEnabled(bool enabled) override;
    void selected() override;
    void unselected() override;

private:
    void exchange(RefPtr<Node>& face, Node* with);
    void showFace();

    RefPtr<Node> normal_;
    RefPtr<Node> selectedFace_;
    RefPtr<Node> disabled_;
};

/// Shows one of several items and goes to the next with each activation, before its callback is called.
class MenuItemToggle : public MenuItem {
public:
    static RefPtr<MenuItemToggle> create(std::vector<RefPtr<MenuItem>> items, Function function = {});
    MenuItemToggle();
    ~MenuItemToggle() override;
    bool initWithItems(std::vector<RefPtr<MenuItem>> items, Function function);

    int index() const { return index_; }
    /// Without a call.
    void setIndex(int index);
    MenuItem* shownItem() const;
    const std::vector<RefPtr<MenuItem>>& items() const { return items_; }

    void setEnabled(bool enabled) override;
    void selected() override;
    void unselected() override;
    void activate() override;

private:
    std::vector<RefPtr<MenuItem>> items_;
    int index_ = 0;
};

/// Gives touches to its items. Most buttons are one item at (0, 0) in a menu of its own, which has the place and the z.
/// It has no size; its items stand around its position.
class Menu : public Node {
public:
    static RefPtr<Menu> create(std::vector<MenuItem*> items = {});
    Menu();
    virtual bool init() { return true; }

    bool isEnabled() const { return enabled_; }
    void setEnabled(bool enabled) { enabled_ = enabled; }

    /// Where items can be touched, on the screen; the empty rectangle is no limit. Items that a list has scrolled out
    /// of sight can't be touched anyway.
    void setTouchArea(const Rect& screen) { touchArea_ = screen; }
    /// Sets the items side by side around the menu's position.
    void alignHorizontally(float gap = 5);

    virtual bool onTouchBegan(Touch& touch);
    virtual void onTouchMoved(Touch& touch);
    virtual void onTouchEnded(Touch& touch);
    virtual void onTouchCancelled(Touch& touch);
    /// The enabled, visible item that is hit, last added first, or none.
    virtual MenuItem* getItemForTouch(const Touch& touch) const;

    /// The item under the finger; after the release, the one that was activated.
    MenuItem* selectedItem() const { return selectedItem_; }
    void setSelectedItem(MenuItem* item) { selectedItem_ = item; }

private:
    std::vector<MenuItem*> items() const;

    WeakPtr<MenuItem> selectedItem_;
    Rect touchArea_;
    bool enabled_ = true;
    bool tracking_ = false;
};
