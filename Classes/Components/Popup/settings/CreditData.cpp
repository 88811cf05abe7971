/*
 * Holds the rows of the credits as a fixed table, written in the order in which they are read on
 * the screen. The spacing carries the layout: 45 below a heading, mostly 15 between the people of
 * a group, and 100 below a group's last row. A role without a title continues the one above, so
 * moving such a row can put a person under another role. The row of the legal notice has no text
 * of its own, because CreditLayer takes that from the deployment.
 */
#include "Classes/Components/Popup/settings/CreditData.h"

namespace {

using enum CreditData::Kind;

/// The people of the sample world. The legal notice is that of the deployment.
constexpr CreditData rows[] = {
    {Logo, "Made by", "ui_qv_logo.png", 15},
    {Name, "", "The Valley Workshop", 100},
    {Role, "Producer", "Ada Thistlewood", 50},
    {Role, "Director", "Bram Oakhollow", 100},

    {Heading, "Design", "", 45},
    {Role, "Lead", "Cora Millbrook", 15},
    {Role, "Rules and stages", "Dario Fernhill", 15},
    {Role, "", "Edda Stonewell", 15},
    {Role, "", "Finn Barleycorn", 15},
    {Role, "", "Greta Larkspur", 100},

    {Heading, "Pictures", "", 45},
    {Role, "Lead", "Hugo Emberfield", 15},
    {Role, "Figures", "Ines Willowby", 15},
    {Role, "", "Jory Flintlock", 15},
    {Role, "", "Kaja Mossgrove", 15},
    {Role, "", "Lasse Hearthstead", 15},
    {Role, "", "Mira Copperpot", 15},
    {Role, "Villages", "Nils Ravenscar", 15},
    {Role, "", "Orla Quillfeather", 15},
    {Role, "", "Piet Anvilson", 15},
    {Role, "", "Runa Heatherly", 15},
    {Role, "", "Sven Tallowmere", 15},
    {Role, "Movement", "Tilda Brookside", 15},
    {Role, "", "Ulf Ironbark", 15},
    {Role, "", "Vera Cloverdale", 100},

    {Heading, "Programs", "", 45},
    {Role, "Lead", "Wim Saddleback", 15},
    {Role, "Game", "Xenia Goldleaf", 15},
    {Role, "", "Yann Pebbleton", 15},
    {Role, "", "Zita Marigold", 15},
    {Role, "Engine", "Arvid Inkwell", 15},
    {Role, "Servers", "Berit Loomis", 15},
    {Role, "", "Caspar Woadley", 100},

    {Heading, "Sound", "", 45},
    {Role, "Music and effects", "Dagny Chalkhill", 100},

    {Heading, "Testing", "", 45},
    {Role, "Testers", "Emil Lutewright", 15},
    {Role, "", "Frida Bellwether", 15},
    {Role, "", "Gero Drumlin", 100},

    {Heading, "Players", "", 45},
    {Role, "Community", "Hedda Tollgate", 15},
    {Role, "Help", "Ivo Lanternby", 100},

    {Heading, "Voices", "", 45},
    {Name, "", "The heroes", 15},
    {Name, "", "The armies", 15},
    {Name, "", "The villagers", 100},

    {Heading, "Food and drink", "", 45},
    {Name, "", "The miller", 15},
    {Name, "", "The baker", 15},
    {Name, "", "The brewer", 15},
    {Name, "", "The cook", 100},

    {Heading, "Thanks to", "", 45},
    {Name, "", "The masons", 15},
    {Name, "", "The carpenters", 15},
    {Name, "", "The miners", 15},
    {Name, "", "The farmers", 15},
    {Name, "", "The smiths", 15},
    {Name, "", "The scouts", 15},
    {Name, "", "The healers", 15},
    {Name, "", "The archers", 15},
    {Name, "", "The riders", 15},
    {Name, "", "The gatekeepers", 15},
    {Name, "", "The wandering merchant", 15},
    {Name, "", "The hens", 15},
    {Name, "", "The dragon next door", 15},
    {Name, "", "And you", 100},

    {Logo, "Thank you for playing", "qv_logo_01.png", 100},
    {LegalNotice, "", "", 30},
};

}  // namespace

// The table is constant and lives as long as the program, so the span and the texts in it may be
// kept. CreditLayer walks it backwards to draw, and once more to drop the logos' pictures; a new
// logo row needs no change there.
std::span<const CreditData> CreditData::all() { return rows; }
