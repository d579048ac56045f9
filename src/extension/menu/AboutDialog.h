#pragma once

#include <QDialog>

namespace zelto {

struct ZeltoCtrlShared;

/// Tells what the extension is, and who is connected through it.
class AboutDialog : public QDialog {
public:
    AboutDialog(const ZeltoCtrlShared& shared, QWidget* owner);
};

} // namespace zelto
