// What the client asks and tells the backend about its player, and the error that any call may end in.
include "profile.thrift"
include "protocol_common.thrift"

namespace cpp VEXA.Protocol (constants = "ProtocolConstants", separator = "leading")

// The path of each call, below the address of the backend.
const string PlayerDisplayChangeUrl = "player/display/change"
const string PlayerPreferencesChangeUrl = "player/preferences/change"
const string RegisterDeviceUrl = "device/register"
const string ShownPopupMessageUrl = "popupmessage/shown"
const string ProfileFetchRequestUrl = "profile/fetch"
const string PollUrl = "player/poll"
const string ReadInboxMessageUrl = "inbox/read"
const string BulkReadInboxMessagesUrl = "inbox/bulkread"
const string DeleteInboxMessageUrl = "inbox/delete"
const string CompleteInboxFormUrl = "inbox/completeform"
const string RateUsHandle = "player/rateus/handle"
const string UpdateLocationUrl = "authenticate/location"

// Errors

/** Why a call failed. Reasons from RequestSpecific on are left to the caller, the request queue handles the others. */
enum ErrorReason {
  /** The client could not read the reply. */
  Unknown = 1,
  /** The error brings a popup to show. */
  ErrorPopup = 2,
  /** Trying again may help. */
  Recoverable = 100,
  /** No usable reply arrived. */
  NetworkCommunication = 101,
  /** No attempt was answered in time. */
  Timeout = 102,
  /** The session is lost; the game has to restart. */
  RefreshSession = 103,
  /** The session has to be renewed, then the call can be repeated. */
  RenewSessionToken = 104,
  RequestSpecific = 1000,
  LinkAccount_Unauthorized = 1001,
  LinkAccount_GamerIdWillChange = 1002,
  IAP_ReceiptInvalid = 1003,
  PlayerDisplay_AlreadyTaken = 1004,
  PlayerDisplay_ProfanityFilter = 1005,
  PlayerDisplay_NotFound = 1006,
  PlayerBanned = 1007,
  Client_IAP_Canceled = 2000,
  Client_IAP_TryAgain = 2001,
}

/** What a failed call answers in place of its reply. The client makes its own when no answer arrives. */
exception Error {
  1: required ErrorReason errorReason,
  /** For logs and analytics, never for the player. */
  2: required string errorDetails,
  /** The client does not act on it. */
  10: optional ForcedUpgrade forcedUpgrade,
  /** Comes with the reason ErrorPopup. */
  11: optional ErrorPopup errorPopup,
}

/** A popup that the backend wants shown. */
struct ErrorPopup {
  1: required string title,
  2: required string message,
  /** The popup needs exactly one, otherwise it does not show. */
  10: required list<ErrorButton> buttons,
}

/** What a button is for. */
enum ErrorButtonAction {
  Retry = 0,
  Reset = 1,
  OpenUrl = 2,
}

/** The button of an error popup. Pressing it quits the game, whatever the action. */
struct ErrorButton {
  1: required string display,
  2: required ErrorButtonAction action,
  /** Opened first when the action is OpenUrl. */
  3: optional string url,
}

/** Asks the player to install a newer version. */
struct ForcedUpgrade {
  1: required string title,
  2: required string message,
  /** The label of the button. */
  3: required string button,
  /** Where to get the new version. */
  4: required string url,
}

// Profile

/** Asks for nothing but the profile and the server time that come with every reply. */
struct PlayerPollRequest {
  /** As the held profile has them. */
  1: optional map<string, string> pollTags,
}

/** Fetches a whole profile. The client never does. */
struct ProfileFetchRequest {
  1: required string gamerId,
}

/** The profile asked for. */
struct ProfileFetchResponse {
  1: required profile.Player player,
}

/** Gives the player a new name. */
struct PlayerDisplayChangeRequest {
  1: required string display,
}

/** Saves the player's settings. */
struct PlayerPreferencesChangeRequest {
  1: required profile.PlayerPreferences playerPreferences,
}

/** Sends the position of the device, each time that the client has obtained one. */
struct UpdateLocationRequest {
  1: required protocol_common.GPSLocation location (absent = ""),
}

/** Answers the question for a rating. */
struct RateUsHandleRequest {
  1: required RateUsPayload payload,
}

/** The player's answer. The client sends all three, one of them true. */
struct RateUsPayload {
  1: optional bool rate,
  2: optional bool dontRemindMe,
  3: optional bool maybeLater,
}

// Inbox

/** Marks one message as read. */
struct ReadInboxMessageRequest {
  1: required string inboxMessageId,
}

/** Marks many messages as read. */
struct BulkReadInboxMessagesRequest {
  1: optional list<string> inboxMessageIds,
}

/** Tells that the player has sent the form that claims the message's prize. */
struct CompleteInboxFormRequest {
  1: required string inboxMessageId,
}

/** Deletes a message. The client never does. */
struct DeleteInboxMessageRequest {
  1: required string inboxMessageId,
}

// Push messages and popups. The client makes neither call.

/** Registers the device for push messages. */
struct RegisterDeviceRequest {
  1: optional string appleDeviceToken (secret = "mask"),
  2: optional string googleRegistrationId (secret = "mask"),
}

/** Reports that the player has seen a popup message. */
struct ShownPopupMessageRequest {
  /** Id of a configured PopupMessage. */
  1: required string popupMessageId,
}

// Replies that say nothing themselves: what a call has changed is in the profile that comes with them.
struct PlayerPollResponse {}
struct PlayerDisplayChangeResponse {}
struct PlayerPreferencesChangeResponse {}
struct UpdateLocationResponse {}
struct RateUsHandleResponse {}
struct ReadInboxMessageResponse {}
struct BulkReadInboxMessagesResponse {}
struct CompleteInboxFormResponse {}
struct DeleteInboxMessageResponse {}
struct RegisterDeviceResponse {}
struct ShownPopupMessageResponse {}
