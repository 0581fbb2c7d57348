// Maps and sets that keep their entries in the order in which their keys were first added.
#pragma once

#include <algorithm>
#include <cstdint>
#include <initializer_list>
#include <random>
#include <stdexcept>
#include <string>
#include <string_view>
#include <tuple>
#include <type_traits>
#include <utility>
#include <vector>

namespace VEXA {

/// A random number that is part of every hash. Keys may come from an attacker, who could otherwise choose many with the
/// same hash and make lookups very slow.
inline std::uint64_t SecretOfThisRun() {
    static const std::uint64_t secret = std::uint64_t{std::random_device()()} << 32 | std::random_device()();
    return secret;
}

/// Evaluates the text as a polynomial at a secret point, modulo a prime, so that two texts have the same hash at few
/// points only. The standard library's hash has no secret: anybody can make texts that collide.
inline std::uint64_t HashOf(std::string_view text) {
    __extension__ using Wide = unsigned __int128;
    constexpr int primeBits = 61;
    constexpr std::uint64_t prime = (std::uint64_t{1} << primeBits) - 1;
    const std::uint64_t point = SecretOfThisRun() >> 4; // so small that the sums don't overflow
    std::uint64_t hash = 0;
    for (std::size_t i = 0; i < text.size(); i += 7) {
        std::uint64_t characters = 0;
        const std::uint64_t count = text.copy(reinterpret_cast<char*>(&characters), 7, i);
        const Wide product = Wide{hash + (count << 56 | characters)} * point;
        hash = (static_cast<std::uint64_t>(product) & prime) + static_cast<std::uint64_t>(product >> primeBits);
    }
    return hash;
}

template <class Number>
std::uint64_t HashOf(Number number) {
    return static_cast<std::uint64_t>(number);
}

/// A hash table of positions in a list that is stored elsewhere.
class PositionIndex {
public:
    static constexpr std::uint32_t None = 0xFFFFFFFF;

    template <class IsAt>
    std::uint32_t Find(std::size_t hash, IsAt isAt) const {
        if (slots.empty())
            return None;
        for (std::size_t i = hash & (slots.size() - 1); slots[i].position != None; i = (i + 1) & (slots.size() - 1))
            if (slots[i].hash == static_cast<std::uint32_t>(hash) && isAt(slots[i].position))
                return slots[i].position;
        return None;
    }

    void Add(std::size_t hash, std::uint32_t position) {
        if (2 * (used + 1) > slots.size())
            Grow();
        Place({static_cast<std::uint32_t>(hash), position});
        ++used;
    }

    void Clear() {
        slots.clear();
        used = 0;
    }

private:
    struct Slot {
        std::uint32_t hash = 0;
        std::uint32_t position = None;
    };

    void Grow() {
        std::vector<Slot> old(std::max<std::size_t>(8, 2 * slots.size()));
        old.swap(slots);
        for (const Slot& slot : old)
            if (slot.position != None)
                Place(slot);
    }

    void Place(Slot slot) {
        std::size_t i = slot.hash & (slots.size() - 1);
        while (slots[i].position != None)
            i = (i + 1) & (slots.size() - 1);
        slots[i] = slot;
    }

    std::vector<Slot> slots; // their number is a power of two, and at most half are used
    std::size_t used = 0;
};

/// The common part of the ordered map and the ordered set. Adding and erasing may move the entries in memory.
template <class Entry, class Key, const Key& (*KeyOf)(const Entry&)>
class OrderedEntries {
public:
    using value_type = Entry;
    using key_type = Key;
    using iterator = typename std::vector<Entry>::iterator;
    using const_iterator = typename std::vector<Entry>::const_iterator;
    /// Text keys are looked up without making a string.
    using Lookup = std::conditional_t<std::is_same_v<Key, std::string>, std::string_view, Key>;

    const_iterator begin() const { return entries.begin(); }
    const_iterator end() const { return entries.end(); }
    std::size_t size() const { return entries.size(); }
    bool empty() const { return entries.empty(); }
    bool contains(Lookup key) const { return PositionOf(key) != PositionIndex::None; }
    const_iterator find(Lookup key) const {
        const std::uint32_t position = PositionOf(key);
        return position == PositionIndex::None ? end() : begin() + position;
    }

    void reserve(std::size_t count) { entries.reserve(count); }

