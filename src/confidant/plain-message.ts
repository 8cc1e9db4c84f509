import { type MessageView, questionParts } from '#store/confidant/message-view.ts';

/** All of a message that has nothing but its text; for conversations that are made up. */
export const plainMessage: Omit<MessageView, 'id' | 'role' | 'body' | 'createdAtMs'> = {
  state: 'done',
  replyTo: undefined,
  isCancelPending: false,
  photos: [],
  fault: undefined,
  ...questionParts,
};
