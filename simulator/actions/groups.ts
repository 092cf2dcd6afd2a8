/** The sections of the panel in display order, and whether they start open. */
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
