import { render, waitFor } from '@testing-library/react'
import { afterEach, expect, it, vi } from 'vitest'
import { consentMirror } from '@/data/auth'
import { userProfileService } from '@/data/user/userProfileService'
import { getLocale, setLocale } from '@/i18n'
import { appContexts } from '@/shared/contexts/appContexts'
import { getSetting } from '@/shared/services/settings'
import { CloudPreferences } from './CloudPreferences'

afterEach(() => localStorage.clear())

it('takes the language of the account until somebody chooses one on this device', async () => {
  const preferences = vi.spyOn(userProfileService, 'getUserPreferences')
  const start = async (locale: string, lastSyncedAt: string) => {
    preferences.mockResolvedValue({ locale, lastSyncedAt } as never)
    consentMirror.set({ uid: 'ada', status: 'granted' })
    const { unmount } = render(
      <appContexts.ui.Provider value={{ preferences: {} } as never}>
        <CloudPreferences uid="ada" />
      </appContexts.ui.Provider>,
    )
    await waitFor(() => expect(getSetting('cloudPreferences.seen', null)).toBe(lastSyncedAt))
    unmount()
    return getLocale()
  }
  expect([await start('de', '1'), await start('en', '2')]).toEqual(['de', 'en'])
  await setLocale('de')
  expect(await start('en', '3')).toBe('de')
})
