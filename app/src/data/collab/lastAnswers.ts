import { keyValueStore } from '@/shared/services/keyValueStore'

const keyOf = (name: string) => `last-answer.${name}`

/** Keeps what the server has answered, for the time without a network. */
export function keepAnswer(name: string, answer: unknown): void {
  keyValueStore.setItem(keyOf(name), JSON.stringify(answer)).catch(() => {}) // This is only a copy.
}

export const forgetAnswer = (name: string): Promise<void> => keyValueStore.removeItem(keyOf(name))

export async function recallAnswer<T>(name: string): Promise<T | null> {
  const kept = await keyValueStore.getItem(keyOf(name)).catch(() => null)
  return kept === null ? null : (JSON.parse(kept) as T)
}

/** Asks the server. Where it can't be reached, its last answer counts. */
export async function askOrRecall<T>(name: string, ask: () => Promise<T>): Promise<T> {
  try {
    const answer = await ask()
    keepAnswer(name, answer)
    return answer
  } catch (error) {
    const kept = await recallAnswer<T>(name)
    if (kept === null) throw error
    return kept
  }
}
