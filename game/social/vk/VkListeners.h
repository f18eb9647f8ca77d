/*
 * Turns calls from Java into calls of std::function members. A handler runs on the thread that
 * made the call, so one that touches game state has to move to the main thread itself, as
 * VkontakteAndroid::Login does with App::Post. An unset handler is skipped in the first two
 * listeners, but VkCheckUserInstallListener calls its handler unchecked.
 */
#pragma once

#include "engine/base/Value.h"

// The Java interfaces through which the Android plugin answers. It calls them on its own threads.
namespace KV::Vkontakte
{
/// Implements "ru.korvane.vk.sdk.IListener".
class VKListener final : public engine::Object
{
public:
    std::function<void()> OnResult;
    std::function<void()> OnAccessDenied;

    void onReceiveNewToken(const engine::Value& newToken) const
    {
        if (OnResult)
            OnResult();
    }
    void onAccessDenied(const engine::Value& authorizationError) const
    {
        if (OnAccessDenied)
            OnAccessDenied();
    }
    void onCaptchaError(const engine::Value&) const {}
    void onTokenExpired(const engine::Value&) const {}
    void onAcceptUserToken(const engine::Value&) const {}
    void onRenewAccessToken(const engine::Value&) const {}
};

/// Implements "com.vk.sdk.dialogs.VKShareDialog$VKShareDialogListener".
class VKShareDialogListener final : public engine::Object
{
public:
    std::function<void(int postId)> OnComplete;
    std::function<void()> OnCancel;

    void onVkShareComplete(int postId) const
    {
        if (OnComplete)
            OnComplete(postId);
    }
    void onVkShareCancel() const
    {
        if (OnCancel)
            OnCancel();
    }
};

/// Implements "com.korvane.vk.sdk.IVkCheckUserInstallListener".
class VkCheckUserInstallListener final : public engine::Object
{
public:
    // The handler must not be empty: onUserState would throw std::bad_function_call, and the const
    // member can't be set later.
    explicit VkCheckUserInstallListener(std::function<void(bool isVkUser)> handler) : OnUserState(std::move(handler)) {}

    const std::function<void(bool isVkUser)> OnUserState;

    void onUserState(bool isVkUser) const { OnUserState(isVkUser); }
};
}
