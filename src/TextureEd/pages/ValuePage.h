#pragma once

#include "TextureEd/pages/CDlgTexData.h"
#include "materials/nodes/Keywords.h"

#include <algorithm>

namespace zelto {

inline constexpr Range kAnyNumber{0, 0, 3, 5};
/// Files hold no larger whole number.
inline constexpr int kMaxCount = 32767;

/// The names from number `first` on, each with its number.
std::vector<ChoiceEntry> ChoiceEntries(KeywordList names, int first = 0);
std::vector<ChoiceEntry> SortedByText(std::vector<ChoiceEntry> entries);

/// The page of a `Node` with a struct of values. Each of its rows is bound to one member, and has a tip.
/// Real numbers may be typed beyond their range, and counts above it; other whole numbers are brought into it.
template <class Node>
class ValuePage : public CDlgTexData {
protected:
    using V = decltype(Node::values);
    using CDlgTexData::CDlgTexData;

    Node& GetNode() const { return static_cast<Node&>(GetWorkingCopy()); }
    V& Values() const { return GetNode().values; }

    /// An enumeration is bound as its number.
    template <class T>
    auto Bind(T V::*member) const
    {
        using Bound = std::conditional_t<std::is_enum_v<T>, int, T>;
        return Binding<Bound>([this, member] { return Bound(Values().*member); },
                              [this, member](const Bound& value) { Values().*member = T(value); });
    }
    /// A switch that stays on while the node has a child of that kind.
    Binding<bool> BindNeededBy(NodeKind child, bool V::*member, const QString& refusal) const
    {
        return {Bind(member).get, [=, this](bool on) {
                    if (!on && GetItem().HasChildOfKind(child))
                        return Refuse(refusal);
                    Values().*member = on;
                }};
    }
    /// The condition that the member has that value.
    template <class T>
    Form::Condition Is(T V::*member, T value = true) const
    {
        return [this, member, value] { return Values().*member == value; };
    }

    auto Number(const char* key, const QString& caption, Range range, double V::*member, const QString& tip)
    {
        return GetForm().Number(key, caption, range.Soft(), Bind(member)).Tip(tip);
    }
    auto Slider(const char* key, const QString& caption, Range range, Ticks ticks, double V::*member,
                const QString& tip)
    {
        return GetForm().Slider(key, caption, range.Soft(), ticks, Bind(member)).Tip(tip);
    }
    auto Integer(const char* key, const QString& caption, Range range, int V::*member, const QString& tip)
    {
        range.decimals = 0;
        return GetForm().Integer(key, caption, range, Bind(member)).Tip(tip);
    }
    auto Count(const char* key, const QString& caption, Range range, int V::*member, const QString& tip)
    {
        const auto set = [this, member, least = int(range.minimum)](int count) {
            Values().*member = std::clamp(count, least, kMaxCount);
        };
        return GetForm().Integer(key, caption, range.Soft(), {Bind(member).get, set}).Tip(tip);
    }
    auto Vector(const char* key, const QString& caption, Range range, Vector3 V::*member, const QString& tip)
    {
        return AddVector(key, caption, range, Bind(member)).Tip(tip);
    }
    auto Check(const char* key, const QString& caption, bool V::*member, const QString& tip)
    {
        return GetForm().Check(key, caption, Bind(member)).Tip(tip);
    }
    template <class T>
    auto Choice(const char* key, const QString& caption, std::vector<ChoiceEntry> entries, T V::*member,
                const QString& tip)
    {
        return GetForm()
            .ValueChoice(
                key, caption, [entries] { return entries; }, Bind(member))
            .Tip(tip);
    }
};

} // namespace zelto
