#pragma once

#include "TextureEd/library/LibraryTree.h"

namespace zelto {

class MaterialEdits;

/// The browser of the materials editor: its selected row and the shown document follow each other.
/// `SelectLibraryDialog` is the same tree for making one choice.
class CDlgSelectTextureLib : public LibraryTree {
    Q_OBJECT

public:
    explicit CDlgSelectTextureLib(MaterialEdits& edits, QWidget* parent = nullptr);

signals:
    /// By a click with Ctrl.
    void hideRequested();

private:
    void ShowSelectedRow();
    void FollowDocuments();

    MaterialEdits& m_edits;
};

} // namespace zelto
