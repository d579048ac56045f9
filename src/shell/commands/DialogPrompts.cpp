/*
 * Answers the questions that come up during editing by running modal dialogs or a message box over
 * the window. Cancelling is an answer too: it comes back as no name or as false, and the caller
 * decides what follows. The document and the message box are reached through the editor, so that
 * pointer must be valid by the time they are needed.
 */
#include "shell/commands/DialogPrompts.h"

#include "controls/user/ApplicationCursors.h"
#include "dialogs/prompts/CDlgMergeMaterials.h"
#include "dialogs/prompts/CNewNameDlg.h"
#include "editing/EditSession.h"
#include "foundation/UserInterface.h"
#include "foundation/text/QtText.h"
#include "model/SceneContext.h"
#include "shell/notices/CDlgPasteRefWarning.h"
#include "shell/notices/CDlgRefObjectsWarning.h"

namespace zelto {
namespace {

/// One name a line, and no more lines than a message box has room for.
QString ListOf(const std::vector<std::string>& names)
{
    // With 15 names, 12 are listed and a last line says "... and 3 more"; exactly 12 get no such
    // line.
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
    // The question can come while a wait cursor is up, as CreateCommands sets one around the
    // making of an object. The arrow lasts as long as this call.
    const ArrowCursor arrow;
    CNewNameDlg dialog(m_editor->GetDocument(), proposed, &m_window);
    if (dialog.exec() != QDialog::Accepted)
        return std::nullopt;
    return dialog.GetName();
}

std::optional<std::size_t> DialogPrompts::ExplainReferences(const std::string& object,
                                                            const std::vector<std::string>& references)
{
    const ArrowCursor arrow;
    return CDlgRefObjectsWarning(object, references, &m_window).AskReference();
}

bool DialogPrompts::ConfirmPasteWithout(const std::vector<std::string>& references)
{
    return CDlgPasteRefWarning(references, &m_window).exec() == QDialog::Accepted;
}

std::function<bool(const std::string&)> DialogPrompts::MakeMaterialQuestion()
{
    // The dialog lives as long as the returned function and is used for each material, so it can
    // keep its state from one question to the next. It is shared because a std::function must be
    // copyable. The answer is turned round: true means that no copy was asked for.
    return [dialog = std::make_shared<CDlgMergeMaterials>(&m_window)](const std::string& material) {
        return !dialog->AskForCopy(material);
    };
}

bool DialogPrompts::ConfirmMissingFiles(const std::vector<std::string>& files)
{
    const QString text = tr("The scene needs these files, which cannot be found:\n\n%1").arg(ListOf(files));
    // Any answer but Ok, such as closing the box, counts as a no.
    return m_editor->GetContext().user.ShowMessage(MessageIcon::Warning, MessageButtons::OkCancel,
                                                   text.toStdString()) == MessageAnswer::Ok;
}

} // namespace zelto
