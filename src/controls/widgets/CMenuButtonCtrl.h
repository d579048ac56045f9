#pragma once

#include <QPushButton>

#include <functional>

namespace zelto {

/// A push button that drops a menu down, which is filled anew for every opening.
class CMenuButtonCtrl : public QPushButton {
    Q_OBJECT

public:
    CMenuButtonCtrl(const QString& text, std::function<void(QMenu&)> fill, QWidget* parent = nullptr);
};

} // namespace zelto
