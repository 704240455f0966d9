#pragma once
// A list of records, each with an id of its own. They stay where they are while the list grows, and keep the order in
// which they were added.
//
// Asked for a record that is not there, a const list answers defaults, any other makes a new one:
//
//   db.locations.GetDungeon("location_01", "dungeon_02").IsUnlocked();      // const db: creates nothing
//   db.locations.GetDungeon("location_01", "dungeon_02").SetLeaveTime(now);  // a transaction
#include <iterator>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "gamestate/records/keep_first.h"

namespace morvane::gamestate {

template <class T, std::string T::*Id = &T::id>
class RecordList {
  using Items = std::vector<std::shared_ptr<T>>;

  template <class Item>
  class Iterator {
   public:
    using value_type = T;
    using difference_type = std::ptrdiff_t;
    Iterator() = default;
    explicit Iterator(typename Items::const_iterator at) : at_(at) {}
    Item& operator*() const { return **at_; }
    Item* operator->() const { return at_->get(); }
    Iterator& operator++() {
      ++at_;
      return *this;
    }
    Iterator operator++(int) { return Iterator(at_++); }
    bool operator==(const Iterator&) const = default;

   private:
    typename Items::const_iterator at_;
  };

 public:
  RecordList() = default;
  RecordList(RecordList&&) noexcept = default;
  RecordList& operator=(RecordList&&) noexcept = default;
  // A copy has records of its own.
  RecordList(const RecordList& other) {
    for (const T& item : other) Add(item);
  }
  RecordList& operator=(const RecordList& other) { return *this = RecordList(other); }

  // The first record of that id, or null.
  const T* Find(std::string_view id) const { return At(id).get(); }
  T* Find(std::string_view id) { return At(id).get(); }

  const T& Get(std::string_view id) const {
    static const T defaults;
    const T* found = Find(id);
    return found ? *found : defaults;
  }
  T& Get(std::string_view id) {
    if (T* found = Find(id)) return *found;
    T record;
    record.*Id = id;
    return Add(std::move(record));
  }

  // For callers that still need the record after the list has let it go.
  std::shared_ptr<const T> Share(std::string_view id) const { return At(id); }
  std::vector<std::shared_ptr<const T>> ShareAll() const { return {items_.begin(), items_.end()}; }

  T& Add(T record) { return *items_.emplace_back(std::make_shared<T>(std::move(record))); }
  // Takes the place of all records of its id, at the end of the list.
  T& Replace(T record) {
    Remove(record.*Id);
    return Add(std::move(record));
  }
  // All records of that id. Says whether there were any.
  bool Remove(std::string_view id) {
    return std::erase_if(items_, [id](const auto& item) { return (*item).*Id == id; }) > 0;
  }

  bool empty() const { return items_.empty(); }
  size_t size() const { return items_.size(); }
  const T& operator[](size_t i) const { return *items_[i]; }
  auto begin() const { return Iterator<const T>(items_.begin()); }
  auto end() const { return Iterator<const T>(items_.end()); }
  auto begin() { return Iterator<T>(items_.begin()); }
  auto end() { return Iterator<T>(items_.end()); }

  // What an archive reads and writes.
  Items& Stored() { return items_; }
  void KeepFirst() {
    gamestate::KeepFirst(items_, [](const auto& item) { return (*item).*Id; });
  }

 private:
  const std::shared_ptr<T>& At(std::string_view id) const {
    static const std::shared_ptr<T> none;
    for (const auto& item : items_) {
      if ((*item).*Id == id) return item;
    }
    return none;
  }

  Items items_;
};

}  // namespace morvane::gamestate
