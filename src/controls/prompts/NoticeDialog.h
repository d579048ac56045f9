#pragma once

#include "controls/form/FormDialog.h"

#include <QStyle>

class QListWidget;

namespace zelto {

/// A small dialog that tells of a problem: an icon beside its rows.
class NoticeDialog : public FormDialog {
    Q_OBJECT

protected:
    NoticeDialog(const QString& title, QStyle::StandardPixmap icon, QWidget* parent,
                 QDialogButtonBox::StandardButtons buttons = QDialogButtonBox::Ok);

    void AddHeading(const QString& text);
    /// Plain text that can be selected and copied.
    QLabel* AddText(const QString& text);
    void AddField(const QString& key, const QString& caption, const QString& text);
    QListWidget* AddList(const QString& key, const std::vector<std::string>& names);
    void RenameButton(QDialogButtonBox::StandardButton button, const QString& text);
};

} // namespace zelto
