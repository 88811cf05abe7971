#pragma once

#include "resources/builder/RecipePainter.h"

#include <memory>

/// All pictures that the recipes below resources/pictures/ describe.
class PictureBook {
public:
    /// One picture of a family: its name, its size, and what its recipe's variables are for it.
    struct Picture {
        std::string name;
        std::string sheet;  // "" for a single file
        int width = 0;
        int height = 0;
        std::shared_ptr<RecipeScope> scope;
    };
    /// What one recipe makes.
    struct Family {
        const RecipeLine* recipe;
        const RecipeLine* place;  // the line that says where its pictures go; none for single files
        bool inApp = false;
        /// Each picture is a file, and a sheet with itself.
        bool isAlone = false;
        std::vector<Picture> pictures;
    };

    /// From the files below resources/pictures/.
    PictureBook();
    /// From one text.
    PictureBook(std::string_view file, std::string_view text);

    const std::vector<Family>& families() const& { return families_; }
    const std::vector<Family>& families() const&& = delete;  // they would be gone with the book
    /// Of all pictures, in their order.
    std::vector<std::string> names() const;
    Image paint(const Family& family, const Picture& picture, int enlarged = 1) const;
    /// Everything that a family's pictures depend on, as one text.
    std::string ingredients(const Family& family) const;

private:
    struct Table {
        std::vector<std::string> columns;
        const RecipeLine* line;
    };

    void read(std::string_view file, std::string_view text);
    void readNames(const RecipeLine& line);
    void readPictures();
    void expand(const RecipeLine& recipe, size_t each, std::shared_ptr<RecipeScope> scope, Family& family) const;
    void expandRows(const RecipeLine& recipe, size_t each, const std::shared_ptr<RecipeScope>& scope, Family& family,
                    const std::vector<std::string>& columns, const std::vector<RecipeLine>& rows) const;

    std::vector<std::unique_ptr<std::vector<RecipeLine>>> files_;
    std::shared_ptr<RecipeScope> colors_ = std::make_shared<RecipeScope>();
    std::string colorList_;
    std::map<std::string, Table, std::less<>> tables_;
    RecipeParts parts_;
    std::vector<Family> families_;
};

/// One page for each source file, with the names below the pictures.
void writeContactSheets(const PictureBook& book, const std::string& folder, std::string_view only);

/// The names in resources/pictures/expected.txt that no file and no sheet of the pack has. `%02d` and the like stand
/// for any number.
std::vector<std::string> missingPictures(const std::vector<std::string>& names);
