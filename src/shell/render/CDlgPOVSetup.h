#pragma once

#include "controls/prompts/NoticeDialog.h"
#include "povray/render/POVSetup.h"

namespace zelto {

struct SceneContext;

/// Shows which of POV-Ray's settings are wrong for the modeller; OK puts the ticked ones right.
class CDlgPOVSetup : public NoticeDialog {
    Q_OBJECT

public:
    CDlgPOVSetup(const std::string& iniPath, const SceneContext& context, QWidget* parent);

    /// Runs the check; to be called before the dialog is shown.
    bool NeedsChanges() { return m_setup.NeedsChanges(); }

protected:
    bool Validate() override;

private:
    QWidget* MakeTable();

    const SceneContext& m_context;
    POVSetup m_setup;
};

} // namespace zelto
