// A pool of handles of any type. The element that was given back last is handed out first.
#pragma once

#include <algorithm>
#include <functional>
#include <vector>

namespace Quarrow::Utils {

/// T is a handle, such as a Ref or a shared_ptr. The pool keeps a copy of each that it has made.
template <class T>
class ObjectPool {
public:
    using Hook = std::function<void(const T&)>;

    /// `pushMethod` runs on an element that is given back, `getMethod` on one that is handed out. Either may be empty.
    explicit ObjectPool(std::function<T()> factoryMethod, Hook pushMethod = {}, Hook getMethod = {})
        : factoryMethod(std::move(factoryMethod)), pushMethod(std::move(pushMethod)), getMethod(std::move(getMethod)) {}

    /// The number of idle elements.
    int Count() const { return int(poolElements.size()); }

    T Get() {
        T element = poolElements.empty() ? Create() : Pop();
        if (getMethod)
            getMethod(element);
        return element;
    }
    /// Doesn't check whether the element is in use, or whether this pool made it.
    void Push(T element) {
        if (pushMethod)
            pushMethod(element);
        poolElements.push_back(std::move(element));
    }
    void Fill(int amount) {
        for (int i = 0; i < amount; ++i)
            Push(Create());
    }
    /// Forgets the elements that have become null.
    void Prune() {
        const auto isGone = [](const T& element) { return !element; };
        std::erase_if(allElements, isGone);
        std::erase_if(poolElements, isGone);
    }
    /// Takes back all elements that are in use, in the order in which they were made.
    void ReturnAll() {
        Prune();
        for (const T& element : std::vector(allElements))
            if (std::ranges::find(poolElements, element) == poolElements.end())
                Push(element);
    }

private:
    T Create() { return allElements.emplace_back(factoryMethod()); }
    T Pop() {
        T element = std::move(poolElements.back());
        poolElements.pop_back();
        return element;
    }

    std::function<T()> factoryMethod;
    Hook pushMethod, getMethod;
    std::vector<T> poolElements, allElements;
};

} // namespace Quarrow::Utils
