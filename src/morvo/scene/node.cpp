/*
 * Keeps the tree of owned nodes together and carries changes of size through it. Downwards, a
 * changed content area makes `placeChildren` apply the children's layout rules, and `setSize`
 * repeats this one level deeper. Upwards, `childChanged` tells the parent, and by default goes on
 * through nodes that have no size of their own.
 */
#include "morvo/scene/node.h"

#include <algorithm>
#include <stdexcept>
#include <utility>

namespace morvo {

std::unique_ptr<Node> Node::copy() const {
    std::unique_ptr<Node> copied = copyAlone();
    copied->children_.reserve(children_.size());
    for (const auto& child : children_) {
        std::unique_ptr<Node> copiedChild = child->copy();
        copiedChild->parent_ = copied.get();
        copied->children_.push_back(std::move(copiedChild));
    }
    return copied;
}

Node& Node::add(std::unique_ptr<Node>&& child) {
    if (!child) throw std::invalid_argument("there is no node to add to '" + name + "'");
    // Starts at this node itself, so that neither it nor a node above it gets in; such a child
    // would own its own owner.
    for (const Node* above = this; above; above = above->parent_) {
        if (above != child.get()) continue;
        throw std::invalid_argument("'" + child->name + "' can't stand below itself");
    }
    children_.push_back(std::move(child));
    Node& added = *children_.back();
    added.parent_ = this;
    childChanged(children_.size() - 1);
    return added;
}

std::unique_ptr<Node> Node::remove(Node& node) {
    const Node* above = node.parent_;
    while (above && above != this) above = above->parent_;
    if (!above) {
        throw std::invalid_argument("'" + node.name + "' does not stand below '" + name + "'");
    }
    // Looked up while `parent_` is still set, since `indexInParent` reads it. The node may stand
    // several levels down, so its direct parent is the one to change and to be told.
    const std::size_t index = node.indexInParent();
    Node& parent = *std::exchange(node.parent_, nullptr);
    const auto owner = parent.children_.begin() + static_cast<std::ptrdiff_t>(index);
    // Ownership is taken out before the erase, which would otherwise destroy the node.
    std::unique_ptr<Node> removed = std::move(*owner);
    parent.children_.erase(owner);
    parent.childRemoved(index);
    return removed;
}

void Node::removeChildren() {
    children_.clear();
    childChanged(0);
}

void Node::failMissing(std::string_view wantedName) const {
    const std::string missing = '\'' + std::string(wantedName) + "' below '" + name + "'";
    // `at` has already searched for the wanted kind, so a hit among all kinds means that only the
    // kind differs.
    if (const Node* other = find(wantedName)) {
        throw std::out_of_range(missing +
                                " is another kind of node: " + std::string(nameOf(other->kind())));
    }
    throw std::out_of_range("there is no node " + missing);
}

void Node::resize(Size size) {
    if (size == this->size()) return;
    setSize(size);
    // Only this way in tells the parent. `placeChildren` uses `setSize`, so a parent isn't called
    // back for the children it is just placing.
    if (parent_) parent_->childChanged(indexInParent());
}

std::size_t Node::indexInParent() const {
    const auto& siblings = parent_->children_;
    const auto owner = std::find_if(siblings.begin(), siblings.end(),
                                    [this](const auto& owned) { return owned.get() == this; });
    return static_cast<std::size_t>(owner - siblings.begin());
}

void Node::setSize(Size size) {
    // The area is compared instead of the size, since a kind may override `contentSize`.
    const Size formerArea = contentSize();
    rule_.size = size;
    if (contentSize() != formerArea) placeChildren(formerArea);
}

void Node::childChanged(std::size_t) {
    // A node without size is as large as its children, for a list in which it may stand.
    if (parent_ && size() == Size{}) parent_->childChanged(indexInParent());
}

void Node::childRemoved(std::size_t index) { childChanged(index); }

void Node::placeChildren(Size formerArea) {
    const Size area = contentSize();
    for (const auto& child : children_) {
        // A copy, because `setSize` has to find the child's former size still in place; otherwise
        // it would see no change and leave the grandchildren where they were.
        LayoutRule answer = child->rule_;
        Vec2& anchored = child->position;
        // An axis whose length stayed is skipped, so a position that was changed along it since is
        // kept.
        if (area.width != formerArea.width) {
            anchored.x = answer.followWidth(anchored.x, child->anchor.x, area.width);
        }
        if (area.height != formerArea.height) {
            anchored.y = answer.followHeight(anchored.y, child->anchor.y, area.height);
        }
        child->setSize(answer.size);
    }
}

}  // namespace morvo
