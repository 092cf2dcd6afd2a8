const SAMPLE_RATE = 8000;
const HEADER_LENGTH = 44;

/** Creates a WAV file that sounds like muffled speech. */
export function createSpeechWav(milliseconds: number): Buffer {
  const length = Math.round((milliseconds / 1000) * SAMPLE_RATE);
  const file = Buffer.alloc(HEADER_LENGTH + length);
  file.write('RIFF', 0);
  file.writeUInt32LE(file.length - 8, 4);
  file.write('WAVEfmt ', 8);
  file.writeUInt32LE(16, 16);
  // PCM, one channel, one byte for each sample.
  file.writeUInt16LE(1, 20);
  file.writeUInt16LE(1, 22);
  file.writeUInt32LE(SAMPLE_RATE, 24);
  file.writeUInt32LE(SAMPLE_RATE, 28);
  file.writeUInt16LE(1, 32);
  file.writeUInt16LE(8, 34);
  file.write('data', 36);
  file.writeUInt32LE(length, 40);
  for (let index = 0; index < length; index += 1) {
    file[HEADER_LENGTH + index] = 128 + Math.round(sampleAt(index / SAMPLE_RATE));
  }
  return file;
}

/** Four syllables per second, each with its own pitch. */
function sampleAt(seconds: number): number {
  const syllable = Math.floor(seconds * 4);
  const angularFrequency = 2 * Math.PI * (110 + ((syllable * 37) % 60));
  const loudness = 30 * Math.sin(Math.PI * ((seconds * 4) % 1));
  return (
    loudness *
    (Math.sin(angularFrequency * seconds) + 0.5 * Math.sin(3 * angularFrequency * seconds))
  );
}

/** Returns the duration in seconds. */
export function getWavDuration(file: Uint8Array): number {
  const bytes = Buffer.from(file);
  if (bytes.toString('latin1', 0, 4) !== 'RIFF') {
    throw new Error("The file isn't a sound file");
  }
  // The length of the sound data, divided by the bytes per second.
  return bytes.readUInt32LE(40) / bytes.readUInt32LE(28);
}
