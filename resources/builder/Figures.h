#pragma once

#include "resources/builder/RecipePainter.h"

#include "engine/data/Value.h"
#include "engine/draw/Texture.h"

#include <memory>

/// The figures that the sources below resources/figures/ describe. Their language is explained in resources/README.md.
class FigureBook {
public:
    FigureBook();

    /// A body plan, filled in for one skeleton.
    struct Figure {
        std::string name;
        const RecipeLine* plan;
        std::shared_ptr<RecipeScope> scope;
    };
    const std::vector<Figure>& figures() const { return figures_; }

    struct Files {
        Value skeleton;
        std::string atlas;
        Image texture;  // empty when all pictures come from a shared sheet
    };
    Files make(const Figure& figure) const;

    /// Pictures that many figures use lie in a sheet of their own: small white shapes, which slots colour, and glyphs.
    Image paintStamps() const;

private:
    class Maker;
    struct Stamp {
        const RecipeLine* recipe;
        std::string glyph;  // instead of a recipe
        int width, height;
        int x, y;
    };

    void read(const RecipeLine& line);
    void readGlyphs(const RecipeLine& line);
    void readFigures(const RecipeLine& line);
    void readStamps();

    std::vector<std::unique_ptr<std::vector<RecipeLine>>> files_;
    RecipeScope colors_;
    RecipeParts parts_;
    RecipeParts plans_;
    std::vector<Figure> figures_;
    std::map<std::string, Stamp, std::less<>> stamps_;
    int stampsWidth_ = 0, stampsHeight_ = 0;
};
