/*
 * Encrypts text under a passphrase with AES-CBC and returns it as Base64. The stored bytes are the
 * header, an 8-byte salt and the ciphertext, and decrypt takes them apart in that order to derive
 * the same key again.
 */
import { md5 } from '@noble/hashes/legacy.js';
import { concatBytes, utf8ToBytes } from '@noble/hashes/utils.js';

const HEADER = utf8ToBytes('Salted__');
const SALT_LENGTH = 8;

/** Vector and key as existing installations derived them, so that their stored values stay readable. */
async function derive(passphrase: string, salt: Uint8Array) {
  const secret = concatBytes(utf8ToBytes(passphrase), salt);
  const first = md5(secret);
  const second = md5(concatBytes(first, secret));
  // Each 16-byte digest feeds the next. The first two form the 32-byte key and the third the
  // vector, so changing their order makes stored values unreadable.
  const iv = md5(concatBytes(second, secret));
  const key = await crypto.subtle.importKey('raw', concatBytes(first, second), 'AES-CBC', false, [
    'encrypt',
    'decrypt',
  ]);
  return [{ name: 'AES-CBC', iv }, key] as const;
}

const toBase64 = (bytes: Uint8Array) => btoa(String.fromCharCode(...bytes));
const fromBase64 = (text: string) => Uint8Array.from(atob(text), character => character.charCodeAt(0));

export async function encrypt(text: string, passphrase: string): Promise<string> {
  // With a new salt each time, equal texts give different results.
  const salt = crypto.getRandomValues(new Uint8Array(SALT_LENGTH));
  const [algorithm, key] = await derive(passphrase, salt);
  const hidden = await crypto.subtle.encrypt(algorithm, key, utf8ToBytes(text));
  return toBase64(concatBytes(HEADER, salt, new Uint8Array(hidden)));
}

/** Fails when the passphrase doesn't fit. */
export async function decrypt(stored: string, passphrase: string): Promise<string> {
  const bytes = fromBase64(stored).subarray(HEADER.length);
  const [algorithm, key] = await derive(passphrase, bytes.subarray(0, SALT_LENGTH));
  const text = await crypto.subtle.decrypt(algorithm, key, bytes.subarray(SALT_LENGTH));
  // If a wrong passphrase happens to give valid padding, bytes that aren't UTF-8 still raise an
  // error.
  return new TextDecoder('utf-8', { fatal: true }).decode(text);
}
