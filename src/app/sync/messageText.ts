import { gcm } from '@noble/ciphers/aes.js';
import { fromBase64, toBase64 } from '../../core/io/base64';

/**
 * Texts in which windows tell each other of their changes. With a file's channel key they are enciphered (AES in
 * Galois/Counter mode), and nobody without the key can read, change or invent one, or pass it on to another channel.
 */

const NONCE_LENGTH = 12;
const KEY_LENGTH = 32;

const utf8 = (text: string): Uint8Array => new TextEncoder().encode(text);

function createCipher(key: string, channelId: string, nonce: Uint8Array): ReturnType<typeof gcm> {
  const bytes = utf8(key);
  if (bytes.length !== KEY_LENGTH) throw new Error('the channel key has another length');
  return gcm(bytes, nonce, utf8(channelId));
}

export function encipher(text: string, key: string, channelId: string): string {
  const nonce = crypto.getRandomValues(new Uint8Array(NONCE_LENGTH));
  const content = createCipher(key, channelId, nonce).encrypt(utf8(text));
  const message = new Uint8Array(NONCE_LENGTH + content.length);
  message.set(nonce);
  message.set(content, NONCE_LENGTH);
  return toBase64(message);
}

/** Throws for everything that wasn't written with this key for this channel. */
export function decipher(text: string, key: string, channelId: string): string {
  const message = fromBase64(text);
  const nonce = message.subarray(0, NONCE_LENGTH);
  return new TextDecoder().decode(createCipher(key, channelId, nonce).decrypt(message.subarray(NONCE_LENGTH)));
}

/** Base64 of a text with any characters. */
export const encodeText = (text: string): string => btoa(encodeURIComponent(text));
export const decodeText = (text: string): string => decodeURIComponent(atob(text));
