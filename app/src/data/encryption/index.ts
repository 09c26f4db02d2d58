// Encrypts what is sensitive before it leaves the device.

export { isCiphertext } from './ciphertext'
export { createVault } from './createVault'
export { encryptionStore, encryptWithDek, forgetKeys, refreshKeys, statusOf } from './dataKey'
export { DataKeyInUseError } from './encryptionKeysClient'
export {
  changeEncryptionPassword,
  recoverEncryption,
  regenerateRecoveryKey,
  setupEncryption,
  switchOffEncryption,
  unlockEncryption,
} from './encryptionService'
export { decryptEntityList, decryptState, encryptState, sensitiveKeys } from './entityEncryption'
export { encryptEntity } from './entityKey'
export { clearSeedCache } from './serverSeed'
export { useEncryption } from './useEncryption'
export { WrongSecretError } from './wrappedKeys'
