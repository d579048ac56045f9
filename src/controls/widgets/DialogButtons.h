#pragma once

#include <QDialogButtonBox>
#include <QEvent>
#include <QLayout>

namespace zelto {

/// The standard buttons of a dialog. The Tab key goes through them in the order in which the desktop puts them.
class DialogButtons : public QDialogButtonBox {
public:
    using QDialogButtonBox::QDialogButtonBox;

protected:
    bool event(QEvent* event) override
    {
        const bool known = QDialogButtonBox::event(event);
        // It is the button that the desktop puts first. The Tab key would jump there, past those made before it.
        setFocusProxy(nullptr);
        if (event->type() == QEvent::Show || event->type() == QEvent::LayoutRequest)
            OrderForTab();
        return known;
    }

private:
    void OrderForTab() const
    {
        QWidget* before = nullptr;
        for (int i = 0; i < layout()->count(); ++i) {
            QWidget* button = layout()->itemAt(i)->widget();
            if (before && button)
                setTabOrder(before, button);
            before = button ? button : before;
        }
    }
};

} // namespace zelto
