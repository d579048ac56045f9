#pragma once

#include "materials/library/MaterialLibraries.h"

#include <QDialog>

namespace zelto {

class LibraryTree;

/// The browser as a dialog. It lists the libraries as they are now, and reads none.
class SelectLibraryDialog : public QDialog {
    Q_OBJECT

public:
    /// Without a scene only libraries are offered. Empty texts leave the usual ones.
    SelectLibraryDialog(const std::string& rootFolder, const CTextureDoc* scene, UserInterface& user, QWidget* parent,
                        const QString& caption = {}, const QString& selectText = {});

    /// Of the chosen library; empty for the scene's materials.
    std::string GetPath() const;

    void accept() override;

private:
    MaterialLibraries m_libraries;
    LibraryTree* m_tree;
};

} // namespace zelto
