#include "controls/widgets/CFlatButton.h"

namespace zelto {

CFlatButton::CFlatButton(const QIcon& icon, const QString& tip, QWidget* parent) : QToolButton(parent)
{
    setAutoRaise(true);
    setIcon(icon);
    setToolTip(tip);
    setAccessibleName(tip);
}

} // namespace zelto
