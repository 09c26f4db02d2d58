import { act, fireEvent, renderHook } from '@testing-library/react'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { useSessionExpiration } from './useSessionExpiration'

const minute = 60_000
const onExpired = vi.fn()
const onExtended = vi.fn()
const pass = (minutes: number) => act(() => vi.advanceTimersByTime(minutes * minute))
const watch = () => renderHook(() => useSessionExpiration({ isActive: true, onExpired, onExtended })).result

beforeEach(() => void vi.useFakeTimers())
afterEach(() => {
  vi.useRealTimers()
  onExpired.mockReset()
})

it('warns five minutes before an hour without a touch is over, and then ends the session once', () => {
  const session = watch()
  pass(50)
  fireEvent.keyDown(window, { key: 'a' })
  pass(54)
  expect(session.current.showWarning).toBe(false)
  pass(2)
  expect(session.current).toMatchObject({ showWarning: true, formattedTimeRemaining: '4:00' })
  fireEvent.keyDown(window, { key: 'a' }) // no answer to the warning
  pass(3)
  expect(onExpired).not.toHaveBeenCalled()
  pass(2)
  expect(onExpired).toHaveBeenCalledTimes(1)
})

it('lets nobody in who opens a laptop long after, and does not count the time without a network', () => {
  watch()
  vi.setSystemTime(Date.now() + 180 * minute) // asleep: no timer ran
  fireEvent.pointerDown(window)
  expect(onExpired).toHaveBeenCalledTimes(1)
  onExpired.mockReset()

  const network = vi.spyOn(navigator, 'onLine', 'get').mockReturnValue(false)
  const session = watch()
  pass(120)
  network.mockReturnValue(true)
  pass(50)
  expect([session.current.showWarning, onExpired.mock.calls]).toEqual([false, []])
})
