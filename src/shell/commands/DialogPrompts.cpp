#include "shell/commands/DialogPrompts.h"

#include "dialogs/prompts/CNewNameDlg.h"
#include "editing/EditSession.h"
#include "foundation/QtText.h"
#include "foundation/UserInterface.h"
#include "model/SceneContext.h"

namespace zelto {
namespace {

/// One name a line, and no more lines than a message box has room for.
QString ListOf(const std::vector<std::string>& names)
{
    constexpr std::size_t kMostLines = 12;
    QStringList lines;
    for (std::size_t i = 0; i < std::min(names.size(), kMostLines); ++i)
        lines << ToQString(names[i]);
    if (names.size() > kMostLines)
        lines << DialogPrompts::tr("... and %1 more").arg(names.size() - kMostLines);
    return lines.join('\n');
}

} // namespace

DialogPrompts::DialogPrompts(QWidget& window, const EditSession* editor) : m_window(window), m_editor(editor) {}

std::optional<std::string> DialogPrompts::AskObjectName(const std::string& proposed)
{
    CNewNameDlg dialog(m_editor->GetDocument(), proposed, &m_window);
    if (dialog.exec() != QDialog::Accepted)
        return std::nullopt;
    return dialog.GetName();
}

void DialogPrompts::ExplainReferences(const std::string& object, const std::vector<std::string>& references)
{
    const QString text = references.empty()
                             ? tr("%1 cannot be deleted: a deleted reference to it can still be brought back by Undo.")
                                   .arg(ToQString(object))
                             : tr("%1 cannot be deleted while these references show it:\n\n%2")
                                   .arg(ToQString(object), ListOf(references));
    m_editor->GetContext().user.Tell(text.toStdString(), MessageIcon::Warning);
}

bool DialogPrompts::ConfirmPasteWithout(const std::vector<std::string>& references)
{
    const QString text =
        tr("These references lack the objects they show:\n\n%1\n\nPaste the rest anyway?").arg(ListOf(references));
    return m_editor->GetContext().user.ShowMessage(MessageIcon::Question, MessageButtons::YesNo, text.toStdString()) ==
           MessageAnswer::Yes;
}

bool DialogPrompts::ConfirmUseExistingMaterial(const std::string& material)
{
    const QString text =
        tr("The scene already has the same material %1.\n\nUse it instead of a copy?").arg(ToQString(material));
    return m_editor->GetContext().user.ShowMessage(MessageIcon::Question, MessageButtons::YesNo, text.toStdString()) ==
           MessageAnswer::Yes;
}

bool DialogPrompts::ConfirmMissingFiles(const std::vector<std::string>& files)
{
    const QString text = tr("The scene needs these files, which cannot be found:\n\n%1").arg(ListOf(files));
    return m_editor->GetContext().user.ShowMessage(MessageIcon::Warning, MessageButtons::OkCancel,
                                                   text.toStdString()) == MessageAnswer::Ok;
}

} // namespace zelto
