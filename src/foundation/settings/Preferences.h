#pragma once

#include "foundation/settings/GlobalState.h"

#include <QObject>
#include <functional>

namespace zelto {

/// Owns the `GlobalState` and keeps it in the settings store.
class Preferences : public QObject {
    Q_OBJECT

public:
    /// With the defaults, until `Load` is called.
    explicit Preferences(std::string_view homeFolder = {}, std::string_view executablePath = {});

    /// The reference stays good for as long as the preferences live.
    const GlobalState& Get() const { return m_state; }
    /// Runs `change`, brings the values into their ranges, stores those that differ and emits `changed`.
    void Change(const std::function<void(GlobalState&)>& change);

    /// Reads the stored values, the colors and the character mapping. A new user gets the starting settings.
    void Load();
    void Save() const;

signals:
    void changed(const zelto::GlobalState& before);

private:
    GlobalState m_state;
};

} // namespace zelto
