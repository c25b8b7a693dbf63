#pragma once

#include <array>
#include <string_view>

namespace standin {

// Somebody who can log in. The id is what `Tokens` knows them by.
struct Person {
    enum class Role { Student, Teacher, Parent };

    Role role;
    std::string_view id;
    // A student has only this, as a login name.
    std::string_view firstName;
    std::string_view lastName;
    std::string_view email;
};

// All invented.
inline constexpr std::array<Person, 7> kPeople{{
    {Person::Role::Student, "student-mira", "Mira"},
    {Person::Role::Student, "student-tomas", "Tomás"},
    {Person::Role::Student, "student-ylva", "Ylva"},
    {Person::Role::Teacher, "teacher-odile", "Odile", "Varnhout", "odile@school.invalid"},
    {Person::Role::Teacher, "teacher-kasimir", "Kasimir", "Elbrook", "kasimir@school.invalid"},
    {Person::Role::Parent, "parent-noor", "Noor", "Halvering", "noor@home.invalid"},
    {Person::Role::Parent, "parent-bastian", "Bastian", "Quillmore", "bastian@home.invalid"},
}};

}  // namespace standin
