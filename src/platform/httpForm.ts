import { files } from './files';
import type { HttpFile, HttpUpload } from './http.types';

/**
 * Returns the `fetch` options for a multipart form. Builds the body itself, because `FormData` expects
 * different file objects on phones and in browsers.
 */
export async function buildFormRequest({ headers, fields, file }: HttpUpload) {
  const boundary = `form-${Date.now()}-${Math.random().toString(36).slice(2)}`;
  const contentType = `multipart/form-data;charset=utf-8; boundary=${boundary}`;
  const parts = [
    ...Object.entries(fields).map(([name, value]) => `${contentDisposition(name)}\r\n\r\n${value}`),
    `${contentDisposition(file.fieldName)}; filename="${escapeName(file.name)}"\r\nContent-Type: ${file.type}\r\n\r\n`,
  ];
  const encoder = new TextEncoder();
  const body = concatBytes([
    encoder.encode(parts.map((part) => `--${boundary}\r\n${part}`).join('\r\n')),
    await readBytes(file),
    encoder.encode(`\r\n--${boundary}--\r\n`),
  ]);
  return { method: 'POST', headers: { ...headers, 'Content-Type': contentType }, body };
}

const contentDisposition = (name: string) =>
  `Content-Disposition: form-data; name="${escapeName(name)}"`;

/** Escapes the characters that would end the quoted name or its line. */
const escapeName = (name: string) =>
  name.replaceAll('"', '%22').replaceAll('\r', '%0D').replaceAll('\n', '%0A');

async function readBytes(file: HttpFile) {
  return Uint8Array.from(atob(await files.readBase64(file.path)), (byte) => byte.charCodeAt(0));
}

function concatBytes(pieces: Uint8Array[]) {
  const result = new Uint8Array(pieces.reduce((length, piece) => length + piece.length, 0));
  let offset = 0;
  for (const piece of pieces) {
    result.set(piece, offset);
    offset += piece.length;
  }
  return result;
}
