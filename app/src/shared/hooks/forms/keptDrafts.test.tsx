/*
 * Checks that hiding the page keeps a draft, and that a wiped device neither holds it nor gets it
 * back.
 */
import { renderHook } from '@testing-library/react'
import { afterEach, expect, test, vi } from 'vitest'
import { markFactoryReset } from '@/data/storage-service/constants'
import { leaveWipedDevice } from '@/data/storage-service/leaveWipedDevice'
import { readKeptDraft, useKeptDraft } from './keptDrafts'

afterEach(() => markFactoryReset(false))

test('whoever comes next on a device that another tab has wiped reads nothing of what was typed here', () => {
  vi.useFakeTimers()
  vi.spyOn(window.location, 'replace').mockImplementation(() => {})
  const leave = () => window.dispatchEvent(new Event('pagehide'))
  renderHook(() => useKeptDraft('contact::new', { before: {}, after: { name: 'Ida' } }))
  leave()
  expect(readKeptDraft('contact::new')).not.toBeNull()
  leaveWipedDevice()
  // The hook is still mounted and listens: without the early return in `keepDraft`, this would
  // write the name back.
  leave()
  expect(readKeptDraft('contact::new')).toBeNull()
})
