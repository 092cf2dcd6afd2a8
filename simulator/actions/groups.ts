/** The sections of the panel in display order, and whether they start open. */
export const groups = {
  Phone: 'open',
  'At the door': 'open',
  Lock: 'folded',
  'Air sanitizer': 'folded',
  'New device': 'folded',
  'Phone hardware': 'folded',
  Cloud: 'folded',
  World: 'folded',
} as const;

export type Group = keyof typeof groups;
