// The rows of a `Form` in which one of several entries is chosen.

#include "controls/form/Form.h"

#include "controls/widgets/WheelPassing.h"
#include "foundation/text/QtText.h"

#include <QButtonGroup>
#include <QComboBox>
#include <QListWidget>
#include <QRadioButton>

namespace zelto {
namespace {

/// Asks for little room, and takes what it gets.
class RowList : public QListWidget {
public:
    RowList() { setUniformItemSizes(true); }

    QSize sizeHint() const override { return minimumSizeHint(); }
};

/// A step of `Reload` that fills the box anew only when its entries are others, which keeps its scroll position.
template <class Box>
std::function<void()> Filler(Box& box, Form::Texts texts)
{
    // The function remembers in shown what it filled in last, which is why it is mutable. It
    // starts out empty like the box, so a first list without entries needs no work.
    return [&box, texts = std::move(texts), shown = QStringList()]() mutable {
        if (QStringList now = texts(); now != shown) {
            // Refilling a list could emit itemSelectionChanged and look like a choice of the user.
            // As clear also drops the current entry, the step that sets it has to be added after
            // this one.
            const QSignalBlocker quiet(box);
            shown = std::move(now);
            box.clear();
            box.addItems(shown);
        }
    };
}

} // namespace

Form::Row<QComboBox> Form::IndexChoice(const QString& key, const QString& caption, Texts items, Binding<int> index,
                                       Changes changes)
{
    QComboBox* box = new WheelPassing<QComboBox>;
    if (items)
        OnReload(Filler(*box, std::move(items)));
    OnReload([box, get = index.get] { box->setCurrentIndex(get()); });
    // activated comes only from the user, so loading writes nothing. It also comes when the
    // current entry is picked again, hence the comparison with the stored index, which is read
    // only in an active form.
    connect(box, &QComboBox::activated, this, [this, index, changes](int chosen) {
        if (m_active && chosen != index.get())
            Commit(changes, [&] { index.set(chosen); });
    });
    return Custom(key, caption, box);
}

Form::Row<QComboBox> Form::Choice(const QString& key, const QString& caption, const QStringList& items,
                                  Binding<int> value, Changes changes)
{
    Row<QComboBox> row = IndexChoice(key, caption, nullptr, std::move(value), changes);
    // The first item added to an empty box becomes current at once, but without activated, so
    // nothing is written. The next Reload shows the stored index.
    row->addItems(items);
    return row;
}

Form::Row<QComboBox> Form::ValueChoice(const QString& key, const QString& caption,
                                       std::function<std::vector<ChoiceEntry>()> entries, Binding<int> value,
                                       Changes changes)
{
    const auto texts = [entries] {
        QStringList list;
        for (const ChoiceEntry& entry : entries())
            list << entry.text;
        return list;
    };
    const auto getIndex = [entries, get = value.get] {
        const std::vector<ChoiceEntry> all = entries();
        const auto entry = std::ranges::find(all, get(), &ChoiceEntry::value);
        // With entries of the values 10 and 20, a stored 20 gives index 1, and 30 gives -1, which
        // clears the choice. Of entries with equal values the first is shown.
        return entry == all.end() ? -1 : static_cast<int>(entry - all.begin());
    };
    const auto setIndex = [entries, set = value.set](int index) {
        // The entries are asked for anew and may be fewer by now; an index past their end writes
        // nothing.
        if (const std::vector<ChoiceEntry> all = entries(); index < std::ssize(all))
            set(all[index].value);
    };
    return IndexChoice(key, caption, texts, {getIndex, setIndex}, changes);
}

Form::Row<QComboBox> Form::NameChoice(const QString& key, const QString& caption, Texts names,
                                      Binding<std::string> value, Changes changes)
{
    const auto getIndex = [names, get = value.get] { return static_cast<int>(names().indexOf(ToQString(get()))); };
    const auto setIndex = [names, set = value.set](int index) { set(names().value(index).toStdString()); };
    return IndexChoice(key, caption, names, {getIndex, setIndex}, changes);
}

Form::Row<QWidget> Form::Radio(const QString& key, const QString& caption, int columns, const QStringList& items,
                               Binding<int> value, Changes changes)
{
    auto* group = new QButtonGroup(this);
    OnReload([group, get = value.get] {
        group->setExclusive(false); // or the last one could not be turned off
        // A value that is no index turns all buttons off. setChecked emits no click, so nothing is
        // written.
        for (QAbstractButton* button : group->buttons())
            button->setChecked(group->id(button) == get());
        group->setExclusive(true);
    });
    connect(group, &QButtonGroup::idClicked, this, [this, value, changes](int chosen) {
        if (m_active && chosen != value.get())
            Commit(changes, [&] { value.set(chosen); });
    });
    // Grid calls this function before it returns, so the captured references are still alive. The
    // id in the group is the index, and a key "mode" gives "mode0", "mode1" and so on.
    return Grid(caption, columns, [&] {
        for (int index = 0; index < items.size(); ++index)
            group->addButton(Custom(key + QString::number(index), {}, new QRadioButton(items[index])).Get(), index);
    });
}

Form::Row<QListWidget> Form::List(const QString& key, const QString& caption, Texts items, Binding<int> current,
                                  Changes changes)
{
    QListWidget* list = new RowList;
    OnReload(Filler(*list, std::move(items)));
    OnReload([list, get = current.get] {
        const QSignalBlocker quiet(list);
        list->setCurrentRow(get(), QItemSelectionModel::ClearAndSelect);
    });
    connect(list, &QListWidget::itemSelectionChanged, this, [this, list, current, changes] {
        const QModelIndexList selected = list->selectionModel()->selectedIndexes();
        // An emptied selection is not written, and neither is the row that is already stored.
        if (!m_active || selected.empty() || selected[0].row() == current.get())
            return;
        const auto choose = [&] { current.set(selected[0].row()); };
        // Commit would emit edited even without a kind of change, so a mere selection calls the
        // setter and Reload itself.
        if (changes)
            return Commit(changes, choose);
        choose();
        Reload();
    });
    return Custom(key, caption, list);
}

} // namespace zelto
