#include "shell/help/CDlgAbout.h"

#include "shell/help/Banner.h"

#include <QDialogButtonBox>
#include <QVBoxLayout>

namespace zelto {

CDlgAbout::CDlgAbout(QWidget* parent) : QDialog(parent)
{
    setWindowTitle(tr("About Zelto For Windows"));

    auto* banner = new Banner;
    banner->SetStatus(tr("A modeller for the POV-Ray ray tracer"));
    auto* buttons = new QDialogButtonBox(QDialogButtonBox::Close);
    connect(buttons, &QDialogButtonBox::rejected, this, &QDialog::reject);

    auto* layout = new QVBoxLayout(this);
    layout->setSizeConstraint(QLayout::SetFixedSize);
    layout->addWidget(banner);
    layout->addWidget(buttons);
}

} // namespace zelto
