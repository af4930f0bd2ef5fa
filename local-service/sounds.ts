const RATE = 8000;
const HEADER_BYTES = 44;

/** A soft tune of so many seconds, as a WAV file: the voice notes of people who don't exist. */
export function playTune(seconds: number): Buffer {
  const samples = Math.round(seconds * RATE);
  const file = Buffer.alloc(HEADER_BYTES + samples);
  file.write('RIFF', 0, 'latin1');
  file.writeUInt32LE(file.length - 8, 4);
  file.write('WAVEfmt ', 8, 'latin1');
  file.writeUInt32LE(16, 16);
  file.writeUInt16LE(1, 20); // uncompressed
  file.writeUInt16LE(1, 22); // one channel
  file.writeUInt32LE(RATE, 24);
  file.writeUInt32LE(RATE, 28);
  file.writeUInt16LE(1, 32);
  file.writeUInt16LE(8, 34); // bits of a sample
  file.write('data', 36, 'latin1');
  file.writeUInt32LE(samples, 40);
  for (let at = 0; at < samples; at += 1) {
    const note = [262, 330, 392, 330][Math.floor(at / (RATE / 2)) % 4] ?? 262;
    const fade = 1 - (at % (RATE / 2)) / (RATE / 2);
    file[HEADER_BYTES + at] =
      128 + Math.round(40 * fade * Math.sin((2 * Math.PI * note * at) / RATE));
  }
  return file;
}
