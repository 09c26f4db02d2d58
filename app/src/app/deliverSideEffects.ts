/*
 * Works through the queue of side effects with handlers that the features provide, and tells the
 * person about work that was set aside. followQueue calls the delivery, which takes a lock across
 * tabs, loads the handlers and drains the queue. The returned function ends both the announcements
 * and the following.
 */
import { placeUpload } from '@/core/records'
import { wordsOfSetAside } from '@/data/notifications/words/sync'
import {
  type DrainPorts,
  drainSideEffects,
  type EffectHandler,
  retrySideEffects,
} from '@/data/sync/side-effects/drainSideEffects'
import { translate } from '@/i18n'
import { type AppEvents, eventBus } from '@/shared/services/eventBus'
import { reportError } from '@/shared/services/logger'
import { showToast } from '@/shared/services/showToast'
import { storageNames } from '@/shared/services/storageNames'
import { followQueue } from './followQueue'
import { ownSpeech } from './ownSpeech'

/** Each feature says how its kinds of work are delivered. */
const modules = import.meta.glob<{ sideEffects: Record<string, EffectHandler> }>([
  '../features/*/sideEffects.ts',
  '../data/*/sideEffects.ts',
])

/**
 * The modules are loaded only when a drain needs them. If two define the same kind, the later one
 * wins.
 */
async function loadHandlers(): Promise<Record<string, EffectHandler>> {
  const loaded = await Promise.all(Object.values(modules).map((load) => load()))
  return Object.assign({}, ...loaded.map(({ sideEffects }) => sideEffects))
}

/**
 * Refused work gets no button, as a retry is offered only for work that may still succeed.
 */
const announceSetAside = (effect: AppEvents['sync:side-effect-set-aside']) =>
  showToast({
    type: 'warning',
    persist: true,
    topic: `sync_side_effect_${effect.kind}`,
    ...wordsOfSetAside(ownSpeech(), effect),
    action: effect.isRefused
      ? undefined
      : { label: translate('sync.effects.retry', 'Try again'), onClick: () => void retrySideEffects() },
  })

/** Delivers files, mails and the like while somebody is signed in; one tab at a time. Answers how to stop. */
export function deliverSideEffects(
  account: Pick<DrainPorts, 'uid' | 'mayLeaveDevice' | 'upload'>,
): () => void {
  const drain = async () =>
    drainSideEffects({ ...account, handlers: await loadHandlers(), placeUpload, now: Date.now })
  const stopAnnouncing = eventBus.subscribe('sync:side-effect-set-aside', announceSetAside)
  const stopFollowing = followQueue({
    event: 'sync:side-effects-queued',
    // The lock is held until the promise of drain settles, so a second tab waits its turn. Where
    // the browser has no Web Locks, the drain runs without one.
    deliver: async () =>
      navigator.locks ? navigator.locks.request(storageNames.effectsLock, drain) : drain(),
    onFailure: (error) =>
      reportError({ message: 'The queue of side effects failed', error, source: 'deliverSideEffects' }),
  })
  return () => {
    stopAnnouncing()
    stopFollowing()
  }
}
