/*
 * Keeps one installed host and hands out a shared plain one while none is installed.
 */
#include "equation/cards/CardHost.h"

namespace equation {
namespace {

CardHost* installed = nullptr;

}  // namespace

CardHost& CardHost::Current() {
    static CardHost plain;
    return installed ? *installed : plain;
}

void CardHost::Install(CardHost* host) {
    installed = host;
}

}  // namespace equation
