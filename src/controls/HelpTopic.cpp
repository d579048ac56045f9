/*
 * Keeps a widget's help topic in a dynamic property, and finds it by climbing from a widget
 * through its parents.
 */
#include "controls/HelpTopic.h"

#include <QVariant>
#include <QWidget>

namespace zelto {
namespace {

constexpr char kProperty[] = "helpTopic";

} // namespace

void SetHelpTopic(QWidget& widget, HelpTopic topic)
{
    widget.setProperty(kProperty, static_cast<int>(topic));
}

std::optional<HelpTopic> HelpTopicOf(const QWidget* widget)
{
    for (; widget; widget = widget->parentWidget()) {
        // Tests for validity, not for zero: `Contents` is 0 and counts.
        if (const QVariant topic = widget->property(kProperty); topic.isValid())
            return static_cast<HelpTopic>(topic.toInt());
    }
    return std::nullopt;
}

} // namespace zelto
