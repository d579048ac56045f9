/*
 * Edits two texts of the settings: the list of include files and the comment of the scene. The
 * files are kept in a single string, with a bar between the paths, and the list box is filled by
 * splitting it. AddInclude and RemoveInclude rewrite that string and then clear m_selected, the
 * row that the list and the Remove button share.
 */
#include "dialogs/settings/CSettingsIncludesPage.h"

#include "controls/widgets/TextLinesEdit.h"
#include "foundation/UserInterface.h"
#include "foundation/files/FileSelector.h"
#include "foundation/text/QtText.h"
#include "model/SceneContext.h"

#include <QLabel>
#include <QListWidget>
#include <QPushButton>

namespace zelto {
namespace {

constexpr char kSeparator = '|';
constexpr int kCommentLines = 5;

} // namespace

CSettingsIncludesPage::CSettingsIncludesPage(SceneSettings& settings, const SceneContext& context)
    : SettingsPage(settings, context)
{
    using S = SceneSettings;
    // Skips empty parts, because the string starts with a bar once AddInclude has filled it:
    // "|a.inc|b.inc" gives two rows.
    const auto files = [this] { return ToQString(m_settings.includes).split(kSeparator, Qt::SkipEmptyParts); };
    QLabel* filesCaption = Note(tr("&Files to include in this scene:")).Get();
    filesCaption->setBuddy(List("includes", {}, files, m_selected).Get());
    filesCaption->buddy()->setAccessibleName(tr("Files to include"));
    GiveSpareHeight(*filesCaption->buddy());
    Line({}, [this] {
        Check("includeFirst", tr("Include before global_settings { }"), Field(&S::includeFirst))
            .Tip(tr("Off lets the files' own global settings hold over those of this sheet"));
        Button("addInclude", tr("Add"), [this] { AddInclude(); }).Narrow();
        Button("removeInclude", tr("Remove"), [this] { RemoveInclude(); }).Narrow().EnabledWhen([this] {
            return m_selected >= 0;
        });
    });

    Gap();
    QLabel* commentCaption = Note(tr("&Scene comments, copyright, etc..:")).Get();
    commentCaption->setBuddy(TextLines("comment", {}, kCommentLines, Field(&S::comment))
                                 .Tip(tr("Stands at the head of the exported scene"))
                                 .Get());
    GiveSpareHeight(*commentCaption->buddy());
}

void CSettingsIncludesPage::AddInclude()
{
    std::string path;
    if (!m_context.files.PromptForFilename(path, FileKind::Include, FileDialog::Open, FileMustExist) || path.empty())
        return;
    // The string has no way to escape a bar, so such a path would come back as two files.
    if (path.find(kSeparator) != std::string::npos) {
        const QString refusal = tr("A file with \"|\" in its path cannot be included:\n%1").arg(ToQString(path));
        return m_context.user.Tell(refusal.toStdString(), MessageIcon::Warning);
    }
    // The bar goes in front even of the first path, so an empty string becomes "|a.inc".
    m_settings.includes += kSeparator + path;
    m_selected = -1;
}

void CSettingsIncludesPage::RemoveInclude()
{
    QStringList pieces = ToQString(m_settings.includes).split(kSeparator);
    int entry = 0;
    // The empty pieces are kept here but not counted, since the list does not show them. From
    // "|a.inc|b.inc" come "", "a.inc" and "b.inc"; row 1 is "b.inc", and "|a.inc" is left. A row
    // must be selected, or there would be nothing to erase.
    pieces.erase(
        std::ranges::find_if(pieces, [&](const QString& piece) { return !piece.isEmpty() && entry++ == m_selected; }));
    // When just empty pieces remain, joining them could leave bare bars; the string is emptied
    // instead.
    m_settings.includes = pieces.join("").isEmpty() ? std::string() : pieces.join(kSeparator).toStdString();
    m_selected = -1;
}

} // namespace zelto
