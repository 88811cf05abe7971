#pragma once

#include "Classes/common/popups/AlertPopupLayer.h"

class CQuestTableView;
class CTabButtonNode;
class MenuItemToggle;
enum class PERIOD_TYPE : int;

/// The daily, weekly, monthly and permanent quests, each on a tab. Other lists of rewards replace the tabs.
class QuestPopupLayer : public AlertPopupLayer {
public:
    static RefPtr<QuestPopupLayer> create();
    QuestPopupLayer();
    ~QuestPopupLayer() override;

protected:
    bool init() override;
    void closing() override;
    /// Adds the lists and what leads to them.
    virtual void createTabButton();
    /// Shows what belongs to the open tab.
    virtual void updateViewState();

    void addList(const RefPtr<CQuestTableView>& list);
    void drawTabBar(Node* parent, int z);
    /// For the list that was added last. The badge's place is on the lists' box.
    void addTab(std::string_view name, Node* openFace, Node* closedFace, Vec2 position, Vec2 badge);
    /// A strip in the place of the tabs, to be filled around its origin.
    Node* drawBanner();
    Node* titleBar() const;
    void updateBadgeIcon();

    std::vector<RefPtr<CQuestTableView>> lists_;
    int openTab_ = 0;

private:
    void didChangeTab(int tab);
    void didResetQuests();

    RefPtr<CTabButtonNode> tabBar_;
    std::vector<RefPtr<Node>> badges_;
    size_t missionsAtOpening_ = 0;
};
