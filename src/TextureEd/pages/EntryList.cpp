#include "TextureEd/pages/EntryList.h"

#include <QHeaderView>
#include <QTreeWidget>

namespace zelto {

namespace {

constexpr int kShownRows = 5;

class EntryView : public QTreeWidget {
public:
    explicit EntryView(const QStringList& columns)
    {
        setHeaderLabels(columns);
        setRootIsDecorated(false);
        setUniformRowHeights(true);
        header()->setStretchLastSection(false);
        header()->setSectionResizeMode(QHeaderView::Stretch);
        header()->setDefaultAlignment(Qt::AlignCenter);
        setSizePolicy(QSizePolicy::Ignored, QSizePolicy::Fixed);
        setFixedHeight(header()->sizeHint().height() + kShownRows * (fontMetrics().height() + 2));
    }

    std::optional<int> GetSelectedRow() const
    {
        return selectedItems().isEmpty() ? std::nullopt : std::optional(indexOfTopLevelItem(selectedItems().front()));
    }

    /// The selection stays while the rows are the same.
    void ShowRows(std::vector<QStringList> rows)
    {
        if (rows == m_rows)
            return;
        m_rows = std::move(rows);
        const QSignalBlocker quiet(this);
        clear();
        for (const QStringList& row : m_rows) {
            auto* item = new QTreeWidgetItem(this, row);
            for (int column = 0; column < row.size(); ++column)
                item->setTextAlignment(column, Qt::AlignCenter);
        }
    }

private:
    std::vector<QStringList> m_rows;
};

} // namespace

Form::Row<QWidget> AddEntryList(Form& form, EntryList list)
{
    auto* view = new EntryView(list.columns);
    const auto isSelected = [view] { return view->GetSelectedRow().has_value(); };
    const auto edit = [view, list] {
        if (const std::optional<int> row = view->GetSelectedRow())
            list.edit(*row);
    };
    const auto remove = [&form, list](int first, int count) {
        form.Commit(Change::Value, [&] { list.remove(first, count); });
    };
    const auto removeSelected = [view, remove] {
        if (const std::optional<int> row = view->GetSelectedRow())
            remove(*row, 1);
    };

    form.OnReload([view, list] { view->ShowRows(list.rows()); });
    QObject::connect(view, &QTreeWidget::itemSelectionChanged, &form, &Form::Reload);
    // The view still needs the row that the edit replaces.
    QObject::connect(view, &QTreeWidget::doubleClicked, &form, edit, Qt::QueuedConnection);
    return form.Group([&] {
        form.Custom(list.key, {}, view).Tip(list.tip);
        form.Line({}, [&] {
            form.Button(list.key + "Edit", Form::tr("Edit"), edit)
                .EnabledWhen(isSelected)
                .Tip(Form::tr("Changes the selected line."));
            form.Button(list.key + "Add", Form::tr("Add"), list.add)
                .EnabledWhen(list.hasRoom)
                .Tip(Form::tr("Adds a line. There is room for 256."));
            form.Button(list.key + "Del", Form::tr("Del"), removeSelected)
                .EnabledWhen(isSelected)
                .Tip(Form::tr("Deletes the selected line."));
            form.Button(list.key + "DelAll", Form::tr("Del all"),
                        [view, remove] { remove(0, view->topLevelItemCount()); })
                .EnabledWhen([view] { return view->topLevelItemCount() > 0; })
                .Tip(Form::tr("Deletes all lines."));
        });
    });
}

} // namespace zelto
