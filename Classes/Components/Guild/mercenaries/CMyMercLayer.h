#pragma once

#include "engine/scene/Layer.h"

namespace GuildLayer {

class CMercRegisterNode;

/// The player's own slots. They are loaded anew when it enters the screen, and after each change.
class CMyMercLayer : public Layer {
public:
    CMyMercLayer();
    ~CMyMercLayer() override;

    /// After the slots have been drawn anew.
    Callback<void()> eventCallback;
    /// After each reply about them, also a refusal.
    Callback<void()> loadedCallback;

    void onEnter() override;

private:
    void resetState();
    void loadArmyRegisterDataFromServer();
    void didTouchRegisterButton(int slot);
    void didTouchUnregisterButton(int slot);

    std::vector<RefPtr<CMercRegisterNode>> slots_;
};

}  // namespace GuildLayer
