#pragma once

#include "controls/form/Sheet.h"
#include "model/SceneSettings.h"

namespace zelto {

struct RgbftColor;
struct SceneContext;

/// A page of the scene settings. It edits the sheet's working copy.
class SettingsPage : public SheetPage {
    Q_OBJECT

protected:
    SettingsPage(SceneSettings& settings, const SceneContext& context);

    template <class Value>
    Binding<Value> Field(Value SceneSettings::*field)
    {
        return {[this, field] { return m_settings.*field; },
                [this, field](const Value& value) { m_settings.*field = value; }};
    }

    /// A whole number from 0 on; the user is told when another is typed.
    Row<CNumericEdit> Unsigned(const QString& key, const QString& caption, Binding<unsigned> value);
    /// A swatch with the numbers of its components beside it. They are shown, and stored by `Apply`, in steps of 1/255.
    Row<QWidget> ColorLine(const QString& key, const QString& caption, Binding<RgbftColor> value,
                           bool withTransparency);
    Row<QWidget> ColorLine(const QString& key, const QString& caption, Binding<Vector3> value);
    void CutColors();
    void Apply() override { CutColors(); }

    SceneSettings& m_settings;
    const SceneContext& m_context;

private:
    std::vector<std::function<void()>> m_colorCutters;
};

} // namespace zelto
