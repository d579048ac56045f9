#pragma once

#include <QMainWindow>

namespace zelto {

class RegistryKey;

/// A main window that comes back where it was left, with its bars as they were.
class CPersistentFrame : public QMainWindow {
    Q_OBJECT

public:
    /// Shows the window as it was when it closed last; the very first time, maximised.
    void ActivateFrame();

protected:
    /// Stores place, state and bars for the next start.
    void SavePlacement() const;

    virtual void SaveBarVisibility(RegistryKey& key) const = 0;
    virtual void RestoreBarVisibility(const RegistryKey& key) = 0;
};

} // namespace zelto
