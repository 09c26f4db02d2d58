export { decryptApiKey, type EncryptedCredential, encryptApiKey } from './credentialEncryption'
export { decodeLegacyStoredPassword } from './decodeLegacyStoredPassword'
