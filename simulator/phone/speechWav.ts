const rate = 8000;
const headerLength = 44;

/** A WAV file of somebody talking so long (ms), as heard through a wall. */
export function createSpeechWav(milliseconds: number): Buffer {
  const length = Math.round((milliseconds / 1000) * rate);
  const file = Buffer.alloc(headerLength + length);
  file.write('RIFF', 0);
  file.writeUInt32LE(file.length - 8, 4);
  file.write('WAVEfmt ', 8);
  file.writeUInt32LE(16, 16);
  // PCM, one channel, one byte for each sample.
  file.writeUInt16LE(1, 20);
  file.writeUInt16LE(1, 22);
  file.writeUInt32LE(rate, 24);
  file.writeUInt32LE(rate, 28);
  file.writeUInt16LE(1, 32);
  file.writeUInt16LE(8, 34);
  file.write('data', 36);
  file.writeUInt32LE(length, 40);
  for (let index = 0; index < length; index += 1) {
    file[headerLength + index] = 128 + Math.round(voiceAt(index / rate));
  }
  return file;
}

/** Four syllables a second, each at a pitch of its own. */
function voiceAt(second: number): number {
  const syllable = Math.floor(second * 4);
  const pitch = 2 * Math.PI * (110 + ((syllable * 37) % 60));
  const loudness = 30 * Math.sin(Math.PI * ((second * 4) % 1));
  return loudness * (Math.sin(pitch * second) + 0.5 * Math.sin(3 * pitch * second));
}

/** In seconds. Fails for what is no such file. */
export function getWavDuration(file: Uint8Array): number {
  const bytes = Buffer.from(file);
  if (bytes.toString('latin1', 0, 4) !== 'RIFF') {
    throw new Error('The file is no sound');
  }
  return bytes.readUInt32LE(40) / bytes.readUInt32LE(28);
}
