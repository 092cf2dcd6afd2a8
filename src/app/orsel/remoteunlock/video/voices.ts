import type { IconName } from '@components/Icon';

interface Voice {
  readonly pitch: number;
  readonly title: string;
  readonly icon: IconName;
}

const ownVoice: Voice = { pitch: 1, title: '原声', icon: 'accountVoice' };

/** Voice effects for users who don't want to be recognized, for example when they are alone at home. */
export const voices: readonly Voice[] = [
  ownVoice,
  { pitch: 1.7, title: '萝莉', icon: 'faceWomanOutline' },
  { pitch: 0.8, title: '大叔', icon: 'faceManOutline' },
];

export const voiceOf = (pitch: number): Voice =>
  voices.find((voice) => voice.pitch === pitch) ?? ownVoice;
