#pragma once

#include "controls/form/Sheet.h"
#include "model/SceneSettings.h"

namespace zelto {

class EditSession;

/// The dialog "Scene Settings". Its pages edit a working copy, which OK and Apply hand to the scene.
class CSettingsSheet : public Sheet {
    Q_OBJECT

public:
    /// Opens on the page that was in front at the last OK or Apply.
    CSettingsSheet(EditSession& session, QWidget* parent);

    /// Before it is shown.
    void SetSettings(SceneSettings settings) { m_settings = std::move(settings); }

protected:
    void Commit() override;

private:
    template <class Page>
    void Add(const QString& title, HelpTopic topic);

    EditSession& m_session;
    SceneSettings m_settings;
};

} // namespace zelto
