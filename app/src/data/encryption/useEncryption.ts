import { useStore } from 'zustand'
import { type EncryptionStatus, encryptionStore, statusOf } from './dataKey'

/** How the person who is signed in encrypts, as far as that is known. */
export const useEncryption = (): EncryptionStatus => useStore(encryptionStore, statusOf)
