import { randomBytes } from './ciphertext'

/** Letters and digits of the key: as many as five bits tell apart, and none that is easily mistaken for another. */
const letters = 'ABCDEFGHJKLMNPQRSTUVWXYZ23456789'
const length = 30

/** A new key such as "K7QMR-2XRTA-…". */
export const createRecoveryKey = (): string =>
  Array.from(randomBytes(length), (byte) => letters[byte % letters.length])
    .join('')
    .replace(/(.{5})(?=.)/g, '$1-')

/** The key as people type it: in small letters, without the dashes. */
export const normalizeRecoveryKey = (typed: string): string => typed.toUpperCase().replace(/[^A-Z0-9]/g, '')
