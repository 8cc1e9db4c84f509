import type { messages } from './messages/messages.ts';

type Messages = typeof messages;

export type MessageKey = keyof Messages;

type ValueOf = { int: number; text: string };

type ArgumentsOf<Message> = Message extends { readonly args: infer Args }
  ? { readonly [Name in keyof Args]: ValueOf[Args[Name] & keyof ValueOf] }
  : undefined;

/** What a message asks for, by key: its arguments by name, or undefined for a fixed text. */
export type MessageArguments = { readonly [Key in MessageKey]: ArgumentsOf<Messages[Key]> };

/** The keys whose message takes no argument. */
export type FixedMessageKey = {
  [Key in MessageKey]: MessageArguments[Key] extends undefined ? Key : never;
}[MessageKey];
