#include "controls/form/CDialogBaseNoObject.h"

#include <QPainter>
#include <QToolButton>
#include <QVBoxLayout>

namespace zelto {

namespace {

constexpr int kMargin = 8;

/// A band with a chevron and the title; checked while the page is open.
class TitleStrip : public QToolButton {
public:
    explicit TitleStrip(const QString& title)
    {
        setText(title);
        setCheckable(true);
        setChecked(true);
        setAttribute(Qt::WA_Hover);
        setSizePolicy(QSizePolicy::Preferred, QSizePolicy::Fixed);
        QFont bold;
        bold.setBold(true);
        setFont(bold);
    }

    QSize sizeHint() const override
    {
        return {kTextLeft + fontMetrics().horizontalAdvance(text()), fontMetrics().height() + kMargin};
    }
    QSize minimumSizeHint() const override { return sizeHint(); }

protected:
    void paintEvent(QPaintEvent*) override
    {
        QPainter painter(this);
        painter.setRenderHint(QPainter::Antialiasing);
        const QColor ink = palette().color(QPalette::WindowText);
        QColor tint = ink;
        tint.setAlpha(underMouse() || hasFocus() ? 42 : 24);
        painter.fillRect(rect(), tint);
        painter.setPen(QPen(ink, 1.5, Qt::SolidLine, Qt::RoundCap, Qt::RoundJoin));
        painter.drawText(rect().adjusted(kTextLeft, 0, 0, 0), Qt::AlignVCenter, text());

        constexpr QPointF kChevron[] = {{-2, -4}, {2, 0}, {-2, 4}};
        painter.translate(kMargin + 4, height() / 2.0);
        painter.rotate(isChecked() ? 90 : 0);
        painter.drawPolyline(kChevron, std::size(kChevron));
    }

private:
    static constexpr int kTextLeft = 3 * kMargin;
};

} // namespace

CDialogBaseNoObject::CDialogBaseNoObject(const QString& title, EditTarget& target, QWidget* parent)
    : QFrame(parent), m_form(new Form(target))
{
    auto* layout = new QVBoxLayout(this);
    layout->setContentsMargins({});
    layout->setSpacing(0);
    if (!title.isEmpty()) {
        m_strip = new TitleStrip(title);
        m_strip->setObjectName("title");
        layout->addWidget(m_strip);
        connect(m_strip, &QToolButton::toggled, m_form, &QWidget::setVisible);
        connect(m_strip, &QToolButton::toggled, this, &CDialogBaseNoObject::folded);
    }
    m_form->layout()->setContentsMargins(kMargin, kMargin - 2, kMargin, kMargin);
    layout->addWidget(m_form);
}

bool CDialogBaseNoObject::IsCollapsed() const
{
    return m_strip && !m_strip->isChecked();
}

void CDialogBaseNoObject::Collapse()
{
    if (m_strip)
        m_strip->setChecked(false);
}

void CDialogBaseNoObject::Expand()
{
    if (m_strip)
        m_strip->setChecked(true);
}

} // namespace zelto
