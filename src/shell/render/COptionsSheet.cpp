#include "shell/render/COptionsSheet.h"

#include "controls/Keyboard.h"
#include "foundation/settings/Preferences.h"
#include "shell/render/COptPOVRayPage.h"

#include <QDialogButtonBox>
#include <QPushButton>
#include <QTabWidget>
#include <QVBoxLayout>

namespace zelto {

COptionsSheet::COptionsSheet(Preferences& preferences, double cameraAspect, QWidget* parent)
    : QDialog(parent), m_preferences(preferences), m_page(new COptPOVRayPage(preferences.Get(), cameraAspect)),
      m_buttons(new QDialogButtonBox(QDialogButtonBox::Ok | QDialogButtonBox::Cancel | QDialogButtonBox::Apply))
{
    constexpr int kCharactersPerLine = 72; // room for the paths
    setWindowTitle(tr("Rendering Options"));

    m_page->layout()->setContentsMargins(QMargins() + fontMetrics().height() * 2 / 3);
    m_page->setMinimumWidth(fontMetrics().averageCharWidth() * kCharactersPerLine);
    auto* tabs = new QTabWidget;
    tabs->addTab(m_page, tr("POV-Ray 3.5"));
    auto* layout = new QVBoxLayout(this);
    layout->addWidget(tabs);
    layout->addWidget(m_buttons);

    QPushButton* apply = m_buttons->button(QDialogButtonBox::Apply);
    apply->setEnabled(false);
    connect(m_page, &Form::edited, apply, [apply] { apply->setEnabled(true); });
    connect(apply, &QPushButton::clicked, this, &COptionsSheet::Apply);
    connect(m_buttons, &QDialogButtonBox::accepted, this, &COptionsSheet::accept);
    connect(m_buttons, &QDialogButtonBox::rejected, this, &COptionsSheet::reject);
}

void COptionsSheet::accept()
{
    Apply();
    QDialog::accept();
}

void COptionsSheet::Apply()
{
    CommitTyping();
    m_preferences.Change([this](GlobalState& options) { m_page->ApplyTo(options); });
    m_buttons->button(QDialogButtonBox::Apply)->setEnabled(false);
    emit applied();
}

} // namespace zelto
