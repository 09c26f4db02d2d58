import { type BackendClient, loadBackendClient } from '@/data/backendClient'
import { reportError } from '@/shared/services/logger'

const marker = 'enc:1:'
const vectorBytes = 12
/** The seed is random already, so more rounds would only cost time. */
const rounds = 100_000
/** More arguments than this are too many for one call. */
const sliceBytes = 8192

const encode = (text: string) => new TextEncoder().encode(text)

function toBase64(bytes: Uint8Array): string {
  let characters = ''
  for (let start = 0; start < bytes.length; start += sliceBytes)
    characters += String.fromCharCode(...bytes.subarray(start, start + sliceBytes))
  return btoa(characters)
}

const fromBase64 = (text: string) =>
  Uint8Array.from(atob(text), (character) => character.codePointAt(0) as number)

async function makeKey(projectId: string, seed: string): Promise<CryptoKey> {
  const material = await crypto.subtle.importKey('raw', encode(seed), 'PBKDF2', false, ['deriveKey'])
  return crypto.subtle.deriveKey(
    { name: 'PBKDF2', hash: 'SHA-256', salt: encode(projectId), iterations: rounds },
    material,
    { name: 'AES-GCM', length: 256 },
    false,
    ['encrypt', 'decrypt'],
  )
}

/** Encrypts what members of a project write, before it leaves the device, with a key that each of them can make. */
export function createChatService(loadClient: () => Promise<Pick<BackendClient, 'from' | 'rpc'> | null>) {
  const seeds = new Map<string, string>()
  const keys = new Map<string, Promise<CryptoKey>>()

  async function getChatSeed(projectId: string): Promise<string> {
    const known = seeds.get(projectId)
    if (known) return known
    const client = await loadClient()
    if (!client) throw new TypeError('The server cannot be reached')
    const read = () => client.from('projects').select('chat_seed').eq('project_id', projectId).maybeSingle()
    let { data, error } = await read()
    if (!error && !data?.chat_seed) {
      const bytes = crypto.getRandomValues(new Uint8Array(32))
      const seed = [...bytes].map((byte) => byte.toString(16).padStart(2, '0')).join('')
      const stored = await client.rpc('set_chat_seed', { project: projectId, seed })
      if (stored.error)
        reportError({
          message: 'Failed to store chat seed',
          error: stored.error,
          source: 'chatService.getChatSeed',
        })
        // Somebody else may have been first: only what stands there counts.
      ;({ data, error } = await read())
    }
    const seed = data?.chat_seed as string | null | undefined
    if (error || !seed)
      throw new Error('Failed to establish chat seed — network error during seed negotiation', {
        cause: error,
      })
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
      const iv = crypto.getRandomValues(new Uint8Array(vectorBytes))
      const sealed = new Uint8Array(await crypto.subtle.encrypt({ name: 'AES-GCM', iv }, key, encode(text)))
      const joined = new Uint8Array(iv.length + sealed.length)
      joined.set(iv)
      joined.set(sealed, iv.length)
      return marker + toBase64(joined)
    },
    /** A text without the marker was never encrypted. Null for one that this project's key does not open. */
    async decryptChatMessage(content: string, projectId: string): Promise<string | null> {
      if (!content.startsWith(marker)) return content
      const key = await keyOf(projectId)
      try {
        const bytes = fromBase64(content.slice(marker.length))
        const iv = bytes.subarray(0, vectorBytes)
        const text = await crypto.subtle.decrypt({ name: 'AES-GCM', iv }, key, bytes.subarray(vectorBytes))
        return new TextDecoder().decode(text)
      } catch {
        return null // shown as what it is: a message that can't be read
      }
    },
    /** Sharing that ended and began anew has another seed. */
    forgetChatSeed: (projectId: string): void => void seeds.delete(projectId),
  }
}

export const chatService = createChatService(loadBackendClient)
