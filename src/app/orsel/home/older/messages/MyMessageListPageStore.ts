/*
 * Adds only a name to the inherited loading and marking.
 */
import { MessagesStore } from './MessagesStore';

export class MyMessageListPageStore extends MessagesStore {
  readonly name = 'MyMessageListPageStore';
}
