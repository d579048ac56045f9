#pragma once

// Works the editors of forms as a user does. Editors are found by their keys, among those that are shown.

#include "controls/number/CNumericEdit.h"
#include "support/Waiting.h"

#include <QAbstractButton>
#include <QApplication>
#include <QDialog>
#include <QLabel>
#include <QLineEdit>
#include <QStyleOptionSpinBox>
#include <QTest>
#include <QTimer>

#include <functional>
#include <stdexcept>

namespace zelto::test {

template <class Editor = QWidget>
Editor& FindEditor(const QWidget& root, QAnyStringView key)
{
    for (Editor* editor : root.findChildren<Editor*>(key.toString())) {
        if (editor->isVisibleTo(&root))
            return *editor;
    }
    throw std::runtime_error("no editor " + key.toString().toStdString() + " is shown");
}

/// Shows the window and gives it the keyboard.
inline void ShowActive(QWidget& window)
{
    if (!window.isVisible()) // newer versions of Qt would tell a dialog once more that it is shown
        window.show();
    // A window can take the keyboard only once it is on the screen.
    const bool exposed = QTest::qWaitForWindowExposed(&window, 30000);
    window.activateWindow();
    if (!exposed || !WaitUntil([&] { return QApplication::activeWindow() == &window; }))
        throw std::runtime_error("the window does not become active");
}

/// Replaces the text of a field, without leaving it.
inline QWidget& TypeOnly(const QWidget& root, const QString& key, const QString& text)
{
    QWidget* field = &FindEditor(root, key);
    while (field->focusProxy())
        field = field->focusProxy();
    field->setFocus();
    QTest::keyClick(field, Qt::Key_A, Qt::ControlModifier);
    QTest::keyClick(field, Qt::Key_Backspace);
    QTest::keyClicks(field, text);
    return *field;
}

/// Types and presses Enter, which in a dialog is OK too.
inline void Enter(const QWidget& root, const QString& key, const QString& text)
{
    QTest::keyClick(&TypeOnly(root, key, text), Qt::Key_Return);
}

/// Types and leaves the field.
inline void Fill(const QWidget& root, const QString& key, const QString& text)
{
    TypeOnly(root, key, text).clearFocus();
}

inline void Click(const QWidget& root, const QString& key, Qt::KeyboardModifiers modifiers = {})
{
    auto& button = FindEditor<QAbstractButton>(root, key);
    QTest::mouseClick(&button, Qt::LeftButton, modifiers, QPoint(6, button.height() / 2));
}

/// What a label, button or field shows.
inline std::string TextOf(const QWidget& root, const QString& key)
{
    const QWidget& editor = FindEditor(root, key);
    const auto* field = editor.findChild<QLineEdit*>();
    return (field ? field->text() : editor.property("text").toString()).toStdString();
}

inline bool IsEnabled(const QWidget& root, const QString& key)
{
    return FindEditor(root, key).isEnabled();
}

inline bool IsChecked(const QWidget& root, const QString& key)
{
    return FindEditor<QAbstractButton>(root, key).isChecked();
}

inline QPoint UpperArrowOf(const CNumericEdit& edit)
{
    QStyleOptionSpinBox option;
    option.initFrom(&edit);
    option.frame = true;
    return edit.style()->subControlRect(QStyle::CC_SpinBox, &option, QStyle::SC_SpinBoxUp, &edit).center();
}

/// Moves the mouse with its left button held.
inline void DragTo(QWidget& widget, QPoint point, Qt::KeyboardModifiers modifiers = {})
{
    QMouseEvent move(QEvent::MouseMove, point, widget.mapToGlobal(point), Qt::NoButton, Qt::LeftButton, modifiers);
    QApplication::sendEvent(&widget, &move);
}

/// Runs `work` in the modal dialog that opens next; one that it leaves open is cancelled.
inline void InNextDialog(std::function<void(QDialog&)> work)
{
    auto* watch = new QTimer(qApp);
    QObject::connect(watch, &QTimer::timeout, [watch, work = std::move(work)] {
        auto* dialog = qobject_cast<QDialog*>(QApplication::activeModalWidget());
        if (!dialog)
            return;
        watch->stop();
        ShowActive(*dialog);
        work(*dialog);
        if (dialog->isVisible())
            dialog->reject();
        watch->deleteLater();
    });
    watch->start(5);
}

} // namespace zelto::test
