import { dayMs } from '@common/wallTime'
import { isUnfit } from '@/data/cloud-storage/isUnfit'
import { eventBus } from '@/shared/services/eventBus'
import { reportWarn } from '@/shared/services/logger'
import { classifySyncError, isPutOff } from '../outbox/classifySyncError'
import { noteUpload } from '../serverRoom'
import type { SideEffect } from '../syncDatabase'
import { syncDb } from '../syncDb'
import { listSideEffects } from './queue'
import type { StorageUploadPayload } from './uploadToBucket'

/** A handler answers this when its time has not come: the work stays in the queue, and counts as no failure. */
export const notYet = Symbol('not yet')

/** Carries out one kind of work, and throws when it has to be tried again. */
export type EffectHandler = (
  payload: unknown,
  attempt: { clientToken: string; attempt: number },
) => Promise<unknown>

export interface DrainPorts {
  uid: string
  mayLeaveDevice: () => boolean
  /** What carries out the work, by its kind. */
  handlers: Readonly<Record<string, EffectHandler>>
  /** Writes a file and answers its address. */
  upload: (file: Blob, payload: StorageUploadPayload) => Promise<string>
  /** Puts the address into the record that waits for it; false while there is none. */
  placeUpload: (clientToken: string, address: string) => Promise<boolean>
  now: () => number
}

const mostTries = 5
const firstPauseMs = 30_000
const monthMs = 30 * dayMs

const noAnswer = /failed to (fetch|send a request)|fetch failed|network ?error|load failed|timed? ?out/i

/** Whether the server can't be reached, as browsers put it, or has no room. */
function isUnreachable(error: unknown): boolean {
  const { kind, message } = classifySyncError(error)
  return kind === 'full' || noAnswer.test(message)
}

/** Whether the server will never take a file, as when it holds malware. */
const isRefusal = ({ kind }: SideEffect, error: unknown) =>
  kind.endsWith('-upload') && isUnfit(classifySyncError(error))

const save = async (effect: SideEffect) => (await syncDb.open()).put('sideEffects', effect, effect.id)

async function remove({ id, payload, kind }: SideEffect) {
  const transaction = (await syncDb.open()).transaction(['sideEffects', 'pendingUploads'], 'readwrite')
  transaction.objectStore('sideEffects').delete(id)
  if (kind === 'storage-upload')
    transaction.objectStore('pendingUploads').delete((payload as StorageUploadPayload).blobKey)
  await transaction.done
}

const isDue = ({ retryCount, lastAttempt, setAside }: SideEffect, now: number) =>
  !setAside && (!lastAttempt || Math.abs(now - lastAttempt) >= firstPauseMs * 2 ** (retryCount - 1))

/**
 * Delivers what waits, in its order, and answers whether anything is left for another try. Work that fails holds up no
 * other, and none gets lost.
 */
export async function drainSideEffects(ports: DrainPorts): Promise<boolean> {
  const isOurs = ({ uid }: SideEffect) => !uid || uid === ports.uid
  for (const effect of await listSideEffects()) {
    if (!ports.mayLeaveDevice()) break
    if (!isOurs(effect) || !isDue(effect, ports.now())) continue
    try {
      if (await deliver(effect, ports)) await remove(effect)
    } catch (error) {
      if (isUnreachable(error)) break // nothing was tried
      if (!isPutOff(error)) await noteFailure(effect, error, ports.now())
    }
  }
  eventBus.publish('sync:side-effects-drain')
  return (await listSideEffects()).some((effect) => isOurs(effect) && !effect.setAside)
}

/** Delivers one piece of work, and answers whether it can leave the queue. */
async function deliver(effect: SideEffect, ports: DrainPorts): Promise<boolean> {
  const { kind, payload, clientToken, retryCount } = effect
  if (kind !== 'storage-upload') {
    const handler = ports.handlers[kind]
    if (!handler) return false // the feature that knows it may come with the next version
    return (await handler(payload, { clientToken, attempt: retryCount + 1 })) !== notYet
  }
  const resolvedUrl = effect.resolvedUrl ?? (await uploadFile(payload as StorageUploadPayload, ports))
  if (!resolvedUrl) return true
  if (!effect.resolvedUrl) {
    await save({ ...effect, resolvedUrl })
    eventBus.publish('sync:storage-upload-complete', { clientToken, resolvedUrl })
  }
  // The record that shows the file may not be saved yet, as while its form is open.
  return (await ports.placeUpload(clientToken, resolvedUrl)) || ports.now() - effect.createdAt > monthMs
}

async function uploadFile(payload: StorageUploadPayload, { upload }: DrainPorts): Promise<string | null> {
  // Screens that only show a waiting file fetch this without the rest of sync.
  const { readPendingUpload } = await import('./readPendingUpload')
  const file = await readPendingUpload(payload.blobKey)
  if (!file) return null
  try {
    const address = await upload(file, payload)
    noteUpload(null)
    return address
  } catch (error) {
    noteUpload(error)
    throw error
  }
}

async function noteFailure(effect: SideEffect, error: unknown, now: number) {
  const { kind, payload } = effect
  const retryCount = effect.retryCount + 1
  const reason = error instanceof Error ? error.message : String(error)
  const { code } = error as { code?: string }
  reportWarn({ message: `A side effect failed: ${kind}`, error, source: 'drainSideEffects' })
  const isRefused = isRefusal(effect, error)
  const isHopeless = isRefused || retryCount >= mostTries
  await save({ ...effect, retryCount, lastAttempt: now, ...(isHopeless && { setAside: reason }) })
  if (isHopeless) eventBus.publish('sync:side-effect-set-aside', { kind, reason, code, payload, isRefused })
}

/** Gives new tries to everything that was set aside. */
export async function retrySideEffects(): Promise<void> {
  for (const { setAside, ...effect } of await listSideEffects()) {
    if (setAside) await save({ ...effect, retryCount: 0, lastAttempt: null })
  }
  eventBus.publish('sync:side-effects-queued')
}
