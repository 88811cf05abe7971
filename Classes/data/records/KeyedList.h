#pragma once

#include "engine/base/Ref.h"

#include <algorithm>
#include <cassert>
#include <cstdint>
#include <unordered_map>
#include <vector>

/// Records in their order, each owned, and found by their key without a search. It is read and filled like a vector.
///
/// A record says in `listKey()` what it is found by. That must not change while the record is in a list, except
/// in `changeKey`: give a new record its key first.
template <class T>
class KeyedList {
public:
    /// The first with this key, or none.
    T* find(int64_t key) const {
        if (!indexed_) index();
        auto found = positions_.find(key);
        if (found == positions_.end()) return nullptr;
        assert(items_[found->second]->listKey() == key);
        return items_[found->second];
    }

    size_t size() const { return items_.size(); }
    bool empty() const { return items_.empty(); }
    T* operator[](size_t position) const { return items_[position]; }
    T* front() const { return items_.front(); }
    T* back() const { return items_.back(); }
    auto begin() const { return items_.begin(); }
    auto end() const { return items_.end(); }
    /// -1 when it is not in here.
    int positionOf(const Ref* record) const {
        auto found = std::find(items_.begin(), items_.end(), record);
        return found == items_.end() ? -1 : static_cast<int>(found - items_.begin());
    }

    void push_back(T* record) {
        items_.push_back(record);
        if (indexed_) positions_.try_emplace(record->listKey(), items_.size() - 1);
    }
    /// Nothing happens when it is not in here.
    void remove(const Ref* record) {
        removeIf([record](const T* each) { return each == record; });
    }
    template <class Condition>
    void removeIf(Condition condition) {
        std::erase_if(items_, [&](const RefPtr<T>& each) { return condition(each.get()); });
        indexed_ = false;
    }
    /// Records that are equal in this order keep the one they had.
    template <class Less>
    void sort(Less less) {
        std::stable_sort(items_.begin(), items_.end(),
                         [&](const RefPtr<T>& a, const RefPtr<T>& b) { return less(*a, *b); });
        indexed_ = false;
    }
    /// Runs a function that gives records in here other keys. They keep their places.
    void changeKey(auto change) {
        change();
        indexed_ = false;
    }
    void clear() {
        items_.clear();
        indexed_ = false;
    }

private:
    void index() const {
        positions_.clear();
        for (size_t i = 0; i < items_.size(); ++i) positions_.try_emplace(items_[i]->listKey(), i);
        indexed_ = true;
    }

    std::vector<RefPtr<T>> items_;
    mutable std::unordered_map<int64_t, size_t> positions_;
    mutable bool indexed_ = false;
};
