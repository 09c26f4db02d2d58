/*
 * Checks that a settings file is refused with a code where its envelope is wrong, and that
 * building a file and parsing it again keeps only the agreed settings.
 */
import { expect, it } from 'vitest'
import { buildTimesheetSettingsFile, parseTimesheetSettingsImport } from '.'

const file = (change: object) =>
  JSON.stringify({ format: 'kvr.timeTracking.settings', version: 1, settings: {}, ...change })

it.each([
  ['{', 'INVALID_JSON'],
  ['[]', 'INVALID_FORMAT'],
  [file({ format: 'other' }), 'INVALID_FORMAT'],
  [file({ version: 0 }), 'UNSUPPORTED_VERSION'],
  [file({ version: 99 }), 'UNSUPPORTED_VERSION'],
  [file({ settings: 'text' }), 'MISSING_SETTINGS'],
])('refuses a file that can not be read: %s', (text, code) => {
  expect(() => parseTimesheetSettingsImport(text)).toThrow(code)
})

it('carries what was agreed to another timesheet, and nothing else', () => {
  const rate = { amount: 480, type: 'daily' as const }
  // The '9' is text on purpose: reading the rules turns it into the number 9 expected below.
  const tiers = [{ afterHours: '9', upToHours: null, surchargePercent: 40 }]
  const sheet = {
    id: 't',
    name: 'Kaltes Ufer',
    linkedProjectId: 'p',
    rate,
    customAgreementConfig: { standardDailyHours: 9, overtimeTiersDaily: tiers as never },
  }
  const read = parseTimesheetSettingsImport(buildTimesheetSettingsFile(sheet))
  // The keys come in the order of settingKeys, not of the sheet; id, name and linkedProjectId are
  // dropped.
  expect(Object.keys(read)).toEqual(['customAgreementConfig', 'rate'])
  expect(read.customAgreementConfig?.overtimeTiersDaily).toEqual([
    { afterHours: 9, upToHours: null, surchargePercent: 40 },
  ])
  // An array or a text in place of an object is left out without an error, while the valid role
  // beside it stays.
  expect(
    parseTimesheetSettingsImport(file({ settings: { rate: [1], conditions: 'x', role: '1st AC' } })),
  ).toEqual({
    role: '1st AC',
  })
})
