#pragma once

#include <QElapsedTimer>
#include <QString>

class QAbstractItemView;

namespace zelto {

/// Typed letters that follow each other quickly choose a row by its name, which a whole one fits best.
class NameSearch {
public:
    /// For the view's `keyboardSearch`.
    void Type(const QString& letters, QAbstractItemView& view);
    /// The next letter begins another name.
    void End() { m_sought.clear(); }

private:
    QString m_sought;
    QElapsedTimer m_sinceLetter;
};

} // namespace zelto
