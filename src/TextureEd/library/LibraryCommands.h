#pragma once

#include "TextureEd/library/PaneLibraries.h"
#include "controls/commands/CommandSet.h"

class QWidget;

namespace zelto {

class MaterialEdits;
class SceneRender;
enum class ImportMode;

/// The editor's commands that read and write library files: the four imports, Export, and the library manager.
class LibraryCommands : public CommandSet {
public:
    LibraryCommands(MaterialEdits& edits, SceneRender& link, QWidget& window);

private:
    void OnImport(ImportMode mode);
    void OnExport();
    void OnLibraries();

    MaterialEdits& m_edits;
    SceneRender& m_link;
    QWidget& m_window;
    /// The next manager opens with them.
    PaneLibraries m_lastLibraries;
};

} // namespace zelto
