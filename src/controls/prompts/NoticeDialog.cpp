#include "controls/prompts/NoticeDialog.h"

#include "controls/widgets/CCtrlStaticBold.h"
#include "foundation/text/QtText.h"

#include <QLabel>
#include <QListWidget>
#include <QPushButton>

namespace zelto {

NoticeDialog::NoticeDialog(const QString& title, QStyle::StandardPixmap icon, QWidget* parent,
                           QDialogButtonBox::StandardButtons buttons)
    : FormDialog(title, parent, buttons)
{
    constexpr int kCharactersPerLine = 62;
    SetPicture(style()->standardIcon(icon));
    GetForm().setMinimumWidth(fontMetrics().averageCharWidth() * kCharactersPerLine);
}

void NoticeDialog::AddHeading(const QString& text)
{
    constexpr int kGrowth = 6;
    GetForm().Custom("heading", {}, new CCtrlStaticBold(text, kGrowth));
}

QLabel* NoticeDialog::AddText(const QString& text)
{
    QLabel* label = GetForm().Note(text).Get();
    label->setTextFormat(Qt::PlainText);
    label->setTextInteractionFlags(Qt::TextSelectableByMouse);
    return label;
}

void NoticeDialog::AddField(const QString& key, const QString& caption, const QString& text)
{
    GetForm().Label(key, caption, [text] { return text; })->setTextFormat(Qt::PlainText);
}

QListWidget* NoticeDialog::AddList(const QString& key, const std::vector<std::string>& names)
{
    constexpr int kShownRows = 7;
    auto* list = new QListWidget;
    list->setUniformItemSizes(true);
    list->setFixedHeight(kShownRows * fontMetrics().lineSpacing());
    for (const std::string& name : names)
        list->addItem(ToQString(name));
    return GetForm().Custom(key, {}, list).Get();
}

void NoticeDialog::RenameButton(QDialogButtonBox::StandardButton button, const QString& text)
{
    GetButtons().button(button)->setText(text);
}

} // namespace zelto
