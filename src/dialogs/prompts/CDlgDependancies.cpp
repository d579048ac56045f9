/*
 * Goes once over the files that `FindUsedFiles` reports for the scene and makes a list row of
 * each, counting those without a path as missing. Rows and summary are put together in the
 * constructor, so the window shows the state at its opening.
 */
#include "dialogs/prompts/CDlgDependancies.h"

#include "controls/lists/CNewListCtrl.h"
#include "editing/UsedFiles.h"
#include "foundation/files/FileSelector.h"
#include "foundation/settings/RegistryKey.h"
#include "foundation/text/QtText.h"
#include "model/CZeltoDoc.h"

#include <QLayout>
#include <QStyle>

namespace zelto {

namespace {

constexpr QSize kSize(760, 400);
constexpr int kNameWidth = 200;
constexpr int kKindWidth = 150;

} // namespace

CDlgDependancies::CDlgDependancies(const CZeltoDoc& scene, QWidget* parent)
    : FormDialog(tr("Dependencies"), parent, QDialogButtonBox::Close)
{
    auto* list = new CNewListCtrl({tr("File"), tr("Kind"), tr("Found at")});
    list->setColumnWidth(0, kNameWidth);
    list->setColumnWidth(1, kKindWidth);
    // Comes after the fixed widths, which serve as defaults that stored widths can replace.
    list->LoadColumnWidths(RegistryKeyPath("Dependencies"));

    const QIcon foundIcon = style()->standardIcon(QStyle::SP_FileIcon);
    const QIcon missingIcon = style()->standardIcon(QStyle::SP_MessageBoxWarning);
    int missing = 0;
    for (const UsedFile& file : FindUsedFiles(scene)) {
        const bool found = !file.path.empty();
        const QString kind = ToQString(scene.GetContext().files.GetTypeName(file.kind));
        list->AddItem({ToQString(file.name), kind, found ? ToQString(file.path) : tr("Missing")},
                      found ? foundIcon : missingIcon);
        missing += !found;
    }
    const QString summary = list->GetItemCount() == 0
                                ? tr("The scene uses no other files.")
                                : tr("Files: %1. Missing: %2.").arg(list->GetItemCount()).arg(missing);

    Form& form = GetForm();
    // A layout without an alignment fills the space it is given, so the list can use the whole
    // window.
    form.layout()->setAlignment({});
    form.Custom("files", {}, list);
    // The text is captured by value because the form keeps the function beyond the constructor.
    // Three files, one with an empty path, read "Files: 3. Missing: 1."
    form.Label("summary", {}, [summary] { return summary; });
    resize(kSize);
}

} // namespace zelto
