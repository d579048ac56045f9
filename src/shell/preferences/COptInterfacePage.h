#pragma once

#include "shell/preferences/PreferencePage.h"

namespace zelto {

/// The colors and the OpenGL options of the panes. Scheme, palette and texture size hold as soon as they are chosen.
class COptInterfacePage : public PreferencePage {
    Q_OBJECT

public:
    COptInterfacePage(PreferenceValues& values, EditSession& session);

    void Apply() override { m_saved = m_options; }
    void Cancel() override;
    bool OffersApply() const override { return false; }

private:
    void AddColorRows();
    void AddOpenGLRows();
    /// Changes the options in force, and the edited copy with them.
    void ChangeAtOnce(const std::function<void(GlobalState&)>& change);
    void ShowNewColors();

    GlobalState m_saved; ///< Whose colors Cancel brings back.
};

} // namespace zelto
