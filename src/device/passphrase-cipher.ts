import { cbc } from '@noble/ciphers/aes.js';
import { md5 } from '@noble/hashes/legacy.js';
import { concatBytes, randomBytes, utf8ToBytes } from '@noble/hashes/utils.js';

const HEADER = utf8ToBytes('Salted__');
const KEY_LENGTH = 32;
const VECTOR_LENGTH = 16;

/** Key and vector as existing installations derived them, so that their stored values stay readable. */
function derive(passphrase: string, salt: Uint8Array) {
  const secret = concatBytes(utf8ToBytes(passphrase), salt);
  let block = new Uint8Array();
  let derived = new Uint8Array();
  while (derived.length < KEY_LENGTH + VECTOR_LENGTH) {
    block = Uint8Array.from(md5(concatBytes(block, secret)));
    derived = Uint8Array.from(concatBytes(derived, block));
  }
  return cbc(derived.subarray(0, KEY_LENGTH), derived.subarray(KEY_LENGTH, KEY_LENGTH + VECTOR_LENGTH));
}

const toBase64 = (bytes: Uint8Array) => btoa(String.fromCharCode(...bytes));
const fromBase64 = (text: string) => Uint8Array.from(atob(text), character => character.charCodeAt(0));

export function encrypt(text: string, passphrase: string): string {
  const salt = randomBytes(8);
  return toBase64(concatBytes(HEADER, salt, derive(passphrase, salt).encrypt(utf8ToBytes(text))));
}

/** Throws when the passphrase doesn't fit. */
export function decrypt(stored: string, passphrase: string): string {
  const bytes = fromBase64(stored);
  const salt = bytes.subarray(HEADER.length, HEADER.length + 8);
  const text = derive(passphrase, salt).decrypt(bytes.subarray(HEADER.length + 8));
  return new TextDecoder('utf-8', { fatal: true }).decode(text);
}
