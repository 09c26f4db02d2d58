import { expect, it } from 'vitest'
import { getAppState, setPreferences } from '@/core/state'
import { globalRules, writeGlobalRules } from '@/data/auto-gear/services/globalRulesStore'
import { applySettings, collectSettings, readSettings, settingsFile } from './settingsFile'

it('takes look, keys and own rules along, and nothing about money', async () => {
  setPreferences({
    units: 'imperial',
    cameraColors: { A: '#112233' },
    financials: { iban: 'DE02120300000000202051' },
  } as never)
  writeGlobalRules([{ id: 'own', label: 'Rain' }])
  const text = settingsFile(await collectSettings({ theme: 'dark', locale: 'de' }))
  expect(text).not.toContain('DE0212')

  const before = await collectSettings({})
  setPreferences({ units: 'metric', cameraColors: undefined, calendarRegion: 'DE-BE' } as never)
  writeGlobalRules([{ id: 'newer', label: 'Snow' }])
  const read = readSettings(text)
  expect(read).toMatchObject({ theme: 'dark', locale: 'de' })
  if (read) applySettings(read)
  expect(getAppState().preferences).toMatchObject({
    units: 'imperial',
    cameraColors: { A: '#112233' },
    calendarRegion: 'DE-BE',
    financials: { iban: 'DE02120300000000202051' },
  })
  expect(globalRules.get().map(({ id }) => id)).toEqual(['newer', 'own'])

  applySettings(before, { isWhole: true })
  expect(getAppState().preferences.calendarRegion).toBeUndefined()
  expect(globalRules.get().map(({ id }) => id)).toEqual(['own'])
})

it.each(['', '{}', '[1]', '{"format":"kvr.settings","version":2}'])('refuses the file "%s"', (text) => {
  expect(readSettings(text)).toBeNull()
})

it('leaves out what a file has of another type', () => {
  const settings = { theme: 'loud', preferences: { cameraColors: 'red', ai: {} } }
  const file = { format: 'kvr.settings', version: 1, settings }
  expect(readSettings(JSON.stringify(file))).toEqual({
    preferences: {},
    rules: [],
    presets: [],
    categoryOrder: [],
  })
})
