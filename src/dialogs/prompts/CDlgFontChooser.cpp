/*
 * Shows the fonts in a sorted list, where the row number says nothing about the place in
 * `m_fonts`. Each row therefore carries its font's index as item data, and `GetSelectedFont` uses
 * it to get from the selected row back to the font. A change of the selection leads to
 * `RefreshSample`, and the caller reads the result through `GetChosenPath`.
 */
#include "dialogs/prompts/CDlgFontChooser.h"

#include "controls/HelpTopic.h"
#include "controls/Icons.h"
#include "controls/lists/CNewListCtrl.h"
#include "foundation/files/Paths.h"
#include "foundation/text/QtText.h"
#include "foundation/text/Text.h"

#include <QFontDatabase>
#include <QLabel>

namespace zelto {

namespace {

enum Column { kName, kFile };

constexpr QSize kListSize(560, 300);
constexpr int kSamplePixels = 72;
constexpr int kSampleHeight = 110;

} // namespace

CDlgFontChooser::CDlgFontChooser(std::vector<InstalledFont> fonts, const std::string& fontFile,
                                 const QString& sampleText, QWidget* parent)
    : FormDialog(tr("Select Installed Font"), parent), m_fonts(std::move(fonts)),
      m_list(new CNewListCtrl({tr("Font name"), tr("Filename")})), m_sample(new QLabel(sampleText))
{
    SetHelpTopic(*this, HelpTopic::Text);
    Form& form = GetForm();
    form.Note(tr("Installed Fonts:"));
    form.Custom("fonts", {}, m_list);
    form.Note(tr("Sample:"));
    form.Custom("sample", {}, m_sample);

    // Keeps a sample text that contains tags from being shown as rich text.
    m_sample->setTextFormat(Qt::PlainText);
    m_sample->setFrameShape(QFrame::StyledPanel);
    // The width of the text is ignored and the height is fixed, so neither a long sample nor a
    // tall font changes the size of the dialog.
    m_sample->setSizePolicy(QSizePolicy::Ignored, QSizePolicy::Fixed);
    m_sample->setFixedHeight(kSampleHeight);
    m_list->setMinimumSize(kListSize);
    // 55 percent of the width of 560, which is 308 pixels.
    m_list->setColumnWidth(kName, kListSize.width() * 55 / 100);

    const QIcon icon = Icon("font");
    for (int index = 0; const auto& [family, style, path] : m_fonts)
        m_list->AddItem({ToQString(family + ' ' + style), ToQString(FileNameOf(path))}, icon, index++);
    m_list->Sort(kName, true);

    // Connected before the loop below, so that selecting the initial font also updates the sample.
    connect(m_list, &CNewListCtrl::itemChanged, this, &CDlgFontChooser::RefreshSample);
    connect(m_list, &CNewListCtrl::doubleClicked, this, &CDlgFontChooser::accept);
    // Goes through the rows in sorted order and stops at the first match, since `GetSelectedFont`
    // is then no longer null. Without a match no row gets selected here.
    for (int row = 0; row < m_list->GetItemCount() && !GetSelectedFont(); ++row) {
        const std::string& path = m_fonts[m_list->GetItemData(row)].path;
        if (EqualNoCase(fontFile, path) || EqualNoCase(fontFile, FileNameOf(path)))
            m_list->SelectItem(row);
    }
}

void CDlgFontChooser::showEvent(QShowEvent* event)
{
    FormDialog::showEvent(event);
    // The scrolling waits until the dialog is shown, because the constructor runs before the list
    // has its final size.
    if (const int row = m_list->GetNextSelected(); row >= 0)
        m_list->scrollTo(m_list->model()->index(row, kName), QAbstractItemView::PositionAtCenter);
}

const InstalledFont* CDlgFontChooser::GetSelectedFont() const
{
    // The pointer leads into `m_fonts` and stays valid because the vector is not changed after
    // construction.
    const int row = m_list->GetNextSelected();
    return row < 0 ? nullptr : &m_fonts[m_list->GetItemData(row)];
}

std::string CDlgFontChooser::GetChosenPath() const
{
    return GetSelectedFont() ? GetSelectedFont()->path : std::string();
}

void CDlgFontChooser::RefreshSample()
{
    if (const InstalledFont* chosen = GetSelectedFont()) {
        // The database picks weight and slant from the style name, but takes the size in points,
        // so the pixel size is set afterwards. It falls back to the default font for a pair it
        // does not know; setting the family again keeps the chosen one even then.
        QFont font = QFontDatabase::font(ToQString(chosen->family), ToQString(chosen->style), kSamplePixels);
        font.setFamily(ToQString(chosen->family));
        font.setPixelSize(kSamplePixels);
        m_sample->setFont(font);
    }
}

} // namespace zelto
