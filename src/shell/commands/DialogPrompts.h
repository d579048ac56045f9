#pragma once

#include "editing/EditPrompts.h"

#include <QCoreApplication>

class QWidget;

namespace zelto {

class EditSession;

/// Puts the questions of an `EditSession` to the user.
class DialogPrompts : public EditPrompts {
    Q_DECLARE_TR_FUNCTIONS(DialogPrompts)

public:
    /// `editor` is not used before the first question, so it may be the one that is made with these prompts.
    DialogPrompts(QWidget& window, const EditSession* editor);

    std::optional<std::string> AskObjectName(const std::string& proposed) override;
    std::optional<std::size_t> ExplainReferences(const std::string& object,
                                                 const std::vector<std::string>& references) override;
    bool ConfirmPasteWithout(const std::vector<std::string>& references) override;
    std::function<bool(const std::string& material)> MakeMaterialQuestion() override;
    bool ConfirmMissingFiles(const std::vector<std::string>& files) override;

private:
    QWidget& m_window;
    const EditSession* m_editor;
};

} // namespace zelto
