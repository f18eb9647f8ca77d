#pragma once

#include "engine/base/objects/Injected.h"
#include "engine/rooms/RoomClient.h"
#include "engine/scene/Component.h"

namespace engine
{
class IStateSource;

namespace detail
{
/// Enumerations arrive as int.
template<class T> bool FitsArgument(const Value& value)
{
    if constexpr (std::is_enum_v<T>)
        return value.Is<T>() || value.Is<int>();
    else if constexpr (std::is_same_v<T, Value>)
        return true;
    else
        return value.Is<T>();
}

template<class T> T TakeArgument(const Value& value)
{
    if constexpr (std::is_enum_v<T>)
        return value.Is<T>() ? value.As<T>() : static_cast<T>(value.As<int>());
    else if constexpr (std::is_same_v<T, Value>)
        return value;
    else
        return value.As<T>();
}
}

/// The network identity of an object: one id on all clients of the room. Ids below 1000 belong to the room, that is to
/// its master; others to the member whose actor number is the id divided by 1000.
class SharedView final : public Component
{
public:
    int Id() const { return m_id; }
    int OwnerId() const;   // a member's number, 0 for the room
    bool IsMine() const;   // the room's too, while this client is master
    bool IsRoomOwned() const { return OwnerId() == 0; }
    const ValueList& Values() const { return m_values; }   // given when the object was made
    /// The time at which the state that ReadState is reading was written.
    double StateTime() const { return m_stateTime; }

    double RoomTime() const;   // the same on all clients

    /// For views that code adds. An id that is taken is refused.
    bool SetId(int id, ValueList values = {});

    std::vector<Ref<IStateSource>> observed;   // written and read in this order

    /// A remote call: runs the operation on the other clients. With Receivers::All it first runs here, before
    /// returning.
    void Call(const std::string& name, Receivers to, ValueList arguments);
    /// Registers a method for remote calls, for as long as its object exists.
    template<class T, class... A> void Handle(const std::string& name, T& object, void (T::*method)(A...))
    {
        Handle(name, *Cast<Object>(&object), [&object, method](const ValueList& arguments) {
            return Invoke(object, method, arguments, std::index_sequence_for<A...>());
        });
    }

    void Fields(FieldList& fields) override;
    void StepCreate() override;
    void StepDestroy() override;

private:
    friend class RoomViews;
    using Handler = std::function<bool(const ValueList& arguments)>;   // false when they don't fit

    template<class T, class... A, size_t... i>
    static bool Invoke(T& object, void (T::*method)(A...), const ValueList& arguments, std::index_sequence<i...>)
    {
        if (arguments.size() != sizeof...(A) || !(detail::FitsArgument<std::remove_cvref_t<A>>(arguments[i]) && ...))
            return false;
        (object.*method)(detail::TakeArgument<std::remove_cvref_t<A>>(arguments[i])...);
        return true;
    }
    void Handle(const std::string& name, Object& owner, Handler handler);
    /// Returns false and logs when the call has no handler.
    bool Run(const std::string& name, const ValueList& arguments);

    int m_id = 0;
    Owner m_owner = Owner::Me;   // of objects that are spawned from this template
    ValueList m_values;
    std::map<std::string, std::pair<Weak<Object>, Handler>> m_handlers;

    std::string m_sentState;   // as it travelled
    bool m_isStateToRepeat = false;
    double m_stateTime = 0;

    Injected<RoomClient> m_rooms{Optional};
};
}
