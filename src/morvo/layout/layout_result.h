#pragma once

// What a layout gives the screen logic.

#include <memory>
#include <string>
#include <string_view>
#include <type_traits>
#include <utility>
#include <variant>
#include <vector>

#include "morvo/layout/game_services.h"
#include "morvo/scene/node.h"
#include "morvo/scene/timeline.h"

namespace morvo {

/// A record keyed by text. It always holds `root` and `animation`; in the exposed form it also
/// holds every node under its name, the last one of a name that repeats, and the clip.
///
/// The result owns the screen; what its fields hold are references into it.
class LayoutResult {
  public:
    using Field = std::variant<Node*, ScreenTimeline*, Clip*>;
    using FieldNames = std::vector<std::string>;

    const ResultExtension& extension() const { return *extension_; }

    Node& root() const& { return *root_; }
    ScreenTimeline& animation() const& { return *animation_; }
    /// The screen would end with the result, as in `Node& root = module.create().root()`.
    void root() const&& = delete;
    void animation() const&& = delete;

    /// The field of that name, where it holds a `Type`; null where it does not.
    template <class Type>
    Type* field(std::string_view name) const&;
    template <class Type>
    void field(std::string_view name) const&& = delete;

    /// In the order in which the fields were first stored.
    const FieldNames& fieldNames() const { return *names_; }

    /// Hands the tree over, once, to be added to another node. The fields stay valid as long as the
    /// tree lives; the timeline stays with the result.
    std::unique_ptr<Node> takeRoot() { return std::move(ownedRoot_); }

  private:
    friend class LayoutModule;  // fills it while it builds the screen

    LayoutResult(std::shared_ptr<const ResultExtension> extension,
                 std::shared_ptr<const FieldNames> names)
        : extension_(std::move(extension)), names_(std::move(names)), fields_(names_->size()) {}

    std::shared_ptr<const ResultExtension> extension_;
    std::shared_ptr<const FieldNames> names_;
    std::vector<Field> fields_;  // one for each name
    std::unique_ptr<ScreenTimeline> animation_;
    std::unique_ptr<Node> ownedRoot_;
    Node* root_ = nullptr;
};

template <class Type>
Type* LayoutResult::field(std::string_view name) const& {
    for (std::size_t index = 0; index < fields_.size(); ++index) {
        if ((*names_)[index] != name) continue;
        if constexpr (std::is_base_of_v<Node, Type>) {
            const auto* node = std::get_if<Node*>(&fields_[index]);
            return node ? dynamic_cast<Type*>(*node) : nullptr;
        } else {
            const auto* value = std::get_if<Type*>(&fields_[index]);
            return value ? *value : nullptr;
        }
    }
    return nullptr;
}

}  // namespace morvo
