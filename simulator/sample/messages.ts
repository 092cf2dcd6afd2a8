import type { MessageRow } from '@orsel/cloud/api/responses/account';
import { HOUR } from '../world/Clock';
import { picture, video } from './urls';

const LOW_BATTERY = 7;
const REMOTE_UNLOCK_DONE = 72;
const REMOTE_UNLOCK_FAILED = 73;

const messages: readonly Omit<MessageRow, 'id' | 'time'>[] = [
  {
    type: REMOTE_UNLOCK_DONE,
    title: 'Remote unlock',
    data: 'Robin opened "Front door" for a visitor.',
    read: 0,
    imageUrl: picture('door-visitor'),
    videoUrl: video('door-visitor'),
  },
  {
    type: LOW_BATTERY,
    title: 'Low battery',
    data: 'The battery of "Apartment" is almost empty. Please charge it.',
    read: 1,
  },
  {
    type: REMOTE_UNLOCK_FAILED,
    title: 'Remote unlock',
    data: 'The request at "Garage" timed out.',
    read: 1,
    imageUrl: picture('door-courier'),
  },
];

/** Newest first. */
export const sampleMessages = (now: number): MessageRow[] =>
  messages.map((message, index) => ({
    ...message,
    id: messages.length - index,
    time: now - (index * 30 + 1) * HOUR,
  }));
