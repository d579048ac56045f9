/*
 * Styles a slim scroll bar and converts between the extent of a content and Qt's range, which ends
 * at the last position instead of the content's end.
 */
#include "controls/widgets/CScrollDisplay.h"

namespace zelto {

CScrollDisplay::CScrollDisplay(QWidget* parent) : QScrollBar(Qt::Vertical, parent)
{
    // Greys that show on light and on dark windows.
    setStyleSheet(R"(
        QScrollBar { width: 9px; background: rgba(127, 127, 127, 40); }
        QScrollBar::handle { min-height: 24px; margin: 1px; border-radius: 3px; background: rgba(127, 127, 127, 170); }
        QScrollBar::handle:hover { background: rgb(127, 127, 127); }
        QScrollBar::add-line, QScrollBar::sub-line { height: 0; border: none; }
        QScrollBar::add-page, QScrollBar::sub-page { background: none; })");
}

void CScrollDisplay::SetData(const ScrollInfo& info)
{
    // The order matters: the range is computed from the page step, and setValue clamps to the
    // range. Content from 0 to 100 with a page of 30 gives a range of 0 to 70, so position 90
    // becomes 70.
    setPageStep(qBound(0, info.page, qMax(info.maximum - info.minimum, 0)));
    setRange(info.minimum, info.maximum - pageStep());
    setValue(info.position);
}

CScrollDisplay::ScrollInfo CScrollDisplay::GetData() const
{
    return {minimum(), maximum() + pageStep(), pageStep(), value()};
}

} // namespace zelto
