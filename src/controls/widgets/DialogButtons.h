#pragma once

#include <QDialogButtonBox>

namespace zelto {

/// The standard buttons of a dialog. The Tab key reaches each of them, wherever the desktop puts it.
class DialogButtons : public QDialogButtonBox {
public:
    using QDialogButtonBox::QDialogButtonBox;

protected:
    bool event(QEvent* event) override
    {
        const bool known = QDialogButtonBox::event(event);
        // It is the button that the desktop puts first. The Tab key would jump there, past those made before it.
        setFocusProxy(nullptr);
        return known;
    }
};

} // namespace zelto
