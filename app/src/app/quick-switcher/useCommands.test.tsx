import { act, renderHook } from '@testing-library/react'
import type { ReactNode } from 'react'
import { expect, it } from 'vitest'
import { appContexts } from '@/shared/contexts/appContexts'
import { type SettingsSection, SettingsSectionsContext } from '@/shared/contexts/registries'
import { useCommands } from './useCommands'

const named = (id: string) => ({ id, titleKey: id, title: id })
const backup: SettingsSection = {
  ...named('backup'),
  group: 'data',
  order: 1,
  parts: [named('file'), { ...named('answers'), needsAccount: true }],
  load: async () => ({ default: () => null }),
}
const sections = Promise.resolve([backup])

it.each([
  ['mira', ['settings-backup', 'settings-file', 'settings-answers']],
  [null, ['settings-backup', 'settings-file']],
])('leads %s only to cards of the settings that are there', async (user, expected) => {
  const { auth: Auth, ui: Ui } = appContexts
  const { result } = await act(async () =>
    renderHook(() => useCommands({ pathname: '/', project: null }), {
      wrapper: ({ children }: { children: ReactNode }) => (
        <Auth.Provider value={{ auth: { user } } as never}>
          <Ui.Provider value={{} as never}>
            <SettingsSectionsContext value={() => sections}>{children}</SettingsSectionsContext>
          </Ui.Provider>
        </Auth.Provider>
      ),
    }),
  )
  const ids = Object.values(result.current).flatMap((commands) => commands.map(({ id }) => id))
  expect(ids.filter((id) => id.startsWith('settings-'))).toEqual(expected)
})
