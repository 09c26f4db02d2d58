/*
 * Tests how `CloudPreferences` carries the language between an account and a device, with the
 * profile service replaced by spies. Each test mounts the component more than once, and the
 * settings left by one mount decide what the next one does.
 */
import { act, render, waitFor } from '@testing-library/react'
import { afterEach, expect, it, vi } from 'vitest'
import { consentMirror } from '@/data/auth'
import { userProfileService } from '@/data/user/userProfileService'
import { getLocale, setLocale } from '@/i18n'
import { appContexts } from '@/shared/contexts/appContexts'
import { getSetting } from '@/shared/services/settings'
import { CloudPreferences } from './CloudPreferences'

afterEach(() => {
  // Settings outlive an unmount, which the tests rely on. Clearing them here keeps a choice from
  // reaching the next test.
  localStorage.clear()
  vi.useRealTimers()
})

const start = () => {
  // Has to come before the render, as the component reads the account just when consent is
  // granted.
  consentMirror.set({ uid: 'ada', status: 'granted' })
  return render(
    <appContexts.ui.Provider value={{ preferences: {} } as never}>
      <CloudPreferences uid="ada" />
    </appContexts.ui.Provider>,
  )
}

it('takes the language of the account until somebody chooses one on this device', async () => {
  // The German texts may take longer to load than anything waits below.
  await setLocale('de', { remember: false })
  // With `remember: false` the language changes without being stored as a choice, so it still
  // counts as the browser's.
  await setLocale('en', { remember: false })
  const preferences = vi.spyOn(userProfileService, 'getUserPreferences')
  const startWith = async (locale: string, lastSyncedAt: string) => {
    // Each start needs a new `lastSyncedAt`: a row whose value equals the one already seen is not
    // applied.
    preferences.mockResolvedValue({ locale, lastSyncedAt } as never)
    const { unmount } = start()
    // The component writes this setting after it has awaited the change of language, so
    // `getLocale` below is read at the right time.
    await waitFor(() => expect(getSetting('cloudPreferences.seen', null)).toBe(lastSyncedAt))
    unmount()
    return getLocale()
  }
  // The second start may replace 'de' with 'en', because 'de' came from the account and was not
  // chosen here.
  expect([await startWith('de', '1'), await startWith('en', '2')]).toEqual(['de', 'en'])
  // Now the stored language is 'de' while the last one taken from the account is 'en'. That makes
  // it a choice of this device, and the account's 'en' is ignored.
  await setLocale('de')
  expect(await startWith('en', '3')).toBe('de')
})

/** React renders what was read only once an `act` ends: time that passes within the same one would come too early. */
const wait = async (ms: number) => {
  // Lets the read finish and render, which starts the delay before writing. The second step then
  // runs that delay out: 3000 ms is more than the 2000 ms it takes.
  await act(() => vi.advanceTimersByTimeAsync(0))
  await act(() => vi.advanceTimersByTimeAsync(ms))
}

it('tells the account a language that somebody chose, and none that the browser has', async () => {
  vi.useFakeTimers()
  const read = vi.spyOn(userProfileService, 'getUserPreferences').mockResolvedValue(null)
  const save = vi.spyOn(userProfileService, 'saveUserPreferences').mockResolvedValue('1')
  await setLocale('en', { remember: false })
  const { unmount } = start()
  await wait(3000)
  await act(() => setLocale('de'))
  await wait(3000)
  // The first save has no language, since none was chosen and JSON drops undefined values. The
  // second follows the choice of 'de'.
  expect(save.mock.calls.map(([, { locale }]) => locale)).toEqual([undefined, 'de'])
  unmount()
  // It was chosen before somebody signed in here, after a device without one.
  read.mockResolvedValue({ theme: 'dark', locale: null, lastSyncedAt: '1' } as never)
  // The row has a look but no language, while this device has 'de', so the component writes
  // although nothing changes after the mount. Its `lastSyncedAt` equals what the last save
  // returned, so the theme in the row is not applied.
  start()
  await wait(3000)
  expect(save.mock.lastCall?.[1]).toMatchObject({ locale: 'de' })
  // Two saves from the first mount and exactly one from the second.
  expect(save).toHaveBeenCalledTimes(3)
})
