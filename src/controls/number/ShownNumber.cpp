#include "controls/number/ShownNumber.h"

#include "foundation/text/Numbers.h"
#include "foundation/text/QtText.h"

namespace zelto {

QString WithoutMinusOfZero(const QString& number)
{
    bool isNumber = false;
    const bool isZero = number.toDouble(&isNumber) == 0 && isNumber;
    return isZero && number.startsWith('-') ? number.mid(1) : number;
}

QString ShownNumber(double value, int decimals)
{
    return WithoutMinusOfZero(ToQString(FormatNumber(value, decimals)));
}

} // namespace zelto
