#pragma once

#include <functional>
#include <utility>

namespace zelto {

/// How a row of a `Form` reaches its value: a variable that outlives the form, or `{getter, setter}`.
template <class T>
struct Binding {
    Binding(T& variable) : get([&variable] { return variable; }), set([&variable](const T& value) { variable = value; })
    {
    }
    Binding(std::function<T()> getter, std::function<void(const T&)> setter)
        : get(std::move(getter)), set(std::move(setter))
    {
    }

    std::function<T()> get;
    std::function<void(const T&)> set;
};

} // namespace zelto
