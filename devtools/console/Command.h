// A command of the console is a function. Its parameters tell types and number of the arguments, std::optional tells
// what may be left out, and what it returns is printed.
#pragma once
#include "framework/core/utils/Converter.h"

#include <cassert>
#include <functional>
#include <vector>

namespace Velmora {

struct CommandArg {
    Converter::Type ValueType = Converter::TypeOf<std::string>;
    std::string Name{}, Description{};
    bool IsRequired = true;
};

// A command that shows or takes a secret is Private: its answers stay out of the log, its arguments out of the history
// file.
enum Privacy { Public, Private };

class Command {
public:
    using Values = std::vector<LooseValue>;     // of the arguments that were typed
    using Result = std::optional<std::string>;  // none: nothing to print

    Command(std::string name, std::string description, std::vector<CommandArg> arguments,
            std::function<Result(const Values&)> execute)
        : Name(std::move(name)),
          Description(std::move(description)),
          Arguments(std::move(arguments)),
          Execute(std::move(execute)) {}

    template <class Returned, class... Parameters>
    Command(std::string name, Returned (*function)(Parameters...), std::vector<std::string> argumentNames = {},
            Privacy privacy = Public)
        : Name(std::move(name)),
          Arguments{Parameter<std::remove_cvref_t<Parameters>>::Describe()...},
          IsPrivate(privacy == Private),
          Execute([function](const Values& values) {
              return Call(function, values, std::index_sequence_for<Parameters...>());
          }) {
        assert(argumentNames.size() == Arguments.size());
        for (std::size_t index = 0; index < Arguments.size(); ++index) Arguments[index].Name = argumentNames.at(index);
    }

    std::string Name, Description;
    std::vector<CommandArg> Arguments;
    bool IsPrivate = false;
    std::function<Result(const Values&)> Execute;

private:
    template <class T>
    struct Parameter {
        static CommandArg Describe() { return {Converter::TypeOf<T>}; }
        static T Read(const Values& values, std::size_t index) {
            return index < values.size() ? Converter::ConvertToObject<T>(values[index]) : T{};
        }
    };
    template <class T>
    struct Parameter<std::optional<T>> {
        static CommandArg Describe() { return {.ValueType = Converter::TypeOf<T>, .IsRequired = false}; }
        static std::optional<T> Read(const Values& values, std::size_t index) {
            return index < values.size() ? Converter::TryConvert<T>(values[index]) : std::nullopt;
        }
    };

    template <class T>
    static Result TextOf(const T& returned) {
        return Converter::ToText(returned);
    }
    template <class T>
    static Result TextOf(const std::optional<T>& returned) {
        return returned ? TextOf(*returned) : std::nullopt;
    }

    template <class Returned, class... Parameters, std::size_t... Index>
    static Result Call(Returned (*function)(Parameters...), [[maybe_unused]] const Values& values,
                       std::index_sequence<Index...>) {
        if constexpr (std::is_void_v<Returned>) {
            function(Parameter<std::remove_cvref_t<Parameters>>::Read(values, Index)...);
            return std::nullopt;
        } else {
            return TextOf(function(Parameter<std::remove_cvref_t<Parameters>>::Read(values, Index)...));
        }
    }
};

}  // namespace Velmora
