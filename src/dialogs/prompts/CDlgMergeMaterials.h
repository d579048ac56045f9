#pragma once

#include "controls/prompts/NoticeDialog.h"

namespace zelto {

/// Asks what becomes of a merged material that equals one of the scene. One object serves a whole merge, since it
/// remembers an answer "to all".
class CDlgMergeMaterials : public NoticeDialog {
    Q_OBJECT

public:
    explicit CDlgMergeMaterials(QWidget* parent);

    /// True for a renamed copy, false to use the scene's material.
    bool AskForCopy(const std::string& material);

private:
    QLabel* m_message;
    bool m_toAll = false;
};

} // namespace zelto
