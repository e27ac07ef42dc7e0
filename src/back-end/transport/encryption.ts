/*
 * Encrypts and decrypts texts with AES in CBC mode, and makes keyed and plain SHA-256 hashes, all
 * with Base64 results. An encrypted text carries its initialisation vector in front, and `decrypt`
 * relies on that layout.
 */
import { cbc } from '@noble/ciphers/aes.js'
import { hmac } from '@noble/hashes/hmac.js'
import { sha256 } from '@noble/hashes/sha2.js'
import { settings } from '@/core/settings'

/**
 * The block size of AES, in bytes.
 */
const IV_LENGTH = 16

export const Encryption = {
  /**
   * The initialisation vector is fixed, because the servers compare the encrypted texts: one password must always
   * give the same text.
   */
  encrypt(text: string): string {
    const { encryptionKey, initialisationVector } = settings.signing
    const iv = fromBase64(initialisationVector)
    const ciphertext = cbc(fromBase64(encryptionKey), iv).encrypt(toBytes(text))
    // A text of 3 bytes is padded to one block of 16, so with the vector this encodes 32 bytes.
    return toBase64([...iv, ...ciphertext])
  },

  decrypt(text: string): string {
    const bytes = fromBase64(text)
    const key = fromBase64(settings.signing.encryptionKey)
    // The vector comes from the text itself, not from the settings.
    const plain = cbc(key, bytes.slice(0, IV_LENGTH)).decrypt(bytes.slice(IV_LENGTH))
    return new TextDecoder().decode(plain)
  },

  /** HMAC-SHA256. */
  createHMAC(key: string, data: string): string {
    return toBase64(hmac(sha256, toBytes(key), toBytes(data)))
  },

  /** SHA-256. */
  createDigest(data: string): string {
    return toBase64(sha256(toBytes(data)))
  },
}

const toBytes = (text: string) => new TextEncoder().encode(text)

const fromBase64 = (text: string) => Uint8Array.from(atob(text), (sign) => sign.charCodeAt(0))

export const toBase64 = (bytes: Iterable<number>) => btoa(String.fromCharCode(...bytes))
