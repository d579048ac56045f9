/*
 * Warns that the scene has changed and offers to save, discard or cancel. Save and Discard both
 * end as `Accepted`, so the caller needs `WantsSave` to tell them apart. The path in the question
 * is shortened to keep the line no wider than the warning above it.
 */
#include "dialogs/prompts/CNewSceneDlg.h"

#include "foundation/files/Paths.h"
#include "foundation/text/QtText.h"
#include "foundation/text/Text.h"

#include <QLabel>
#include <QPushButton>
#include <QStyle>

namespace zelto {

namespace {

QString SaveQuestion(const std::string& path, const QFontMetrics& metrics, int width)
{
    if (path.empty())
        return CNewSceneDlg::tr("Save the current scene?");
    // Takes one character off the allowed length per round until the question fits. Length 0 is
    // accepted at any width, which ends the loop before the counter could go below zero.
    for (auto length = CountCharacters(path);; --length) {
        const QString question = CNewSceneDlg::tr("Save %1?").arg(ToQString(ShortenPath(path, length)));
        if (length == 0 || metrics.horizontalAdvance(question) <= width)
            return question;
    }
}

} // namespace

CNewSceneDlg::CNewSceneDlg(const QString& caption, const std::string& scenePath, QWidget* parent)
    : FormDialog(caption, parent, QDialogButtonBox::Save | QDialogButtonBox::Discard | QDialogButtonBox::Cancel)
{
    SetPicture(style()->standardIcon(QStyle::SP_MessageBoxWarning));
    auto* warning = new QLabel(tr("The current scene has changed. Proceeding will lose those changes."));
    GetForm().Custom("warning", {}, warning);

    auto* question = new QLabel;
    QFont bold;
    bold.setBold(true);
    question->setFont(bold);
    question->setTextFormat(Qt::PlainText);
    // Measured with the label's own metrics, so the bold font has to be set before; bold text is
    // wider than normal text.
    question->setText(SaveQuestion(scenePath, question->fontMetrics(), warning->sizeHint().width()));
    GetForm().Custom("question", {}, question);

    QPushButton* save = GetButtons().button(QDialogButtonBox::Save);
    save->setObjectName("save");
    save->setText(tr("&Yes, Save"));
    save->setDefault(true);
    QPushButton* discard = GetButtons().button(QDialogButtonBox::Discard);
    discard->setObjectName("discard");
    discard->setText(tr("&No, Discard"));
    // The box tells of the click before it accepts.
    connect(&GetButtons(), &QDialogButtonBox::clicked, this, [=, this](QAbstractButton* button) {
        // Set on each click, so Cancel and Discard both leave it false.
        m_save = button == save;
        // Discard has a destructive role, for which the button box sends neither `accepted` nor
        // `rejected`, so the dialog is accepted here.
        if (button == discard)
            accept();
    });
}

} // namespace zelto
