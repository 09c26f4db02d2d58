/*
 * Drives the connectivity toasts with window events and hand-made sync statuses, then reads the
 * titles from the toast store. No sync runs here. Store and engine state are shared by the tests,
 * so each starts with no toasts and leaves no pending edits or user behind.
 */
import { afterEach, beforeEach, expect, test } from 'vitest'
import { SYNC_EVENTS, syncEngine, syncEngineState } from '@/data/sync'
import { toastStore } from '@/shared/services/showToast'
import { installConnectivityToasts } from './connectivityToasts'

let uninstall: () => void
beforeEach(() => {
  toastStore.setState([], true)
  uninstall = installConnectivityToasts()
})
afterEach(() => {
  uninstall()
  syncEngineState.pendingDirty.clear()
  syncEngineState.currentUserUid = null
})

const titles = () => toastStore.getState().map(({ title }) => title)
/**
 * Sends the event that the toasts listen for, without changing the status of the engine itself.
 */
const report = (status: string) =>
  syncEngine.eventTarget.dispatchEvent(new CustomEvent(SYNC_EVENTS.STATUS_CHANGED, { detail: status }))

test('coming back with nothing to send says only that the device is online', () => {
  window.dispatchEvent(new Event('offline'))
  window.dispatchEvent(new Event('online'))
  report('syncing')
  report('synced')
  expect(titles()).toEqual(['Offline', 'Online'])
})

// Each round shows two toasts, offline and online, hence two answers. The store is emptied in
// between so that the second round is counted alone.
test('only who is signed in is promised that edits will sync', () => {
  const said = () => {
    window.dispatchEvent(new Event('offline'))
    window.dispatchEvent(new Event('online'))
    return toastStore.getState().map(({ message }) => /sync/i.test(String(message)))
  }
  expect(said()).toEqual([false, false])
  toastStore.setState([], true)
  syncEngineState.currentUserUid = 'mia'
  expect(said()).toEqual([true, true])
})

test('offline edits are announced once they were sent, unless the connection went again', () => {
  // One unsent edit is what makes 'Caught up' possible at all.
  syncEngineState.pendingDirty.set('projects', new Map([['a', { data: {}, isDelete: false }]]))
  window.dispatchEvent(new Event('online'))
  report('synced')
  expect(titles()).toEqual(['Online'])
  report('syncing')
  window.dispatchEvent(new Event('offline'))
  report('synced')
  expect(titles()).toEqual(['Online', 'Offline'])
  window.dispatchEvent(new Event('online'))
  report('syncing')
  report('synced')
  report('synced')
  // Neither 'synced' without 'syncing' before it nor one after a new 'offline' counts, and a
  // repeated 'synced' adds no second toast.
  expect(titles().filter((title) => title === 'Caught up')).toHaveLength(1)
})
