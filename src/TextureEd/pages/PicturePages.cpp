/*
 * Builds two forms that edit the same kind of node data, one for the picture and how it is laid
 * on, the other for the light its colors let through. The second uses one set of code for both
 * filter and transmit, told apart by a bundle of member pointers. Its lists of single colors are
 * changed through a dialog, whose result is committed through the form and put in by index, so the
 * entries stay sorted.
 */
#include "TextureEd/pages/PicturePages.h"

#include "TextureEd/pages/EntryList.h"
#include "foundation/files/FilePrompt.h"
#include "model/SceneContext.h"

namespace zelto {

CDlgTBitmapModifiers::CDlgTBitmapModifiers(const PageHost& host) : ValuePage(tr("Bitmap Modifiers"), host)
{
    // The name is read from the values but written through the node's SetFile, so a new file
    // doesn't bypass the node.
    AddFile(prompts::kLoadImageMap,
            {Bind(&V::fileName).get, [this](const std::string& name) { GetNode().SetFile(name); }})
        .Tip(tr("The picture. A name without a folder is looked for along the search path, which begins in Maps."));
    Choice("mapType", tr("Maptype:"),
           {{tr("Planar"), int(MapType::Planar)},
            {tr("Spherical"), int(MapType::Spherical)},
            {tr("Cylindrical"), int(MapType::Cylindrical)},
            {tr("Toroidal"), int(MapType::Toroidal)},
            {tr("Parametric"), int(MapType::Parametric)}},
           &V::mapType,
           tr("Planar fills the square from 0 to 1 in X and Y, like a slide. The others wrap the picture around Z.\n"
              "POV-Ray has no parametric mapping, and lays such a picture on flat."));

    const auto interpolations = [] {
        return std::vector<ChoiceEntry>{{tr("None"), 0}, {tr("Bilinear"), 2}, {tr("Normalized Distance"), 4}};
    };
    // Two members are shown as one choice. While the flag is off this answers 0, so a stored 2
    // appears as "None" and not as "Bilinear".
    const auto getInterpolation = [this] { return Values().interpolateOn ? Values().interpolation : 0; };
    const auto setInterpolation = [this](int value) {
        Values().interpolation = value;
        // The flag follows the choice: 2 or 4 switches it on, 0 switches it off.
        Values().interpolateOn = value != 0;
    };
    GetForm()
        .ValueChoice("interpolation", tr("Interpolation:"), interpolations, {getInterpolation, setInterpolation})
        .Tip(tr("Smooths the pixels of a picture that is seen from close by. Try Bilinear."));

    Check("once", tr("Once:"), &V::once,
          tr("Shows the picture a single time, like a label, instead of repeating it like tiles."));
    // The page serves several kinds of picture node, and the row concerns bump maps alone. The
    // kind is asked for when needed, as one page may go from one node to another.
    Check("useIndex", tr("Use Index:"), &V::useIndex,
          tr("Takes the heights from the numbers of the colors in the palette, not from their brightness."))
        .ShownWhen([this] { return GetNode().GetKind() == NodeKind::Bumpmap; });
}

CDlgTFilterTransmit::CDlgTFilterTransmit(const PageHost& host) : ValuePage(tr("Filter and Transmit"), host)
{
    GetForm().Section(tr("Filter"), [this] {
        AddGroup("filter", {CDlgFTEntry::Mode::Filter, &V::filterAllOn, &V::filterAll, &V::filters},
                 tr("Filtered light takes the picture's color, as through a church window."));
    });
    GetForm().Section(tr("Transmit"), [this] {
        AddGroup("transmit", {CDlgFTEntry::Mode::Transmit, &V::transmitAllOn, &V::transmitAll, &V::transmits},
                 tr("Transmitted light stays as it is, as through a hole."));
    });
}

// Adds one amount for the whole picture and below it the list for single colors. The check "All"
// decides between them: on, it enables the amount; off, the list.
void CDlgTFilterTransmit::AddGroup(const QString& key, const Amounts& amounts, const QString& effect)
{
    Form& form = GetForm();
    form.Line({}, [&] {
        form.Check(key + "All", tr("All"), Bind(amounts.allOn))
            .Tip(tr("One amount for the whole picture, in place of the list.\n") + effect);
        form.Number(key + "Amount", tr("&Percentage:"), Range{0, 1, 3}.Soft(), Bind(amounts.all))
            .EnabledWhen(Is(amounts.allOn))
            .Tip(tr("How much light comes through, from 0 to 1. Try 0.8."));
    });

    // The return type is spelled out to give a reference. Without it the lambda would return a
    // copy, and `remove` would erase from that. `amounts` is captured by value because the
    // callbacks outlive this call.
    const auto entries = [this, amounts]() -> std::vector<BitmapIndexValue>& { return Values().*amounts.entries; };
    const auto rows = [entries] {
        std::vector<QStringList> lines;
        // An entry with index 3 and value 0.8 gives the cells "3", "0.800" and "(= 80%)"; the
        // percentage is padded to three places.
        for (const auto& [index, value] : entries())
            lines.push_back({QString::number(index), QString::number(value, 'f', 3),
                             QString("(=%1%)").arg(value * 100, 3, 'f', 0)});
        return lines;
    };
    AddEntryList(form, {.key = key + "List",
                        .columns = {tr("Index"), tr("Amount"), tr("Percent")},
                        .tip = tr("Amounts for single colors of a picture with a palette, such as a GIF.\n") + effect,
                        .rows = rows,
                        .hasRoom = [entries] { return std::ssize(entries()) < kMaxMapEntries; },
                        .add = [this, amounts] { AskForEntry(amounts, std::nullopt); },
                        .edit = [this, amounts](int row) { AskForEntry(amounts, row); },
                        .remove =
                            [entries](int first, int count) {
                                entries().erase(entries().begin() + first, entries().begin() + first + count);
                            }})
        .EnabledWhen(Is(amounts.allOn, false));
}

// Asks for a new entry or a changed one, and commits only if the dialog is accepted. `row` is used
// again after the dialog has closed, so it must still mean the same entry then.
void CDlgTFilterTransmit::AskForEntry(const Amounts& amounts, std::optional<int> row)
{
    const std::vector<BitmapIndexValue> entries = Values().*amounts.entries;
    std::vector<int> taken;
    int largest = 0;
    for (const BitmapIndexValue& entry : entries) {
        largest = std::max(largest, entry.index);
        // The entry being edited is left out, so it may keep its index. With the indexes 0, 3 and
        // 7, editing the 3 passes 0 and 7 as taken.
        if (!row || entry.index != entries[*row].index)
            taken.push_back(entry.index);
    }
    // A new entry starts one above the largest index: 8 after 0, 3 and 7, and 1 for an empty list.
    CDlgFTEntry dialog(amounts.mode, row ? entries[*row] : BitmapIndexValue{largest + 1, 0}, taken, GetContext().user,
                       this);
    if (dialog.exec() == QDialog::Accepted)
        GetForm().Commit(Change::Value, [&] {
            InsertSorted(Values().*amounts.entries, dialog.GetEntry(), &BitmapIndexValue::index, row);
        });
}

} // namespace zelto
