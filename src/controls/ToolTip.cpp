#include "controls/ToolTip.h"

#include <QTextDocument>

namespace zelto {

QString ToolTipOf(const QString& text)
{
    return Qt::mightBeRichText(text) ? Qt::convertFromPlainText(text) : text; // screen readers read the tags too
}

} // namespace zelto
