#pragma once

#include "extension/GuiExtension.h"

#include <QString>

#include <memory>

class QMenu;

namespace zelto {

struct PixelRow;

/// A GUI extension that is loaded and initialised.
class LoadedExtension {
public:
    /// Null, with the reason in `error`, when the library is none or refuses.
    static std::unique_ptr<LoadedExtension> Load(const QString& path, std::uint32_t mainWindow,
                                                 GuiExtHostService service, QString& error);
    ~LoadedExtension();

    /// Ends the extension's threads. Nothing else may be called afterwards.
    void Destroy();

    QString GetName() const { return m_name; }
    /// Its actions are connected already. The extension owns it.
    QMenu* GetMenu() const { return static_cast<QMenu*>(m_record.Menu); }

    // From the thread of a render.

    void RenderStarted();
    void PutRow(const PixelRow& row);
    void RenderEnded(int exitCode);

private:
    explicit LoadedExtension(void* library) : m_library(library) {}

    void ConnectMenu();
    void ReleaseRow();

    void* m_library;
    GuiExtPointerBlock m_table{};
    GuiExtRecord m_record{};
    QString m_name;
    int m_heldRow = -1;
};

} // namespace zelto
