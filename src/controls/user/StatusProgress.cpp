/*
 * Shows a label and a bar while work runs and takes no room otherwise. ShowProgress paints within
 * the call, and ShowProgressLater runs the same code with updates switched off, which leaves the
 * painting to the event loop. ShowIdle hides both again.
 */
#include "controls/user/StatusProgress.h"

#include "controls/widgets/ElidedLabel.h"

#include <QCoreApplication>
#include <QHBoxLayout>
#include <QProgressBar>

namespace zelto {

namespace {

constexpr QSize kBarSize(120, 12);

} // namespace

StatusProgress::StatusProgress(QWidget* parent) : QWidget(parent), m_text(new ElidedLabel), m_bar(new QProgressBar)
{
    m_bar->setRange(0, 1000);
    m_bar->setTextVisible(false);
    m_bar->setFixedSize(kBarSize);
    auto* layout = new QHBoxLayout(this);
    layout->setContentsMargins({});
    layout->addWidget(m_text);
    layout->addWidget(m_bar);
    hide();
}

void StatusProgress::ShowProgress(const QString& text, int thousandths)
{
    // The layout is redone only for a first showing or a new text; otherwise moving the bar is
    // enough.
    if (isHidden() || text != m_text->text()) {
        m_text->setText(text);
        show();
        // The parent has to give this widget its new size before the repaint, and no event loop is
        // running to deliver that request.
        QCoreApplication::sendPostedEvents(parentWidget(), QEvent::LayoutRequest);
        layout()->activate();
        repaint();
    }
    m_bar->setValue(thousandths); // paints by itself
}

void StatusProgress::ShowProgressLater(const QString& text, int thousandths)
{
    setUpdatesEnabled(false);
    ShowProgress(text, thousandths);
    setUpdatesEnabled(true); // asks for an update
}

void StatusProgress::ShowIdle()
{
    hide();
}

} // namespace zelto
