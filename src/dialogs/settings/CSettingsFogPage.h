#pragma once

#include "dialogs/settings/SettingsPage.h"

namespace zelto {

/// The scene's list of fogs, with the values of the current one.
class CSettingsFogPage : public SettingsPage {
    Q_OBJECT

public:
    CSettingsFogPage(SceneSettings& settings, const SceneContext& context);

private:
    void AddList();
    void AddFogRows();
    void AddGroundRows();
    void AddTurbulenceRows();
    Row<CFloatEdit> Real(const QString& key, const QString& caption, Binding<double> value);
    Row<QWidget> VectorLine(const QString& key, const QString& caption, Binding<Vector3> value);

    template <class Value>
    Binding<Value> FogField(Value Fog::*field);
    /// A new fog while there is none.
    Fog GetFog() const;
    void ChangeFog(const std::function<void(Fog&)>& change);
    void Select(int index);
    void AddFog();
    void DeleteFog();

    int m_current;
};

} // namespace zelto
