import { Log } from '../log/Log';

const EMAIL =
  /^(([^()[\]\\.,;:\s@"]+(\.[^()[\]\\.,;:\s@"]+)*)|(".+"))@((\[[0-9]{1,3}\.[0-9]{1,3}\.[0-9]{1,3}\.[0-9]{1,3}\])|(([a-zA-Z\-0-9]+\.)+[a-zA-Z]{2,}))$/;

export function validateEmail(text: string): boolean {
  return EMAIL.test(text);
}

/** Returns the file extension without its dot. False if the path is empty or not a string. */
export function extname(path: unknown): string | false {
  if (typeof path !== 'string' || !path) {
    return false;
  }
  const extension = path.includes('.') ? path.slice(path.lastIndexOf('.') + 1) : '';
  Log('extname', extension);
  return extension;
}
