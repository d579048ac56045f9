#pragma once

#include "controls/form/FormDialog.h"
#include "views/settings/ViewSettings.h"

namespace zelto {

class BaseView;

/// A window that stays open beside its pane, edits its settings at once, and follows it.
class PaneWindow : public FormDialog {
    Q_OBJECT

public:
    void ShowInFront();

protected:
    PaneWindow(const QString& title, BaseView& pane);

    const ViewSettings& GetSettings() const;
    void ChangeSettings(const std::function<void(ViewSettings&)>& change);

    /// One of the pane's settings, shown as a `Shown`.
    template <class Shown, class Value>
    Binding<Shown> Setting(Value ViewSettings::*member)
    {
        return {[this, member] { return GetSettings().*member; },
                [this, member](Shown value) {
                    ChangeSettings([&](ViewSettings& settings) { settings.*member = static_cast<Value>(value); });
                }};
    }

    BaseView& m_pane;
};

} // namespace zelto
