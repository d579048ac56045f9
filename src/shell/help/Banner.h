#pragma once

#include <QWidget>

namespace zelto {

/// The program's picture with its name and build number, for the splash window and the About box.
class Banner : public QWidget {
    Q_OBJECT

public:
    explicit Banner(QWidget* parent = nullptr);

    /// A line of small print below the name.
    void SetStatus(const QString& text);

protected:
    void paintEvent(QPaintEvent* event) override;

private:
    QString m_status;
};

} // namespace zelto
