#pragma once

#include "engine/scene/Layer.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Widgets.h"

namespace DetailLayer {

/// The path of one of the detail screen's own pictures.
std::string detailPicture(std::string_view name);

/// A layer that shows one layout: the detail screen, each of its tabs, and the card info panel.
class LayoutLayer : public Layer {
protected:
    explicit LayoutLayer(std::string_view layout, int z = 0);

    template <class T = Node>
    T* part(std::string_view name) const {
        return Layouts::part<T>(rootNode_, name);
    }
    TextWidget* setText(std::string_view name, std::string_view text) const;
    /// A missing picture leaves the old one.
    void setPicture(std::string_view name, std::string_view picture) const;
    /// Moves the two ornaments to both sides of a text that is centred between them.
    void frameTitle(std::string_view title = "TitleText", float gap = 10) const;

private:
    RefPtr<Node> rootNode_;
};

}  // namespace DetailLayer
