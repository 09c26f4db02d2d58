/*
 * Drives the connectivity messages through real window events and status events of the sync
 * engine, then reads the toast store. The cases share the mutable state of the engine, so its
 * count and user are put back after each of them. What is checked is mostly which single message
 * stands at the end, since messages of one topic replace each other.
 */
import { afterEach, beforeEach, expect, test } from 'vitest'
import { SYNC_EVENTS, syncEngine, syncEngineState } from '@/data/sync'
import { eventBus } from '@/shared/services/eventBus'
import { toastStore } from '@/shared/services/showToast'
import installConnectivityToasts from './connectivityToasts'

let uninstall: () => void
beforeEach(() => {
  toastStore.setState([], true)
  uninstall = installConnectivityToasts()
})
afterEach(() => {
  uninstall()
  syncEngineState.pendingCount = 0
  syncEngineState.currentUserUid = null
})

const titles = () => toastStore.getState().map(({ title }) => title)
/**
 * Dispatching runs the listeners at once, so a test can read the toasts on the next line.
 */
const report = (status: string) =>
  syncEngine.eventTarget.dispatchEvent(new CustomEvent(SYNC_EVENTS.STATUS_CHANGED, { detail: status }))

test('coming back with nothing to send says only that the device is online, in place of the older news', () => {
  window.dispatchEvent(new Event('offline'))
  window.dispatchEvent(new Event('online'))
  report('syncing')
  report('synced')
  expect(titles()).toEqual(['Online'])
})

test('only who is signed in is promised that edits will sync', () => {
  const events = ['offline', 'online']
  const isPromised = (event: string) => {
    window.dispatchEvent(new Event(event))
    return /sync/i.test(String(toastStore.getState()[0]?.message))
  }
  expect(events.map(isPromised)).toEqual([false, false])
  syncEngineState.currentUserUid = 'mia'
  expect(events.map(isPromised)).toEqual([true, true])
})

test('offline edits are announced once they were sent, unless the connection went again', () => {
  syncEngineState.pendingCount = 1
  window.dispatchEvent(new Event('online'))
  // With an edit pending and no "syncing" heard yet, this "synced" may belong to an earlier run
  // and must not count.
  report('synced')
  expect(titles()).toEqual(['Online'])
  report('syncing')
  window.dispatchEvent(new Event('offline'))
  report('synced')
  expect(titles()).toEqual(['Offline'])
  window.dispatchEvent(new Event('online'))
  report('syncing')
  report('synced')
  expect(titles()).toEqual(['Caught up'])
  // The watch ended with its message, so a further "synced" has to leave the very same state
  // object behind.
  const shown = toastStore.getState()
  report('synced')
  expect(toastStore.getState()).toBe(shown)
  window.dispatchEvent(new Event('online'))
  // Here "syncing" was never heard, but a count of zero proves that sending is over.
  syncEngineState.pendingCount = 0
  report('synced')
  expect(titles()).toEqual(['Caught up'])
  syncEngineState.pendingCount = 1

  window.dispatchEvent(new Event('online'))
  report('syncing')
  eventBus.publish('sync:edit-came-late')
  report('synced')
  expect(titles()).toEqual(['Online'])
})