    void clear() {
        entries.clear();
        index.Clear();
    }

    /// The entries after the erased one move up, so this takes time in proportion to the size of the map.
    std::size_t erase(Lookup key) {
        const std::uint32_t position = PositionOf(key);
        if (position == PositionIndex::None)
            return 0;
        entries.erase(entries.begin() + position);
        index.Clear();
        for (std::uint32_t i = 0; i < entries.size(); ++i)
            index.Add(Hash(KeyOf(entries[i])), i);
        return 1;
    }

protected:
    static std::size_t Hash(Lookup key) {
        constexpr std::uint64_t mixer = 0x9E3779B97F4A7C15;
        return (HashOf(key) ^ SecretOfThisRun()) * mixer >> 32;
    }

    std::uint32_t PositionOf(Lookup key) const {
        return index.Find(Hash(key), [&](std::uint32_t position) { return KeyOf(entries[position]) == key; });
    }

    /// The position of the entry with this key and whether it is new; `append` adds the entry of a new key.
    template <class Append>
    std::pair<std::uint32_t, bool> PositionOrNew(Lookup key, Append append) {
        const std::size_t hash = Hash(key);
        const std::uint32_t found =
            index.Find(hash, [&](std::uint32_t position) { return KeyOf(entries[position]) == key; });
        if (found != PositionIndex::None)
            return {found, false};
        const auto position = static_cast<std::uint32_t>(entries.size());
        append();
        index.Add(hash, position);
        return {position, true};
    }

    std::vector<Entry> entries;

private:
    PositionIndex index;
};

template <class Key, class Value>
const Key& KeyOfPair(const std::pair<Key, Value>& entry) {
    return entry.first;
}

/// Keys must not be changed through an iterator.
template <class Key, class Value>
class OrderedMap : public OrderedEntries<std::pair<Key, Value>, Key, KeyOfPair<Key, Value>> {
    using Base = OrderedEntries<std::pair<Key, Value>, Key, KeyOfPair<Key, Value>>;

public:
    using mapped_type = Value;
    using typename Base::iterator;
    using typename Base::Lookup;

    OrderedMap() = default;
    OrderedMap(std::initializer_list<std::pair<Key, Value>> list) {
        for (const auto& [key, value] : list)
            insert_or_assign(key, value);
    }

    using Base::begin;
    using Base::end;
    using Base::find;
    iterator begin() { return this->entries.begin(); }
    iterator end() { return this->entries.end(); }
    iterator find(Lookup key) {
        const std::uint32_t position = this->PositionOf(key);
        return position == PositionIndex::None ? end() : begin() + position;
    }

    /// The value of the key, or null.
    const Value* Find(Lookup key) const {
        const auto found = find(key);
        return found == end() ? nullptr : &found->second;
    }

    /// Throws when there is no such key.
    const Value& at(Lookup key) const {
        if (const Value* value = Find(key))
            return *value;
        throw std::out_of_range("no such key");
    }

    Value& operator[](Key key) { return this->entries[PositionOrNew(std::move(key)).first].second; }

    /// Adds a new value under the key, or replaces the one that is there by a new one.
    Value& Renew(Key key) {
        const auto [position, isNew] = PositionOrNew(std::move(key));
        Value& value = this->entries[position].second;
        if (!isNew)
            value = Value();
        return value;
    }

    /// An existing key keeps its place and gets the new value.
    Value& insert_or_assign(Key key, Value value) { return (*this)[std::move(key)] = std::move(value); }

private:
    std::pair<std::uint32_t, bool> PositionOrNew(Key&& key) {
        return Base::PositionOrNew(key, [&] {
            this->entries.emplace_back(std::piecewise_construct, std::forward_as_tuple(std::move(key)), std::tuple());
        });
    }
};

template <class Key>
const Key& KeyItself(const Key& key) {
    return key;
}

template <class Key>
class OrderedSet : public OrderedEntries<Key, Key, KeyItself<Key>> {
public:
    OrderedSet() = default;
    OrderedSet(std::initializer_list<Key> list) {
        for (const Key& key : list)
            insert(key);
    }

    /// Returns whether the key is new.
    bool insert(Key key) {
        const typename OrderedSet::Lookup lookup = key;
        return this->PositionOrNew(lookup, [&] { this->entries.push_back(std::move(key)); }).second;
    }
};

} // namespace VEXA
