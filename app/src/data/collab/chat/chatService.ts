import { toBytes } from '@common/hashes'
import { toHex } from '@common/toHex'
import { type BackendClient, needBackendClient } from '@/data/backendClient'
import { fromBase64, open, randomBytes, seal, toBase64 } from '@/data/encryption/ciphertext'
import { reportError } from '@/shared/services/logger'

const marker = 'enc:1:'
/** The seed is random already, so more rounds would only cost time. */
const rounds = 100_000

async function makeKey(projectId: string, seed: string): Promise<CryptoKey> {
  const material = await crypto.subtle.importKey('raw', toBytes(seed), 'PBKDF2', false, ['deriveKey'])
  return crypto.subtle.deriveKey(
    { name: 'PBKDF2', hash: 'SHA-256', salt: toBytes(projectId), iterations: rounds },
    material,
    { name: 'AES-GCM', length: 256 },
    false,
    ['encrypt', 'decrypt'],
  )
}

/** Encrypts what members of a project write, before it leaves the device, with a key that each of them can make. */
export function createChatService(loadClient: () => Promise<Pick<BackendClient, 'from' | 'rpc'>>) {
  const seeds = new Map<string, string>()
  const keys = new Map<string, Promise<CryptoKey>>()

  async function getChatSeed(projectId: string): Promise<string> {
    const known = seeds.get(projectId)
    if (known) return known
    const client = await loadClient()
    const read = () => client.from('projects').select('chat_seed').eq('project_id', projectId).maybeSingle()
    let { data, error } = await read()
    if (!error && !data?.chat_seed) {
      const seed = toHex(randomBytes(32))
      const stored = await client.rpc('set_chat_seed', { project: projectId, seed })
      if (stored.error) {
        reportError({
          message: 'Failed to store chat seed',
          error: stored.error,
          source: 'chatService.getChatSeed',
        })
        // Somebody else may have been first: only what stands there counts.
      }
      ;({ data, error } = await read())
    }
    const seed = data?.chat_seed as string | null | undefined
    if (error || !seed) {
      throw new Error('Failed to establish chat seed — network error during seed negotiation', {
        cause: error,
      })
    }
    seeds.set(projectId, seed)
    return seed
  }

  function deriveChatKey(projectId: string, seed: string): Promise<CryptoKey> {
    const name = `${projectId}:${seed}`
    const key = keys.get(name) ?? makeKey(projectId, seed)
    keys.set(name, key)
    key.catch(() => keys.delete(name))
    return key
  }

  const keyOf = async (projectId: string) => deriveChatKey(projectId, await getChatSeed(projectId))

  return {
    getChatSeed,
    deriveChatKey,
    async encryptChatMessage(text: string, projectId: string): Promise<string> {
      const key = await keyOf(projectId)
      return marker + toBase64(await seal(key, toBytes(text)))
    },
    /** A text without the marker was never encrypted. Null for one that this project's key does not open. */
    async decryptChatMessage(content: string, projectId: string): Promise<string | null> {
      if (!content.startsWith(marker)) return content
      const key = await keyOf(projectId)
      try {
        return new TextDecoder().decode(await open(key, fromBase64(content.slice(marker.length))))
      } catch {
        return null // shown as what it is: a message that can't be read
      }
    },
    /** Sharing that ended and began anew has another seed. */
    forgetChatSeed: (projectId: string): void => void seeds.delete(projectId),
  }
}

export const chatService = createChatService(needBackendClient)
