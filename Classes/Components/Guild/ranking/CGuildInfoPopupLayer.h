#pragma once

#include "Classes/Components/Guild/GuildPopup.h"
#include "engine/ui/TableView.h"

class CGuildData;
class CGuildMemberData;

namespace GuildLayer {

/// A guild with its members. Those of another guild than the player's come from the server.
class CGuildInfoPopupLayer : public GuildPopup, public TableSource {
public:
    /// On the war office.
    static void show(CGuildData* guild);
    CGuildInfoPopupLayer();
    ~CGuildInfoPopupLayer() override;
    bool initWithGuild(CGuildData* guild);

    void onEnter() override;

private:
    void drawGuild();
    void loadGuildMemberListFromServer();
    void showMembers(std::vector<RefPtr<CGuildMemberData>> members);

    int numberOfCells(TableView*) override;
    Size cellSize(TableView*, int) override;
    RefPtr<TableCell> cellAt(TableView* table, int index) override;

    RefPtr<CGuildData> guild_;
    std::vector<RefPtr<CGuildMemberData>> members_;
    RefPtr<TableView> table_;
};

}  // namespace GuildLayer
