#pragma once

#include "controls/prompts/NoticeDialog.h"

#include <optional>

namespace zelto {

/// Lists the references that keep an object from being deleted, and offers to select one of them.
class CDlgRefObjectsWarning : public NoticeDialog {
    Q_OBJECT

public:
    CDlgRefObjectsWarning(const std::string& object, const std::vector<std::string>& references, QWidget* parent);

    /// Runs the dialog. Returns the place in `references` of the one that the user wants selected.
    std::optional<std::size_t> AskReference();

private:
    QListWidget* m_list;
};

} // namespace zelto
