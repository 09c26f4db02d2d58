import { reportError } from '@/shared/services/logger'

export const TOPICS = {
  SYNC: { COMPLETED: 'SYNC.COMPLETED' },
  COLLAB: { ACCESS_REVOKING: 'COLLAB.ACCESS_REVOKING', ACCESS_REVOKED: 'COLLAB.ACCESS_REVOKED' },
} as const

type Listener = (payload: unknown) => void
const listeners = new Map<string, Set<Listener>>()

export const eventBus = {
  subscribe(topic: string, listener: Listener): () => void {
    const group = listeners.get(topic) ?? new Set()
    listeners.set(topic, group.add(listener))
    return () => group.delete(listener)
  },
  /** One failing subscriber does not keep the others from hearing. */
  publish(topic: string, payload?: unknown): void {
    for (const listener of [...(listeners.get(topic) ?? [])]) {
      try {
        listener(payload)
      } catch (error) {
        reportError({ message: `A subscriber of ${topic} failed`, error, source: 'eventBus.publish' })
      }
    }
  },
}
