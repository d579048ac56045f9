#pragma once

#include "controls/commands/CommandSet.h"

class QWidget;

namespace zelto {

class MaterialEdits;
enum class ImportMode;

/// The editor's commands that read and write library files: the four imports, and Export.
class LibraryCommands : public CommandSet {
public:
    LibraryCommands(MaterialEdits& edits, QWidget& window);

private:
    void OnImport(ImportMode mode);
    void OnExport();

    MaterialEdits& m_edits;
    QWidget& m_window;
};

} // namespace zelto
