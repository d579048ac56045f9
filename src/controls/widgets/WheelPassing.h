#pragma once

#include <QWheelEvent>

namespace zelto {

/// A field or combo box that leaves the wheel to the panel it stands in, also while it has the keyboard.
template <class Field>
class WheelPassing : public Field {
public:
    explicit WheelPassing(QWidget* parent = nullptr) : Field(parent) { this->setFocusPolicy(Qt::StrongFocus); }

protected:
    void wheelEvent(QWheelEvent* event) override { event->ignore(); }
};

} // namespace zelto
