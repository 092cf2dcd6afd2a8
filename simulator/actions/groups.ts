/** The headings of the page in its order, and which of them begin open. */
export const groups = {
  Phone: 'open',
  'At the door': 'open',
  'The lock itself': 'folded',
  'Air sanitizer': 'folded',
  'A new device': 'folded',
  'Inside the phone': 'folded',
  Cloud: 'folded',
  World: 'folded',
} as const;

export type Group = keyof typeof groups;
