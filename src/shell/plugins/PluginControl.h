#pragma once

#include "plugins/zelto_plugin.h"

#include <QObject>
#include <QPointer>
#include <QWidget>

namespace zelto {

class CNumericEdit;

/// A control that a plugin describes and the host runs: a number field, a slider, or a field with a slider.
class PluginControl : public QObject {
    Q_OBJECT

public:
    /// Whether it is of a known version and kind, and its numbers are finite.
    static bool IsAcceptable(const ZeltoControlInfo& info);

    /// From an acceptable description. Whoever places the editor gives it a parent; it goes with the control.
    PluginControl(int id, const ZeltoControlInfo& info);
    ~PluginControl() override;

    int GetId() const { return m_id; }
    QWidget* GetEditor() const { return m_editor; }
    bool IsSlider() const { return m_kind == ZELTO_CONTROL_SLIDER; }
    void SetSelectOnClick(bool on);

    /// Shows a new description, unless it is not acceptable or of another kind.
    void Take(const ZeltoControlInfo& info);
    /// The next description is of another object.
    void Forget() { m_describedPosition.reset(); }

signals:
    void dragStarted();
    void valueEdited(double value);
    void dragFinished();

private:
    void TakeSlider(const ZeltoSliderInfo& info);

    int m_id;
    int m_kind;
    QPointer<QWidget> m_editor;
    CNumericEdit* m_field = nullptr; // the editor or a part of it; null for a slider
    int m_offset = 0;
    std::optional<int> m_describedPosition;
};

} // namespace zelto
