/*
 * Draws a label as a link and opens its target through the desktop. A left click released inside
 * it, or Enter or Space, leads to Open, which runs the action if one is set and otherwise calls
 * OpenLink, whose result becomes the visited state. Measuring and painting both take their font
 * from GetShownFont, so the size that Fit applies is the size that the painted text needs.
 */
#include "controls/widgets/CHyperLink.h"

#include "controls/ToolTip.h"

#include <QApplication>
#include <QDesktopServices>
#include <QFileInfo>
#include <QKeyEvent>
#include <QMessageBox>
#include <QPainter>
#include <QStyle>
#include <QUrl>

namespace zelto {

namespace {

/// Answers what went wrong; empty when nothing did.
QString HandToDesktop(const QUrl& url)
{
    if (const QFileInfo file(url.toLocalFile()); url.isLocalFile()) {
        // The folder is tested before the file, so that a wrong path and a missing file get
        // different messages.
        if (!QFileInfo::exists(file.path()))
            return CHyperLink::tr("The specified path was not found.");
        if (!file.exists())
            return CHyperLink::tr("The specified file was not found.");
        if (!file.isReadable())
            return CHyperLink::tr("The operating system denied\naccess to the specified file.");
    }
    // Any other scheme would start whatever program has claimed it.
    const bool isKnown = QStringList{"http", "https", "mailto", "file"}.contains(url.scheme());
    if (isKnown && QDesktopServices::openUrl(url))
        return {};
    return CHyperLink::tr("There is no application associated\nwith the given filename extension.");
}

} // namespace

bool OpenLink(const QString& target, QWidget* parent)
{
    const QString failure = HandToDesktop(QUrl::fromUserInput(target));
    if (failure.isEmpty())
        return true;
    QApplication::beep();
    QMessageBox::warning(parent, QApplication::applicationDisplayName(),
                         CHyperLink::tr("Unable to open hyperlink:\n\n") + failure);
    return false;
}

CHyperLink::CHyperLink(const QString& text, QWidget* parent) : QLabel(text, parent)
{
    setTextFormat(Qt::PlainText);
    // A click opens the link but doesn't take the keyboard from the widget that has it.
    setFocusPolicy(Qt::TabFocus);
    SetLink(text);
}

void CHyperLink::SetLink(const QString& target)
{
    m_target = target;
    // A text that is already there stays, so a later call changes the target and the tip but not
    // what is shown.
    if (text().isEmpty())
        setText(target);
    setToolTip(ToolTipOf(target));
    Fit();
}

void CHyperLink::SetAction(std::function<void()> action)
{
    m_action = std::move(action);
    // The tip was made from the target, which Open no longer uses once an action is set.
    setToolTip({});
}

void CHyperLink::SetLinkColours(const QColor& link, const QColor& visited)
{
    m_linkColor = link;
    m_visitedColor = visited;
    update();
}

void CHyperLink::SetVisitedState(bool visited)
{
    m_visited = visited;
    update();
}

void CHyperLink::SetUnderlined(bool underlined)
{
    m_underlined = underlined;
    Fit();
    update();
}

void CHyperLink::SetFitToText(bool fit)
{
    m_fitToText = fit;
    Fit();
}

QFont CHyperLink::GetShownFont() const
{
    constexpr int kGrowth = 4;
    QFont shown = font();
    if (m_underlined) {
        shown.setUnderline(true);
        // Asks fontInfo, because a font that was set in points has a pixelSize of -1. A font of 13
        // pixels is shown at 17.
        shown.setPixelSize(fontInfo().pixelSize() + kGrowth);
    }
    return shown;
}

QSize CHyperLink::sizeHint() const
{
    return QFontMetrics(GetShownFont()).size(0, text());
}

void CHyperLink::Fit()
{
    const auto policy = m_fitToText ? QSizePolicy::Fixed : QSizePolicy::Preferred;
    setSizePolicy(policy, policy);
    updateGeometry();
    // Places the text's size inside the present geometry. With right alignment, a widget 200 wide
    // whose text needs 80 moves 120 to the right, so its right edge stays put.
    if (m_fitToText)
        setGeometry(QStyle::alignedRect(layoutDirection(), alignment(), sizeHint(), geometry()));
}

void CHyperLink::Open()
{
    if (m_action)
        m_action();
    else
        SetVisitedState(OpenLink(m_target, this));
}

void CHyperLink::paintEvent(QPaintEvent*)
{
    QPainter painter(this);
    painter.setFont(GetShownFont());
    painter.setPen(m_visited ? m_visitedColor : m_linkColor);
    painter.drawText(rect(), alignment(), text());
    if (hasFocus()) {
        painter.setPen(QPen(painter.pen().color(), 0, Qt::DotLine));
        // The outline is drawn one pixel beyond the right and bottom of the rectangle it is given,
        // so without the -1 those two sides would fall outside the widget.
        painter.drawRect(rect().adjusted(0, 0, -1, -1));
    }
}

void CHyperLink::mousePressEvent(QMouseEvent* event)
{
    event->setAccepted(event->button() == Qt::LeftButton);
}

void CHyperLink::mouseReleaseEvent(QMouseEvent* event)
{
    // Dragging off the link before letting go cancels the click.
    if (event->button() == Qt::LeftButton && rect().contains(event->pos()))
        Open();
}

void CHyperLink::keyPressEvent(QKeyEvent* event)
{
    if (event->key() == Qt::Key_Return || event->key() == Qt::Key_Enter || event->key() == Qt::Key_Space)
        Open();
    else
        QLabel::keyPressEvent(event);
}

} // namespace zelto
