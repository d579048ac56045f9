/*
 * Keeps a line edit within a number of UTF-8 bytes through a validator that shortens the text in
 * place and then accepts it, so that too long an input is cut and not refused.
 */
#include "controls/widgets/ByteLimit.h"

#include "foundation/text/QtText.h"
#include "foundation/text/Text.h"

#include <QLineEdit>
#include <QValidator>

namespace zelto {
namespace {

class ByteLimit : public QValidator {
public:
    ByteLimit(std::size_t bytes, QObject* parent) : QValidator(parent), m_bytes(bytes) {}

    State validate(QString& text, int& cursor) const override
    {
        if (text.toUtf8().size() <= qsizetype(m_bytes))
            return Acceptable;
        // What was typed ends at the cursor, and gives way to what stood behind it.
        const std::string behind = CutToBytes(text.mid(cursor).toStdString(), m_bytes);
        // With a limit of 5, "abcd" before the cursor and "xy" behind it become "abc" and "xy",
        // with the cursor at 3.
        const QString before = ToQString(CutToBytes(text.left(cursor).toStdString(), m_bytes - behind.size()));
        text = before + ToQString(behind);
        cursor = int(before.size());
        return Acceptable;
    }

private:
    std::size_t m_bytes;
};

} // namespace

void LimitBytes(QLineEdit& field, std::size_t bytes)
{
    // setValidator takes no ownership; the parent is what deletes the validator with the field.
    field.setValidator(new ByteLimit(bytes, &field));
}

} // namespace zelto
