#pragma once

#include <QPoint>
#include <QRect>
#include <QtGlobal>

#include <initializer_list>
#include <iterator>
#include <random>

namespace zelto::test {

/// So that a user may ask for other seeds, and for more.
inline int NumberFromEnvironment(const char* name, int otherwise)
{
    return qEnvironmentVariableIsSet(name) ? qEnvironmentVariableIntValue(name) : otherwise;
}

/// The choices of a walk. A seed gives the same ones with every standard library, which its distributions would not.
class Dice {
public:
    explicit Dice(unsigned seed) : m_engine(seed) {}

    /// From 0; 0 for a count below 1.
    int Below(std::ptrdiff_t count) { return count < 1 ? 0 : static_cast<int>(m_engine() % count); }
    int Between(int first, int last) { return first + Below(last - first + 1); }
    bool OneIn(int count) { return Below(count) == 0; }

    template <class Items>
    auto Pick(const Items& items)
    {
        return *std::next(std::begin(items), Below(std::ssize(items)));
    }
    template <class Item>
    Item Pick(std::initializer_list<Item> items)
    {
        return items.begin()[Below(std::ssize(items))];
    }
    /// Of items that have a `weight`.
    template <class Items>
    const auto& PickByWeight(const Items& items)
    {
        int total = 0;
        for (const auto& item : items)
            total += item.weight;
        auto picked = std::begin(items);
        for (int rest = Below(total); rest >= picked->weight; ++picked)
            rest -= picked->weight;
        return *picked;
    }

    QPoint PointIn(const QRect& area)
    {
        const int x = Between(area.left(), area.right());
        return {x, Between(area.top(), area.bottom())};
    }
    QPoint PointNear(QPoint point, int reach)
    {
        return point + PointIn({-reach, -reach, 2 * reach + 1, 2 * reach + 1});
    }

private:
    std::mt19937 m_engine;
};

} // namespace zelto::test
